/*
 * Runs one tree through its whole life against a demo server and checks that each summary read by
 * three users moves by exactly the expected amount. The figures are read before and after a
 * patrol, a work order, a field report and its approval, then compared as differences, so the demo
 * data's own totals do not matter. The steps depend on each other: the finding's id links the
 * order and the report, and the baseline must be read before the patrol. A final reopening checks
 * that finding and order leave their closed state together.
 */
import { randomUUID } from 'node:crypto';

import { iso } from './demo/waktu';
import { startServer, type StandIn } from './index';
import { signIn } from './testing/client';
import { pelapor } from './testing/laporan';

/**
 * At 02:00 UTC the calendar date is still 5 January at UTC+9 (11:00), so HARI_INI names the same
 * day in either zone. Change both constants together.
 */
const KINI = Date.parse('2026-01-05T02:00:00Z');
const HARI_INI = '2026-01-05';
const DARI_HARI = `from=${HARI_INI}&to=${HARI_INI}`;
const PERIODE = `dari=${HARI_INI}&sampai=${HARI_INI}`;

let server: StandIn;
beforeAll(async () => {
  // The clock returns KINI on every call, so time does not advance between the two readings.
  server = await startServer({ data: 'demo', now: () => KINI });
});
afterAll(() => server.close());

type Siapa = 'fajar' | 'eko' | 'joko';
type Orang = Record<Siapa, Awaited<ReturnType<typeof signIn>>>;

/** Where an inspector, the team lead and the tree crew read what was done today, and by how much one tree changes it. */
const ANGKA: [siapa: Siapa, path: string, letak: string, beda: number][] = [
  ['fajar', `inspeksi-rutin/penyulang?penyulang=ANGGREK&${PERIODE}`, 'ringkasan.sesi', 1],
  ['fajar', 'fokus/rekap-hari-ini', 'items.length', 2],
  ['eko', `ringkasan/temuan?${DARI_HARI}`, 'status.total', 1],
  ['eko', `ringkasan/temuan?${DARI_HARI}`, 'status.selesai', 1],
  ['eko', 'kotak-tugas?jaringan=1', 'ringkasan.total', 1],
  ['eko', 'kotak-tugas?jaringan=1', 'ringkasan.statusTampil.SELESAI', 1],
  ['eko', `laporan-eksekusi-row/summary?${DARI_HARI}`, 'byStatus.CLOSED', 1],
  ['eko', `buku-penyulang?penyulang=ANGGREK&${PERIODE}`, 'temuan.terbuka', 0],
  ['eko', `buku-penyulang?penyulang=ANGGREK&${PERIODE}`, 'temuan.selesaiPeriode', 1],
  ['eko', `buku-penyulang?penyulang=ANGGREK&${PERIODE}`, 'workOrder.berjalan', 0],
  ['eko', `buku-penyulang?penyulang=ANGGREK&${PERIODE}`, 'row.pohon', 3],
  ['eko', `buku-penyulang?penyulang=ANGGREK&${PERIODE}`, 'inspeksi.segmenDikunjungi', 1],
  ['joko', `poin/peringkat?modul=eksekusi_row&${DARI_HARI}`, 'total.laporan', 1],
  ['joko', `poin/peringkat?modul=eksekusi_row&${DARI_HARI}`, 'total.poin', 6],
  ['joko', 'kotak-tugas?jaringan=1', 'ringkasan.total', 1],
  ['joko', 'fokus/rekap-hari-ini', 'items.length', 1],
];

const baca = async (orang: Orang, siapa: Siapa, path: string) => (await orang[siapa](`GET /api/${path}`)).body;

/**
 * Promise.all keeps the order of ANGKA, so index n of two readings refers to the same row and can
 * be subtracted.
 */
const bacaAngka = (orang: Orang) =>
  Promise.all(
    ANGKA.map(async ([siapa, path, letak]) => {
      const isi = (dalam: unknown, nama: string) => (dalam as Record<string, unknown>)[nama];
      // Walks the dotted path from the response body: 'ringkasan.statusTampil.SELESAI' takes three
      // steps, and 'items.length' ends on an array's length. A missing last key counts as 0, while
      // a missing key earlier on throws.
      return Number(letak.split('.').reduce(isi, await baca(orang, siapa, path)) ?? 0);
    }),
  );

