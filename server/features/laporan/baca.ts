import * as v from 'valibot';

import { kunciUnit } from '../../accounts/lingkup';
import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { hitungPer } from '../../core/kelompok';
import { page, pageQuery } from '../../core/page';
import { Refusal } from '../../core/reply';
import { route } from '../../core/router';
import { bolehLihat, bukaKeluarga, bukaUntukDibaca, type Pemanggil, type Terbuka } from './hak';
import { cariKeluarga } from './keluarga';
import { type BarisLaporan, type Laporan } from './laporan';

const filter = v.optional(v.string(), '');

/** Days of the work, both included. */
export const periodeQuery = { from: filter, to: v.optional(v.string(), '9999') };

const listQuery = v.object({ ulp: filter, status: filter, light: filter, ...periodeQuery, ...pageQuery(20_000) });
const ringkasanQuery = v.object({ ulp: filter, ...periodeQuery });
const terakhirQuery = v.object({ asetGarduId: filter, kodeGardu: filter, mode: filter });

export const bacaLaporan: Feature = [
  route('GET /api/laporan-:keluarga', { query: listQuery }, ({ params, query, ...call }) => {
    const { ulp, status, from, to, limit } = query;
    if (limit > 10_000 && params.keluarga !== 'penebangan-ekstra') throw new Refusal(400, 'limit: maksimal 10000');
    const cocok = laporanTerlihat(call, params.keluarga).filter(
      (satu) =>
        (!ulp || kunciUnit(satu.ulp ?? '') === kunciUnit(ulp)) &&
        (!status || satu.status === status) &&
        from <= satu.tanggal &&
        satu.tanggal <= to,
    );
    const ringan = query.light === '1' && params.keluarga === 'pengukuran-gardu';
    return page('laporan', cocok.map<object>(ringan ? hanyaAngka : ringkas), query);
  }),

  route('GET /api/laporan-:keluarga/summary', { query: ringkasanQuery }, ({ params, query, ...call }) => {
    const { ulp, from, to } = query;
    const cocok = laporanTerlihat(call, params.keluarga).filter(
      (satu) => (!ulp || kunciUnit(satu.ulp ?? '') === kunciUnit(ulp)) && from <= satu.tanggal && satu.tanggal <= to,
    );
    const perUlp = hitungPer(cocok, (satu) => kunciUnit(satu.ulp ?? ''));
    return {
      total: cocok.length,
      byStatus: Object.fromEntries(hitungPer(cocok, ({ status }) => status)),
      byUlp: [...perUlp].map(([key, count]) => ({ key, count })),
    };
  }),

  // Screens ask for "/detail" where there is one; a download for offline use always asks for the report's own path.
  route('GET /api/laporan-:keluarga/:id', {}, ({ params, ...call }) => lengkap(bukaUntukDibaca(call, params))),
  route('GET /api/laporan-:keluarga/:id/detail', {}, ({ params, ...call }) => {
    // The measurements that a substation's load is judged by name their report by its code.
    const semua = call.state.laporan[found(cariKeluarga(params.keluarga), 'Jenis laporan')];
    const id = semua.has(params.id)
      ? params.id
      : ([...semua.values()].find(({ idLaporan }) => idLaporan === params.id)?.id ?? params.id);
    const terbuka = bukaUntukDibaca(call, { ...params, id });
    found(terbuka.keluarga.rincian, 'Rincian');
    return lengkap(terbuka);
  }),

  // A balancing starts from the last measurement that was handed in and not sent back.
  route('GET /api/laporan-pengukuran-gardu/terakhir', { query: terakhirQuery }, ({ query, ...call }) => {
    const { asetGarduId, kodeGardu, mode } = query;
    const cocok = laporanTerlihat(call, 'pengukuran-gardu').filter(
      (satu) =>
        (satu.asetGarduId === asetGarduId || satu.kodeGardu === kodeGardu.toUpperCase()) &&
        (!mode || satu.mode === mode) &&
        satu.status !== 'DRAFT' &&
        satu.status !== 'REJECT',
    );
    return { laporan: cocok.sort((a, b) => terbaruDulu(a.tanggal, b.tanggal))[0] ?? null };
  }),
];

/** Orders days or ISO instants. */
export const terbaruDulu = (a: string, b: string) => Number(a < b) - Number(a > b);

/** The reports of a family that the user may read, newest first. */
export function laporanTerlihat(call: Pemanggil, keluarga: string): Laporan[] {
  const semua = [...bukaKeluarga(call, keluarga).semua.values()];
  return semua.filter((satu) => bolehLihat(call.user, satu)).sort((a, b) => terbaruDulu(a.createdAt, b.createdAt));
}

/** The answer for one report. */
function lengkap({ keluarga: { rincian }, laporan }: Terbuka) {
  if (!rincian) return laporan;
  const { items: _, materials: __, eviden, ...inti } = laporan;
  const daftar = Object.fromEntries(rincian.map((nama) => [nama, laporan[nama] ?? []]));
  return { laporan: inti, ...daftar, wajibEviden: eviden && evidenWajib(laporan) };
}

/** A substation maintenance shows its own photos once more as an evidence row, under its own id. */
function evidenWajib({ id, fotoSebelumUrls, fotoSementaraUrls, fotoSesudahUrls }: Laporan) {
  const baris = { id, laporanId: id, urutan: 0, jenis: 'Dokumentasi gardu', isWajib: true, keterangan: null };
  return { ...baris, fotoSebelumUrls, fotoSementaraUrls, fotoSesudahUrls };
}

/** A row of a list: work and material in short, with their numbers, and no evidence. */
function ringkas(laporan: Laporan) {
  const { items, materials } = laporan;
  if (!items && !materials) return laporan;
  const pendek = (baris?: BarisLaporan[]) => baris?.map(({ id: _id, laporanId: _induk, urutan: _ke, ...isi }) => isi);
  return Object.assign({}, laporan, {
    items: pendek(items),
    itemCount: items?.length,
    materials: pendek(materials),
    materialCount: materials?.length,
    eviden: undefined,
  });
}

/** A measurement in its light form, for the screens that only work out loads from thousands of them. */
function hanyaAngka(laporan: Laporan) {
  const { id, idLaporan, status, tanggal, waktu, asetGarduId, kodeGardu, r, s, t, n, ff, fn, kvaTotal } = laporan;
  return { id, idLaporan, status, tanggal, waktu, asetGarduId, kodeGardu, r, s, t, n, ff, fn, kvaTotal };
}
