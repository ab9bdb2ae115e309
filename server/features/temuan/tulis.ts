import * as v from 'valibot';

import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { mutation } from '../../core/mutation';
import { Refusal } from '../../core/reply';
import { route } from '../../core/router';
import { hashSchema } from '../foto/alamat';
import { type Pemanggil, periksaGardu, periksaLingkup, periksaSebutan, tolak } from '../laporan/hak';
import { tambahLangkah } from '../laporan/riwayat';
import { catatTemuan } from './buat';
import {
  bisaDiubah,
  bolehBatalkan,
  bolehBukaKembali,
  bolehHapus,
  bolehUbah,
  PENCATAT_TEMUAN,
  statusBisaBatal,
  woBerjalan,
  workOrderTemuan,
} from './hak';
import { nilaiPengukuran, pengukuranSchema } from './pengukuran';
import { laporanTemuan } from './rantai';
import { GRUP_FOTO_TEMUAN, type ItemTemuan, type StatusTemuan, type Temuan } from './temuan';

const teks = (panjang = 120) => v.nullish(v.pipe(v.string(), v.maxLength(panjang)));
const teksWajib = v.pipe(v.string(), v.minLength(1), v.maxLength(120));
const klasifikasi = v.optional(v.picklist(['VEGETASI', 'NON_VEGETASI']));

const isian = {
  tanggalTemuan: v.pipe(v.string(), v.isoDate('format tanggal harus YYYY-MM-DD')),
  penyulang: teks(),
  zona: teks(),
  segmen: teks(),
  latitude: v.nullish(v.pipe(v.number(), v.minValue(-90), v.maxValue(90))),
  longitude: v.nullish(v.pipe(v.number(), v.minValue(-180), v.maxValue(180))),
  klasifikasi,
};
const items = v.pipe(
  v.array(
    v.strictObject({
      masterTemuanId: teks(),
      kategori: teks(),
      jenis: teks(),
      prioritas: teks(60),
      jumlah: v.nullish(v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(100_000))),
    }),
  ),
  v.maxLength(50),
);

const buatSchema = v.strictObject({
  temuan: v.strictObject({
    id: teksWajib,
    up3: teksWajib,
    ulp: teksWajib,
    deskripsi: teks(2000),
    ...isian,
    objek: v.optional(v.literal('GARDU')),
    asetGarduId: v.optional(teksWajib),
    kodeGardu: v.optional(teksWajib),
  }),
  items,
  pengukuran: v.optional(pengukuranSchema),
  /** They only announce photos. The files follow through the photo paths. */
  fotoRefs: v.array(
    v.strictObject({
      group: v.picklist([...GRUP_FOTO_TEMUAN, 'termal', 'pd']),
      index: v.pipe(v.number(), v.integer(), v.minValue(0)),
      hash: hashSchema,
    }),
  ),
});

const ubahSchema = v.object({
  laporanId: teksWajib,
  changes: v.strictObject({
    ...v.partial(v.strictObject(isian)).entries,
    deskripsi: v.optional(v.pipe(v.string(), v.minLength(3), v.maxLength(2000))),
  }),
  items: v.optional(items),
  updatedAt: v.optional(v.string()),
});

const statusSchema = v.strictObject({ status: v.picklist(['OPEN', 'CANCELLED']), note: v.optional(v.string()) });

const itemTersimpan = (daftar: v.InferOutput<typeof items>): ItemTemuan[] =>
  daftar.map(({ masterTemuanId = null, kategori, jenis = null, prioritas = null, jumlah = null }) => ({
    masterTemuanId,
    kategori: kategori ?? '',
    jenis,
    prioritas,
    jumlah,
  }));

const kelas = ([pertama]: ItemTemuan[]) =>
  pertama && (pertama.kategori.trim().toUpperCase() === 'VEGETASI' ? 'VEGETASI' : 'NON_VEGETASI');

function buka(call: Pemanggil, id: string): Temuan {
  const temuan = found(call.state.temuan.get(id), 'Temuan');
  if (temuan.createdBy !== call.user.id) periksaLingkup(call.user, temuan);
  return temuan;
}

const terlarang = () => new Refusal(403, 'not owner');