/** A patrol that finds a tree on a segment of Anggrek. Returns the finding. */
async function patroli({ fajar }: Orang, tempat: { zona: string; segmen: string }) {
  const [id, hasilId] = [randomUUID(), randomUUID()];
  const tujuan = { penyulangTujuan: 'Anggrek', zonaTujuan: null, segmenTujuan: null };
  const wilayah = { up3: 'Lawaro', ulp: 'Lawaro Kota', tanggalInspeksi: HARI_INI };
  const pohon = { masterTemuanId: null, kategori: 'Vegetasi', jenis: 'Pohon', prioritas: null, jumlah: 1 };
  const hasil = {
    id: hasilId,
    urutan: 0,
    kondisi: 'TEMUAN',
    penyulang: 'ANGGREK',
    ...tempat,
    tiangId: null,
    kodeTiang: null,
    latitude: -0.875,
    longitude: 122.75,
    catatan: null,
    items: [pohon],
  };
  // The result and the closing step both carry the inspection's id, so the start that introduces
  // this id comes first in the batch.
  const langkah: [type: string, resourceId: string, payload: object][] = [
    ['mulai', id, { inspeksi: { id, ...wilayah, mulaiAt: iso(KINI), ...tujuan, sumber: 'HP' } }],
    ['hasil', hasilId, { inspeksiId: id, hasil, fotoRefs: [] }],
    ['selesai', id, { inspeksiId: id, selesaiAt: iso(KINI), catatan: null }],
  ];
  const mutations = langkah.map(([type, resourceId, payload]) => {
    const resourceType = type === 'hasil' ? 'inspeksi_rutin_hasil' : 'inspeksi_rutin';
    const kapan = { clientActionAt: KINI, attempts: 0 };
    return { id: randomUUID(), type: `inspeksi_rutin.${type}`, resourceType, resourceId, payload, ...kapan };
  });
  await fajar('POST /api/mutations/batch', { mutations });
  // The demo data may hold other findings, so the match is on the fresh hasilId.
  return [...server.state.temuan.values()].find(({ inspeksiHasilId }) => inspeksiHasilId === hasilId)!;
}

test('a tree that was found, ordered, cut and approved counts once wherever somebody reads of it', async () => {
  const orang: Orang = {
    fajar: await signIn(server, 'fajar'),
    eko: await signIn(server, 'eko'),
    joko: await signIn(server, 'joko'),
  };
  const cakupan = async () => {
    const { segmen } = (await baca(orang, 'fajar', `inspeksi-rutin/cakupan?tier=1&${PERIODE}`)) as {
      segmen: { saluranId: string; jumlahPeriode: number }[];
    };
    return new Map(segmen.map(({ saluranId, jumlahPeriode }) => [saluranId, jumlahPeriode]));
  };
  // Must build the same string as the saluranId in the coverage response, or the lookups below
  // find nothing.
  const id = ({ zona, segmen }: { zona: string; segmen: string }) => `ANGGREK|${zona}|${segmen}`;
  const disusuri = await cakupan();
  // Takes a segment whose count is 0 or absent, which is why the coverage check after the patrol
  // can expect exactly 1.
  const jalur = server.state.jaringan.saluran.find(
    (satu) => satu.penyulangKey === 'ANGGREK' && !disusuri.get(id(satu)),
  )!;
  const tempat = { zona: jalur.zona, segmen: jalur.segmen };
  const sebelum = await bacaAngka(orang);

  const temuan = await patroli(orang, tempat);
  const pekerjaan = { modul: 'eksekusi_row', peranPenerima: 'HAR_ROW', temuanId: temuan.id, catatan: 'Pangkas.' };
  await orang.eko('POST /api/work-order', { ...pekerjaan, tenggat: null, prioritas: 'NORMAL', alasan: null });
  const joko = await pelapor(server, 'joko', 'eksekusi-row');
  const { laporan } = await joko.buat({ ...tempat, temuanId: temuan.id });
  await joko.pindahkan(laporan.id, { action: 'submit_new', targetStatus: 'PENDING' });
  const eko = await pelapor(server, 'eko', 'eksekusi-row');
  await eko.putuskan(laporan.id, 'approve');

  const wo = [...server.state.workOrder.values()].find(({ temuanId }) => temuanId === temuan.id)!;
  expect([temuan.status, wo.status]).toEqual(['CLOSED', 'CLOSED']);
  const sesudah = await bacaAngka(orang);
  // Rebuilds each row with the measured difference in place of beda, so a failure shows whose
  // figure, on which path, is off.
  expect(ANGKA.map(([siapa, path, letak], ke) => [siapa, path, letak, sesudah[ke]! - sebelum[ke]!])).toEqual(ANGKA);
  expect((await cakupan()).get(id(tempat))).toBe(1);

  // Both objects were taken from server.state earlier and are not fetched again, so the check
  // below relies on the server updating them in place.
  await eko.putuskan(laporan.id, 'reopen', 'Masih ada dahan.');
  expect([temuan.status, wo.status]).toEqual(['REJECT', 'REJECT']);
});
