import * as v from 'valibot';

import { dalamLingkup, kunciUnit } from '../../accounts/lingkup';
import { type Role, ROLES } from '../../accounts/roles';
import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { hitungPer } from '../../core/kelompok';
import { page, pageQuery } from '../../core/page';
import { route } from '../../core/router';
import { iso } from '../../demo/waktu';
import { kodeTiang } from '../jaringan/baca';
import { type Jaringan, type SaluranJtr, type Tiang } from '../jaringan/jaringan';
import { topologi, urutanDi } from '../jaringan/topologi';
import { daftarkanTiang, hapusTiang, nomorBebas } from '../jaringan/tulis';
import { periksaLingkup, type Pemanggil } from '../laporan/hak';

const roles = ROLES.filter((role) => role !== 'PEGAWAI');
const pengelola: readonly Role[] = ['ADMIN', 'TL_UP3', 'TL_ULP'];

/** An answer with more points would be too long for a phone. */
const MAKS_TITIK = 5000;

const pilihan = <Nilai extends string>(nilai: readonly Nilai[]) => v.optional(v.picklist(['', ...nilai]), '');
const teks = v.optional(v.string(), '');
const saringan = {
  kategori: pilihan(['JTM', 'JTR']),
  ulp: teks,
  q: teks,
  status: pilihan(['tanpa_koordinat', 'belum_dipakai']),
};
type Saringan = Record<keyof typeof saringan, string>;

const bebas = v.nullable(v.string());
const derajat = (batas: number) => v.pipe(v.number(), v.minValue(-batas), v.maxValue(batas));
const nomorTiang = v.pipe(v.string(), v.regex(/^\d{5}$/, 'harus 5 digit'));
const isiTiang = {
  latitude: derajat(90),
  longitude: derajat(180),
  jenis: bebas,
  ukuranTiang: bebas,
  jumlahSirkuit: v.nullable(v.picklist([1, 2, 3, 4])),
  jumlahTiang: v.pipe(v.number(), v.integer(), v.minValue(1)),
  ssotNumberEam: bebas,
  assetNumberEam: bebas,
  keterangan: bebas,
};
const tambahSchema = v.strictObject({
  kategori: v.picklist(['JTM', 'JTR']),
  up3Key: v.string(),
  ulpKey: v.string(),
  nomorTiang: v.optional(nomorTiang),
  ...isiTiang,
});
/** Category and unit are part of a pole's identity, and no change may name them. */
const ubahSchema = v.partial(v.strictObject({ nomorTiang, ...isiTiang }));

interface PemakaianJtr {
  saluran: SaluranJtr;
  urutan: number;
}
const pemakaiJtr = new WeakMap<readonly SaluranJtr[], Map<string, PemakaianJtr[]>>();

/** The low-voltage lines that use each pole. */
function jtrPerTiang({ saluranJtr }: Jaringan): Map<string, PemakaianJtr[]> {
  let hasil = pemakaiJtr.get(saluranJtr);
  if (!hasil) {
    hasil = new Map();
    for (const saluran of saluranJtr) {
      for (const [ke, { tiangId }] of saluran.tiang.entries()) {
        hasil.set(tiangId, [...(hasil.get(tiangId) ?? []), { saluran, urutan: ke + 1 }]);
      }
    }
    pemakaiJtr.set(saluranJtr, hasil);
  }
  return hasil;
}

const jumlahSaluran = (jaringan: Jaringan, { id }: Tiang) =>
  (topologi(jaringan).pemakai.get(id)?.length ?? 0) + (jtrPerTiang(jaringan).get(id)?.length ?? 0);

function cocok({ state: { jaringan }, user }: Pemanggil, { kategori, ulp, q, status }: Saringan): Tiang[] {
  const dicari = q.trim().toLowerCase();
  return [...jaringan.tiang.values()]
    .filter(
      (satu) =>
        dalamLingkup(user, satu) &&
        (!kategori || satu.kategori === kategori) &&
        (!ulp || kunciUnit(satu.ulp) === kunciUnit(ulp)) &&
        (!dicari || kodeTiang(satu).toLowerCase().includes(dicari)) &&
        (status !== 'tanpa_koordinat' || satu.latitude === null) &&
        (status !== 'belum_dipakai' || jumlahSaluran(jaringan, satu) === 0),
    )
    .sort((a, b) => a.ulp.localeCompare(b.ulp) || a.nomorTiang.localeCompare(b.nomorTiang));
}

const unit = ({ up3, ulp }: Tiang) => ({ up3, up3Key: kunciUnit(up3), ulp, ulpKey: kunciUnit(ulp) });
const baris = (tiang: Tiang) => ({ ...tiang, ...unit(tiang), kodeTiang: kodeTiang(tiang) });