/** What phones write of findings. */
export const tulisTemuan: Feature = [
  mutation('temuan.create', { payload: buatSchema, roles: PENCATAT_TEMUAN }, ({ payload, resourceId, ...call }) => {
    const { state, user, clientActionAt: dicatat } = call;
    const { id, ...kepala } = payload.temuan;
    periksaSebutan(user, kepala);
    if (id !== resourceId) throw new Refusal(400, 'id temuan tidak sama dengan resourceId');
    if (state.temuan.has(id)) throw tolak('Temuan dengan id ini sudah ada');
    if (kepala.objek === 'GARDU') found(state.gardu.get(kepala.asetGarduId ?? ''), 'Gardu');
    // A finding counts at the substation that it names, also when it is about the network.
    periksaGardu(call, kepala.asetGarduId);
    const ukur = payload.pengukuran && nilaiPengukuran(payload.pengukuran);
    if (ukur?.terburuk === 'NORMAL') throw tolak('Tingkat ukur Normal bukan temuan');
    const dikirim = itemTersimpan(payload.items);
    const semua = dikirim.length > 0 ? dikirim : (ukur?.items ?? []);
    const jenis = kepala.klasifikasi ?? kelas(semua);
    if (!jenis) throw new Refusal(400, 'wajib kirim items[] atau klasifikasi');

    const isi = { ...kepala, id, objek: kepala.objek ?? ('JARINGAN' as const), klasifikasi: jenis, items: semua };
    catatTemuan(state, { ...isi, pengukuran: ukur?.pengukuran }, { oleh: user, saat: call.now(), dicatat });
  }),

  mutation('temuan.edit', { payload: ubahSchema }, ({ payload, ...call }) => {
    const temuan = buka(call, payload.laporanId);
    if (!bolehUbah(call.user, temuan)) throw terlarang();
    if (!bisaDiubah(call.user, temuan)) throw new Refusal(403, `cannot modify temuan in status ${temuan.status}`);
    if (payload.updatedAt && Date.parse(payload.updatedAt) !== Date.parse(temuan.updatedAt)) {
      throw new Refusal(409, 'Temuan sudah berubah di server sejak terakhir dibuka');
    }
    Object.assign(temuan, payload.changes, payload.items && { items: itemTersimpan(payload.items) });
    tambahLangkah(temuan, { action: 'edit', via: 'mobile-offline' }, { oleh: call.user, saat: call.now() });
  }),

  route('PATCH /api/temuan/:id', { body: statusSchema }, ({ params, body, ...call }) => {
    const temuan = buka(call, params.id);
    const membuka = body.status === 'OPEN';
    const boleh = membuka ? bolehBukaKembali(call.user) : bolehBatalkan(call.user, temuan);
    if (!boleh) throw terlarang();
    const asal: readonly StatusTemuan[] = membuka ? ['CLOSED', 'CANCELLED'] : statusBisaBatal(call.user);
    if (!asal.includes(temuan.status) || woBerjalan(call.state, temuan)) {
      throw new Refusal(409, `Status temuan sudah ${temuan.status}`);
    }
    const note = body.note?.trim() || null;
    if (temuan.status === 'CLOSED' && !note) throw new Refusal(400, 'Alasan wajib diisi');
    const langkah = { action: membuka ? 'reopen' : 'cancel', to: body.status, note, via: 'mobile' } as const;
    tambahLangkah(temuan, langkah, { oleh: call.user, saat: call.now() });
    // Nobody has it any more: it waits to be handed out again.
    if (membuka) temuan.delegatedToRole = null;
    return temuan;
  }),

  route('DELETE /api/temuan/:id', {}, ({ params, ...call }) => {
    const temuan = buka(call, params.id);
    if (!bolehHapus(call.user, temuan)) throw terlarang();
    const adaWo = workOrderTemuan(call.state, temuan).some(({ status }) => status !== 'CANCELLED');
    const berlanjut = adaWo || Object.values(laporanTemuan(call.state, temuan.id)).flat().length > 0;
    if (call.user.role !== 'ADMIN' && (berlanjut || !['OPEN', 'CANCELLED'].includes(temuan.status))) {
      throw new Refusal(409, 'Temuan ini sudah ditindaklanjuti');
    }
    call.state.temuan.delete(temuan.id);
  }),
];
