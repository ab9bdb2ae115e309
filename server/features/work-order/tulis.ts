import { randomUUID } from 'node:crypto';

import * as v from 'valibot';

import { type Account } from '../../accounts/accounts';
import { dalamLingkup, kunciUnit } from '../../accounts/lingkup';
import { type Role } from '../../accounts/roles';
import { checkRole, found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { type Incoming } from '../../core/incoming';
import { Refusal } from '../../core/reply';
import { route } from '../../core/router';
import { type State } from '../../core/state';
import { iso } from '../../demo/waktu';
import { DAFTAR_ULP } from '../../demo/wilayah';
import { fotoQuery, kirimFoto } from '../foto/kirim';
import { fileSchema, keep, readForm } from '../foto/unggah';
import { type Pemanggil, periksaLingkup } from '../laporan/hak';
import { tambahLangkah } from '../laporan/riwayat';
import { nomorLaporan } from '../laporan/tulis';
import { masukkan } from '../notifikasi/kabar';
import {
  JENIS_WO,
  jenisUntukTemuan,
  MODUL_WO,
  penerimaAktif,
  penerimaJenis,
  pencariLaporan,
  PENUGAS,
  type WorkOrder,
  woTemuan,
} from './work-order';

const MAKS_FOTO = 10;

const text = v.pipe(v.string(), v.trim(), v.minLength(1));
const ids = v.pipe(v.array(text), v.minLength(1), v.maxLength(100));

const umum = {
  modul: v.picklist(MODUL_WO),
  peranPenerima: text,
  catatan: text,
  tenggat: v.nullable(v.pipe(v.string(), v.isoDate())),
  prioritas: v.picklist(['NORMAL', 'TINGGI', 'DARURAT']),
  alasan: v.nullable(v.picklist(['RUTIN', 'TEMUAN', 'BEBAN', 'KELUHAN', 'LAINNYA'])),
  pekerjaan: v.optional(v.array(v.record(v.string(), v.nullable(v.union([v.string(), v.number()])))), []),
  waktuUkur: v.optional(v.nullable(v.picklist(['SIANG', 'MALAM'])), null),
  modeUkur: v.optional(v.nullable(v.picklist(['INDUK', 'JURUSAN'])), null),
  /** Left out, the work goes to the sub-ULP of its place; null, to all of the ULP. */
  subUlp: v.optional(v.nullable(text)),
};
const buatSchema = v.union([
  v.strictObject({ ...umum, asetGarduIds: ids }),
  v.strictObject({ ...umum, temuanId: text }),
]);
const TEBAKAN_BUAT =
  'with temuanId, all fields but that and peranPenerima, and that a finding which has a work order is refused';
const alasanSchema = v.strictObject({ alasan: v.pipe(text, v.minLength(3)) });
const massalSchema = v.strictObject({
  ids: v.pipe(text, v.parseJson(), ids),
  ...fileSchema.entries,
});

export const nomorWo = (ulp: string | null, nomor: number) => nomorLaporan({ kode: 'WO' }, ulp, nomor);

const LETAK = ['up3', 'ulp', 'subUlp', 'penyulang', 'zona', 'segmen', 'latitude', 'longitude', 'kodeGardu'];
/** Where a substation or a finding is, and with it the work on it. */
export const letakWo = (tempat: object) =>
  Object.fromEntries(LETAK.map((nama) => [nama, (tempat as Record<string, unknown>)[nama] ?? null])) as Pick<
    WorkOrder,
    'up3' | 'ulp' | 'subUlp' | 'kodeGardu'
  >;

export function buka(call: Pemanggil, id: string): WorkOrder {
  const wo = found(call.state.workOrder.get(id), 'Work Order');
  periksaLingkup(call.user, wo);
  return wo;
}

function kabari(call: Pemanggil, penerima: readonly Account[], wo: WorkOrder, event: string, judul: string) {
  for (const { id } of penerima) {
    if (id === call.user.id) continue;
    const isi = `${wo.kode} · ${JENIS_WO[wo.modul].label}`;
    const kabar = { kategori: 'work_order', modul: 'work-order', event, judul, isi, deepLink: `/work-order/${wo.id}` };
    masukkan(call.state.notifikasi.get(id) ?? [], kabar, call.now());
  }
}

type Isi = v.InferOutput<typeof buatSchema>;
type Sasaran = Pick<WorkOrder, 'asetGarduId' | 'temuanId'> & { namaGardu: string | null };

function buatSatu(call: Pemanggil, isi: Isi, tempat: object, sasaran: Sasaran): WorkOrder {
  const { state, user, now } = call;
  const { modul, catatan, tenggat, prioritas, alasan, pekerjaan, waktuUkur, modeUkur } = isi;
  const letak = letakWo(tempat);
  const subUlp = subUlpPilihan(isi, letak);
  const wo: WorkOrder = {
    id: randomUUID(),
    kode: nomorWo(letak.ulp, ++state.nomorWorkOrder),
    status: 'DELEGASI',
    ...letak,
    subUlp,
    ...sasaran,
    modul,
    catatan,
    tenggat,
    prioritas,
    alasan,
    pekerjaan,
    waktuUkur,
    modeUkur,
    peranPenerima: isi.peranPenerima as Role,
    fotoRujukanUrls: [],
    createdBy: user.id,
    createdByName: user.name,
    createdAt: iso(now()),
    updatedAt: '',
    workflowHistory: [],
  };
  tambahLangkah(wo, { action: 'create', via: 'mobile' }, { oleh: user, saat: now() });
  state.workOrder.set(wo.id, wo);
  kabari(call, penerimaAktif(state, wo), wo, 'wo_baru', 'Work Order baru');
  return wo;
}

/** The sub-ULP that was chosen, which must be one of the ULP where the work is. */
function subUlpPilihan({ subUlp: dipilih }: Isi, { ulp, subUlp }: Pick<WorkOrder, 'ulp' | 'subUlp'>): string | null {
  if (!dipilih) return dipilih === undefined ? subUlp : null;
  const unit = DAFTAR_ULP.find((satu) => satu.ulp === ulp);
  const nama = unit?.subUlp.find((satu) => kunciUnit(satu) === kunciUnit(dipilih));
  if (!nama) throw new Refusal(400, 'Sub ULP ini bukan bagian dari ULP pekerjaan');
  return nama;
}

function buatUntukTemuan(call: Pemanggil, isi: Isi & { temuanId: string }): WorkOrder {
  const { state, user, now } = call;
  const temuan = found(state.temuan.get(isi.temuanId), 'Temuan');
  periksaLingkup(user, temuan);
  if (!jenisUntukTemuan(temuan).includes(isi.modul))
    throw new Refusal(400, 'Jenis pekerjaan tidak cocok dengan temuan');
  if (temuan.status !== 'OPEN' || woTemuan(state, temuan.id)) throw new Refusal(409, 'Temuan sudah ditugaskan');
  const gardu = state.gardu.get(temuan.asetGarduId as string);
  const wo = buatSatu(call, isi, temuan, {
    temuanId: temuan.id,
    asetGarduId: gardu?.id ?? null,
    namaGardu: gardu?.alamat ?? null,
  });
  temuan.delegatedToRole = isi.peranPenerima;
  const catatan = { action: 'delegate', to: 'DELEGASI', via: 'mobile', note: wo.kode } as const;
  tambahLangkah(temuan, catatan, { oleh: user, saat: now() });
  return wo;
}

const tanpaLaporan = (state: State, wo: WorkOrder) => pencariLaporan(state)(wo).length === 0;

async function terimaFoto(call: Pemanggil & { incoming: Incoming }, daftar: readonly WorkOrder[], file: File) {
  const { hash } = await keep(call, file);
  for (const { fotoRujukanUrls } of daftar) {
    if (fotoRujukanUrls.length >= MAKS_FOTO) throw new Refusal(409, `Maksimal ${MAKS_FOTO} foto rujukan`);
    fotoRujukanUrls.push(`/foto/${hash}/rujukan-${fotoRujukanUrls.length + 1}.jpg`);
  }
}

export const tulisWorkOrder: Feature = [
  route('POST /api/work-order', { roles: PENUGAS, body: buatSchema, guess: TEBAKAN_BUAT }, ({ body, ...call }) => {
    const { state, user } = call;
    if (!penerimaJenis(body.modul).some((role) => role === body.peranPenerima)) {
      throw new Refusal(400, 'Peran penerima tidak cocok dengan jenis pekerjaan');
    }
    let dibuat: WorkOrder[];
    if ('temuanId' in body) dibuat = [buatUntukTemuan(call, body)];
    else {
      if (JENIS_WO[body.modul].jaringan) throw new Refusal(400, 'Jenis pekerjaan ini butuh temuan');
      const gardu = body.asetGarduIds.map((id) => found(state.gardu.get(id), 'Gardu'));
      for (const satu of gardu) {
        periksaLingkup(user, satu);
        subUlpPilihan(body, satu);
      }
      dibuat = gardu.map((satu) =>
        buatSatu(call, body, satu, { asetGarduId: satu.id, temuanId: null, namaGardu: satu.alamat }),
      );
    }
    return { rows: dibuat.map((wo) => ({ id: wo.id, kode: wo.kode, penerimaAktif: penerimaAktif(state, wo).length })) };
  }),

  route('POST /api/work-order/:id/tolak', { body: alasanSchema }, ({ body, params, ...call }) => {
    const { state, user, now } = call;
    const wo = buka(call, params.id);
    checkRole(user, [wo.peranPenerima]);
    if (wo.status !== 'DELEGASI' || !tanpaLaporan(state, wo)) throw new Refusal(409, 'Work Order sudah dikerjakan');
    wo.alasanTolak = body.alasan;
    tambahLangkah(
      wo,
      { action: 'reject', to: 'DITOLAK', note: body.alasan, via: 'mobile' },
      { oleh: user, saat: now() },
    );
    const pembuat = state.accounts.get(wo.createdBy);
    kabari(call, pembuat ? [pembuat] : [], wo, 'wo_ditolak', `Work Order ditolak ${user.name}`);
  }),

  route('POST /api/work-order/:id/batal', { roles: PENUGAS, body: alasanSchema }, ({ body, params, ...call }) => {
    const { state, user, now } = call;
    const wo = buka(call, params.id);
    const belumDikerjakan = wo.status === 'DELEGASI' && tanpaLaporan(state, wo);
    if (wo.status !== 'DITOLAK' && !belumDikerjakan) throw new Refusal(409, 'Work Order sudah dikerjakan');
    const siapa = { oleh: user, saat: now() };
    wo.alasanBatal = body.alasan;
    tambahLangkah(wo, { action: 'cancel', to: 'CANCELLED', note: body.alasan, via: 'mobile' }, siapa);
    kabari(call, penerimaAktif(state, wo), wo, 'wo_batal', 'Work Order dibatalkan');
    const temuan = state.temuan.get(wo.temuanId ?? '');
    if (!temuan) return;
    temuan.delegatedToRole = null;
    tambahLangkah(temuan, { action: 'withdraw', to: 'OPEN', note: wo.kode, via: 'mobile' }, siapa);
  }),

  route('POST /api/work-order/:id/foto', { roles: PENUGAS }, async ({ params, ...call }) => {
    const wo = buka(call, params.id);
    const { file } = await readForm(call.incoming, fileSchema);
    await terimaFoto(call, [wo], file);
  }),
  route('POST /api/work-order/foto-massal', { roles: PENUGAS }, async (call) => {
    const isi = await readForm(call.incoming, massalSchema);
    await terimaFoto(
      call,
      isi.ids.map((id) => buka(call, id)),
      isi.file,
    );
  }),
  route('GET /api/work-order/:id/foto/:urutan', { headers: [], query: fotoQuery }, ({ params, query, ...call }) => {
    const alamat = buka(call, params.id).fotoRujukanUrls[Number(params.urutan)];
    return kirimFoto(call.state, found(alamat, 'Foto'), query.w);
  }),

  route('GET /api/work-order/sub-ulp', { roles: PENUGAS, query: v.object({ ulp: text }) }, ({ query, state }) => {
    const unit = found(
      DAFTAR_ULP.find(({ ulp }) => kunciUnit(ulp) === kunciUnit(query.ulp)),
      'ULP',
    );
    const petugas = [...state.accounts.values()].filter(
      (user) => user.isActive && user.role === 'YANTEK' && dalamLingkup(user, { up3: unit.up3, ulp: unit.ulp }),
    );
    const bersubUlp = petugas.filter(({ subUlp }) => subUlp);
    const opsi = unit.subUlp.map((label) => {
      const key = kunciUnit(label);
      return { key, label, petugas: bersubUlp.filter(({ subUlp }) => kunciUnit(subUlp!) === key).length };
    });
    return { semua: bersubUlp.length, opsi, tanpaSubUlp: petugas.length - bersubUlp.length };
  }),
];