function rincian({ jaringan }: Pemanggil['state'], tiang: Tiang) {
  return {
    ...baris(tiang),
    saluranJtm: (topologi(jaringan).pemakai.get(tiang.id) ?? []).map((pemakaian) => {
      const { id, saluran } = pemakaian.ruas;
      const { penyulang, penyulangKey, zona, segmen } = saluran;
      const { kategoriKonstruksi, konstruksi } = saluran.tiang[pemakaian.ke]!;
      const urutan = urutanDi(pemakaian);
      return { id, penyulang, penyulangKey, zona, segmen, urutan, kategoriKonstruksi, konstruksi };
    }),
    saluranJtr: (jtrPerTiang(jaringan).get(tiang.id) ?? []).map(({ saluran, urutan }) => {
      const { kodeGardu, jurusan, segmen } = saluran;
      return { kodeGardu, jurusan, segmen, urutan, konstruksi: saluran.tiang[urutan - 1]!.konstruksi };
    }),
  };
}

function tiangMilik({ state, user }: Pemanggil, id: string): Tiang {
  const tiang = found(state.jaringan.tiang.get(id), 'Tiang');
  periksaLingkup(user, tiang);
  return tiang;
}

export const tiang: Feature = [
  route('GET /api/aset-tiang', { roles, query: v.object({ ...saringan, ...pageQuery(200) }) }, (call) => {
    const { tiang: halaman, ...jumlah } = page('tiang', cocok(call, call.query), call.query);
    const { jaringan } = call.state;
    const rows = halaman as Tiang[];
    return { ...jumlah, tiang: rows.map((satu) => ({ ...baris(satu), jumlahSaluran: jumlahSaluran(jaringan, satu) })) };
  }),

  route('GET /api/aset-tiang/ringkasan', { roles, query: v.object(saringan) }, (call) => {
    const semua = cocok(call, call.query);
    const banyak = (lolos: (satu: Tiang) => boolean) => semua.filter(lolos).length;
    // The other units stay, so that one can be chosen in the place of another.
    const semuaUlp = call.query.ulp ? cocok(call, { ...call.query, ulp: '' }) : semua;
    return {
      total: semua.length,
      batang: semua.reduce((jumlah, { jumlahTiang }) => jumlah + jumlahTiang, 0),
      jtm: banyak(({ kategori }) => kategori === 'JTM'),
      jtr: banyak(({ kategori }) => kategori === 'JTR'),
      tanpaKoordinat: banyak(({ latitude }) => latitude === null),
      belumDipakai: banyak((satu) => jumlahSaluran(call.state.jaringan, satu) === 0),
      perJenis: [...hitungPer(semua, ({ jenis }) => jenis ?? '')].map(([jenis, jumlah]) => ({ jenis, jumlah })),
      perUlp: [...hitungPer(semuaUlp, ({ ulp }) => ulp)].map(([ulp, jumlah]) => ({
        ulpKey: kunciUnit(ulp),
        ulp,
        jumlah,
      })),
    };
  }),

  route('GET /api/aset-tiang/titik', { roles, query: v.object(saringan) }, (call) => {
    const semua = cocok(call, call.query).filter(({ latitude }) => latitude !== null);
    const titik = semua.slice(0, MAKS_TITIK).map((satu) => {
      const dipakai = jumlahSaluran(call.state.jaringan, satu) > 0 ? 1 : 0;
      return [satu.id, satu.latitude, satu.longitude, satu.nomorTiang, satu.kategori, satu.ulp, dipakai];
    });
    return { total: semua.length, count: titik.length, titik };
  }),

  route('GET /api/aset-tiang/:id', { roles }, ({ params, ...call }) =>
    rincian(call.state, tiangMilik(call, params.id)),
  ),

  route('POST /api/aset-tiang', { roles: pengelola, body: tambahSchema, guess: 'the id in the answer' }, (call) => {
    const { up3Key: _, ulpKey: __, nomorTiang: ___, ...isi } = call.body;
    return rincian(call.state, daftarkanTiang(call, isi));
  }),

  route('PATCH /api/aset-tiang/:id', { roles: pengelola, body: ubahSchema }, ({ params, body, ...call }) => {
    const { jaringan } = call.state;
    const lama = tiangMilik(call, params.id);
    if (body.nomorTiang && body.nomorTiang !== lama.nomorTiang) nomorBebas(jaringan, lama.ulp, body.nomorTiang);
    const baru = { ...lama, ...body, diperbarui: iso(call.now()) };
    jaringan.tiang.set(lama.id, baru);
    // The lengths of the lines follow from where their poles stand.
    jaringan.saluran = [...jaringan.saluran];
    return rincian(call.state, baru);
  }),

  route('DELETE /api/aset-tiang/:id', { roles: pengelola }, (call) => hapusTiang(call, call.params.id)),
];
