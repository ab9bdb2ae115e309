import * as v from 'valibot';

import { type Account } from '../../accounts/accounts';
import { dalamLingkup, kunciUnit } from '../../accounts/lingkup';
import { TEBAKAN_DAFTAR } from '../../accounts/roles';
import { checkRole, found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { mutation } from '../../core/mutation';
import { Refusal } from '../../core/reply';
import { route } from '../../core/router';
import { byId, records, type State } from '../../core/state';
import { fixedId } from '../../demo/ids';
import { iso } from '../../demo/waktu';
import { fotoQuery, kirimFoto } from '../foto/kirim';
import { fileSchema, keep, readForm } from '../foto/unggah';
import { type Gardu } from '../gardu/gardu';
import { terbaruDulu } from '../laporan/baca';
import { type Pemanggil, periksaGardu, periksaLingkup, periksaSebutan, tolak } from '../laporan/hak';
import { catatanSchema, idSchema } from '../laporan/isian';
import { type StatusLaporan } from '../laporan/laporan';
import { type Catatan, tambahLangkah } from '../laporan/riwayat';
import { TUJUAN } from '../laporan/status';
import { buatPengajuan, nomorPengajuan } from './demo';
import {
  fotoDipertahankan,
  isiDari,
  isiSchema,
  JENIS_FOTO,
  kolomBerubah,
  PEMUTUS,
  PENGAJU,
  type PengajuanGardu,
  type Ragam,
  RAGAM,
  yangKurang,
} from './pengajuan';

declare module '../../core/state' {
  interface State {
    /** The requests to add substations to the register, and to change those in it. */
    pengajuanGardu: Record<Ragam, Map<string, PengajuanGardu>>;
  }
}

/** Requests are for those who make them, and their own ones stay so for people who have another role now. */
const bolehBaca = (user: Account, pengajuan: PengajuanGardu) =>
  pengajuan.submittedBy === user.id || (PENGAJU.includes(user.role) && dalamLingkup(user, pengajuan));

function buka({ state, user }: Pemanggil, ragam: Ragam, id: string): PengajuanGardu {
  const pengajuan = found(state.pengajuanGardu[ragam].get(id), 'Pengajuan');
  if (pengajuan.submittedBy !== user.id) {
    checkRole(user, PENGAJU);
    periksaLingkup(user, pengajuan);
  }
  return pengajuan;
}

/** Records a step in the history, which also gives the request its new status and version. */
const catat = ({ user, now }: Pemanggil, pengajuan: PengajuanGardu, catatan: Catatan) =>
  tambahLangkah(pengajuan, catatan, { oleh: user, saat: now() });

function tujuan(aksi: string, { status }: PengajuanGardu): StatusLaporan {
  const ke = TUJUAN[aksi]?.[status];
  if (!ke) throw tolak(`Aksi ${aksi} tidak valid untuk status ${status}`);
  return ke;
}

const TEBAKAN_SUB_ULP = 'that a request may lack its sub-ULP where the unit has no sub-units';

const samaKode = (kode: string) => (gardu: Gardu) => gardu.kodeGardu.toUpperCase() === kode.trim().toUpperCase();

/** Writes an approved request into the register and its history, from where it reaches every phone. */
function terapkan({ state, user }: Pemanggil, ragam: Ragam, pengajuan: PengajuanGardu): void {
  const { id, payload, targetAsetGarduId, eviden, submittedBy, submittedByName, createdAt, updatedAt } = pengajuan;
  const lama = targetAsetGarduId ? found(state.gardu.get(targetAsetGarduId), 'Gardu') : undefined;
  const gardu: Gardu = {
    id: fixedId('gardu dari pengajuan', id),
    legacyId: null,
    createdAt: updatedAt,
    ...lama,
    ...payload,
    up3Key: kunciUnit(payload.up3 ?? ''),
    ulpKey: kunciUnit(payload.ulp ?? ''),
    eviden,
    updatedAt,
  };
  const historyId = fixedId('riwayat pengajuan gardu', id);
  state.gardu.set(gardu.id, gardu);
  state.riwayatGardu.set(historyId, {
    id: historyId,
    asetGarduId: gardu.id,
    up3Key: gardu.up3Key,
    ulpKey: gardu.ulpKey,
    action: ragam === 'create' ? 'CREATE' : 'UPDATE',
    createRequestId: ragam === 'create' ? id : null,
    updateRequestId: ragam === 'update' ? id : null,
    snapshotBefore: lama ? isiDari(lama) : null,
    snapshotAfter: payload,
    changedFields: lama ? kolomBerubah(isiDari(lama), payload) : [],
    submittedBy,
    submittedByName,
    submittedAt: createdAt,
    verifiedBy: user.id,
    verifiedByName: user.name,
    verifiedAt: updatedAt,
    note: null,
    createdAt: updatedAt,
    eviden,
  });
  pengajuan.appliedHistoryId = historyId;
}

const unitSchema = { up3: v.nullable(v.string()), ulp: v.nullable(v.string()) };
const daftarFotoSchema = v.record(v.picklist(JENIS_FOTO), v.array(v.string()));
const buatSchema = v.strictObject({
  id: idSchema,
  payload: isiSchema,
  ...unitSchema,
  targetAsetGarduId: v.optional(idSchema),
  keptExistingFoto: v.optional(daftarFotoSchema),
});
const ubahSchema = v.object({
  laporanId: idSchema,
  changes: v.strictObject({ payload: isiSchema, ...unitSchema }),
  updatedAt: v.optional(v.string()),
});
const pindahSchema = v.object({
  laporanId: idSchema,
  action: v.picklist(['submit_new', 'submit_revision']),
  note: catatanSchema,
  expectedFrom: v.nullish(v.string()),
});
const keputusanSchema = v.object({ action: v.picklist(['approve', 'reject']), note: catatanSchema });
const daftarQuery = v.object({
  status: v.optional(v.string(), ''),
  limit: v.optional(v.pipe(v.string(), v.toNumber(), v.integer(), v.minValue(1), v.maxValue(5000)), '200'),
});

function sasaran(state: State, ragam: Ragam, id: string | undefined): Gardu | undefined {
  if (ragam === 'create') return undefined;
  if (!id) throw new Refusal(400, 'Gardu yang diubah belum dipilih');
  return found(state.gardu.get(id), 'Gardu');
}

/** The changes that a phone's outbox delivers. */
const perubahan = (ragam: Ragam): Feature => {
  const modul = `aset_gardu_${ragam}_request`;
  return [
    mutation(
      `${modul}.create`,
      { payload: buatSchema, roles: PENGAJU },
      ({ payload: kiriman, resourceId, ...call }) => {
        const { state, user, now } = call;
        const { id, payload, up3, ulp, targetAsetGarduId, keptExistingFoto = {} } = kiriman;
        if (id !== resourceId) throw new Refusal(400, 'id pengajuan tidak sama dengan resourceId');
        if (state.pengajuanGardu[ragam].has(id)) {
          throw tolak('Pengajuan dengan id ini sudah ada');
        }
        for (const unit of [{ up3, ulp }, payload]) periksaSebutan(user, unit);
        const gardu = sasaran(state, ragam, targetAsetGarduId);
        periksaGardu(call, gardu?.id);
        const pengajuan: PengajuanGardu = {
          id,
          idRequest: nomorPengajuan(ragam, ulp, state.pengajuanGardu[ragam].size + 1),
          status: 'DRAFT',
          up3,
          ulp,
          kodeGardu: payload.kodeGardu,
          payload,
          ...(gardu && { targetAsetGarduId: gardu.id, baseSnapshot: isiDari(gardu) }),
          eviden: gardu ? fotoDipertahankan(gardu, keptExistingFoto) : [],
          submittedBy: user.id,
          submittedByName: user.name,
          submittedByEmail: user.email,
          verifiedBy: null,
          verifiedByName: null,
          verifiedAt: null,
          rejectReason: null,
          appliedHistoryId: null,
          createdAt: iso(now()),
          updatedAt: '',
          workflowHistory: [],
        };
        state.pengajuanGardu[ragam].set(id, pengajuan);
        catat(call, pengajuan, { action: 'create', via: 'mobile' });
      },
    ),

    mutation(`${modul}.edit`, { payload: ubahSchema, roles: PENGAJU }, ({ payload, ...call }) => {
      const pengajuan = buka(call, ragam, payload.laporanId);
      const { status, updatedAt } = pengajuan;
      if (status === 'REJECT' || status === 'CLOSED') {
        throw new Refusal(403, `cannot modify laporan in status ${status}`);
      }
      if (payload.updatedAt && Date.parse(payload.updatedAt) !== Date.parse(updatedAt)) {
        throw new Refusal(409, 'Pengajuan sudah berubah di server sejak terakhir dibuka');
      }
      const { changes } = payload;
      const rekaman = { createdBy: pengajuan.submittedBy };
      for (const unit of [changes, changes.payload]) periksaSebutan(call.user, unit, rekaman);
      Object.assign(pengajuan, changes, { kodeGardu: changes.payload.kodeGardu });
      catat(call, pengajuan, { action: 'edit', via: 'mobile' });
    }),

    mutation(
      `${modul}.workflow_transition`,
      { payload: pindahSchema, roles: PENGAJU, guess: TEBAKAN_SUB_ULP },
      ({ payload, ...call }) => {
        const pengajuan = buka(call, ragam, payload.laporanId);
        const to = tujuan(payload.action, pengajuan);
        const kurang = payload.action === 'submit_new' ? yangKurang(pengajuan) : [];
        if (kurang.length > 0) throw new Refusal(422, `Pengajuan belum lengkap: ${kurang.join(', ')}`);
        catat(call, pengajuan, { action: payload.action, to, note: payload.note, via: 'mobile-offline' });
      },
    ),
  ];
};

function jalur(ragam: Ragam): Feature {
  const dasar = `/api/aset-gardu-${ragam}-request` as const;
  return [
    route(`GET ${dasar}`, { query: daftarQuery, guess: TEBAKAN_DAFTAR }, ({ state, user, query }) => {
      const semua = [...state.pengajuanGardu[ragam].values()]
        .filter((satu) => bolehBaca(user, satu))
        .filter(({ status }) => !query.status || status === query.status)
        .sort((a, b) => terbaruDulu(a.createdAt, b.createdAt));
      return { request: semua.slice(0, query.limit), total: semua.length };
    }),

    route(`GET ${dasar}/:id`, {}, ({ params, ...call }) => buka(call, ragam, params.id)),

    // The photos of one kind grow by one with each upload.
    route(`POST ${dasar}/:id/foto/:jenis`, { roles: PENGAJU }, async (call) => {
      const { params } = call;
      buka(call, ragam, params.id);
      const jenis = found(
        JENIS_FOTO.find((satu) => satu === params.jenis),
        'Jenis foto',
      );
      const { file } = await readForm(call.incoming, fileSchema);
      const { hash } = await keep(call, file);
      const { eviden } = buka(call, ragam, params.id);
      const url = `/foto/${hash}/${jenis.toLowerCase().replace(' ', '-')}.jpg`;
      const sejenis = eviden.find((satu) => satu.jenis === jenis);
      if (sejenis) sejenis.fotoUrls.push(url);
      else eviden.push({ jenis, fotoUrls: [url] });
      return { url };
    }),

    route(
      `GET ${dasar}/:id/foto/:jenis/:index`,
      { headers: [], query: v.object({ ...fotoQuery.entries, v: v.optional(v.string()) }) },
      ({ params, query, ...call }) => {
        const { eviden } = buka(call, ragam, params.id);
        const sejenis = eviden.find(({ jenis }) => jenis === params.jenis);
        return kirimFoto(call.state, found(sejenis?.fotoUrls[Number(params.index)], 'Foto'), query.w);
      },
    ),

    route(`PATCH ${dasar}/:id/status`, { body: keputusanSchema, roles: PEMUTUS }, ({ params, body, ...call }) => {
      const pengajuan = buka(call, ragam, params.id);
      const to = tujuan(body.action, pengajuan);
      const note = body.note?.trim() || null;
      if (to === 'REJECT' && !note) throw new Refusal(400, 'Alasan wajib diisi');
      const { kodeGardu } = pengajuan.payload;
      if (to === 'CLOSED' && ragam === 'create' && [...call.state.gardu.values()].some(samaKode(kodeGardu))) {
        throw tolak(`Kode gardu ${kodeGardu} sudah dipakai`);
      }
      const { at } = catat(call, pengajuan, { action: body.action, to, note, via: 'mobile' });
      const { id: verifiedBy, name: verifiedByName } = call.user;
      Object.assign(pengajuan, { verifiedBy, verifiedByName, verifiedAt: at, rejectReason: note });
      if (to === 'CLOSED') terapkan(call, ragam, pengajuan);
      return { id: pengajuan.id, status: to };
    }),

    route(`DELETE ${dasar}/:id`, { roles: PENGAJU }, ({ params, ...call }) => {
      const { id, status } = buka(call, ragam, params.id);
      if (status !== 'DRAFT' && status !== 'REJECT') {
        throw new Refusal(403, `cannot modify laporan in status ${status}`);
      }
      call.state.pengajuanGardu[ragam].delete(id);
    }),
  ];
}

export const pengajuanGardu: Feature = [
  records('pengajuanGardu', (seed) => ({
    create: byId(seed.demo ? buatPengajuan('create', seed) : []),
    update: byId(seed.demo ? buatPengajuan('update', seed) : []),
  })),
  ...RAGAM.flatMap(perubahan),
  ...RAGAM.flatMap(jalur),
];
