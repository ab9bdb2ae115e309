/*
 * Checks how segments known to the phone are joined with the server's patrol statistics, and what
 * the tabs then show for a feeder or one of its zones. Nearly all server data goes through
 * `bacaRincian` or `bacaRingkasan` first, so the tests cover reading and calculating together.
 * Names are deliberately spelt unevenly, since matching has to ignore letter case and surplus
 * blanks.
 */
import { survivesSpoiltAnswers } from '@/testing/spoil';

import { bacaRincian, type StatSegmen } from '../rekaman-rincian';
import { bacaRingkasan } from '../rekaman-server';
import {
  cocokLokasi,
  kelompokPerZona,
  perluDisusuri,
  ringkasDariHasil,
  ringkasSegmen,
  riwayatPatroli,
  susunBarisSegmen,
  tampilanRincian,
} from './rincian';

/**
 * A fixed day keeps the expected ages independent of the clock.
 */
const HARI_INI = '2026-04-01';

function stat(zona: string, segmen: string, tanggalInspeksi: string, beda: object = {}): StatSegmen {
  const terakhir = { inspeksiId: `s${tanggalInspeksi}`, tanggalInspeksi };
  return bacaRincian({ segmen: [{ zona, segmen, terakhir, kunjunganPeriode: 1, ...beda }] }).segmen[0]!;
}

test('segments of phone and server become one table, with the age of the last patrol', () => {
  // The second S-10 and the blank segment drop out, which leaves five registered rows. S-5 is
  // known only from a patrol and comes in as a sixth, unregistered one.
  const rows = susunBarisSegmen(
    [
      { zona: ' Zona A', segmen: 'S-10' },
      { zona: 'ZONA A', segmen: 's-3' },
      { zona: 'zona a', segmen: 'S-2 ' },
      { zona: 'Zona A', segmen: 's-10' },
      { zona: 'Zona A', segmen: 'S-4' },
      { segmen: 'S-1' },
      { zona: 'Zona A', segmen: ' ' },
    ],
    [
      stat('zona a', 's-2', '2026-01-01'),
      stat('ZONA A ', 'S-2', '2025-12-01', { hasilTemuanPeriode: 2 }),
      stat('Zona A', 'S-10', '2025-12-31'),
      stat('Zona A', 'S-4', '2025-12-02'),
      stat('', 'S-1', '2025-12-01T23:00:00Z'),
      stat('Zona A', 'S-5', '2026-04-02'),
    ],
    HARI_INI,
  );
  // The dates sit on the edges of the classes: 90 days is still in target, 91 and 120 are due, 121
  // is late. A patrol dated tomorrow gets age 0, not -1. Numbers in names sort by value, so S-10
  // follows S-5.
  expect(rows.map(({ zona, segmen, kategori, umurHari }) => [zona, segmen, kategori, umurHari])).toEqual([
    ['', 'S-1', 'TERLAMBAT', 121],
    ['zona a', 'S-2', 'DALAM_TARGET', 90],
    ['ZONA A', 's-3', 'BELUM_PERNAH', null],
    ['Zona A', 'S-4', 'JATUH_TEMPO', 120],
    ['Zona A', 'S-5', 'DALAM_TARGET', 0],
    ['Zona A', 'S-10', 'JATUH_TEMPO', 91],
  ]);
  // Two spellings of S-2 were merged: visits add up to 1 + 1 and findings to 0 + 2, while the
  // later patrol sets the age of 90 days.
  expect(rows[1]!.stat).toMatchObject({ kunjunganPeriode: 2, hasilTemuanPeriode: 2 });
  // S-5 isn't registered and is left out; otherwise the first class would hold 2 and the total
  // would be 6.
  expect(ringkasSegmen(rows)).toEqual({ perKategori: [1, 2, 1, 1], total: 5, sudahPeriode: 4 });
  // A segment without an age ranks as infinitely old and leads, followed by 121, 120 and 91 days.
  expect(perluDisusuri(rows).map(({ segmen }) => segmen)).toEqual(['s-3', 'S-1', 'S-4', 'S-10']);
  // The three spellings of zone A form one group, named after its first row.
  expect(kelompokPerZona(rows).map(({ zona, baris }) => [zona, baris.length])).toEqual([
    ['', 1],
    ['zona a', 5],
  ]);
});

test.each([
  [{ zona: null, segmen: 'S-9' }, true],
  [{ zona: 'ZONA  A', segmen: null }, true],
  [{ zona: 'Zona A', segmen: 's-1' }, true],
  [{ zona: 'Zona A', segmen: 'S-2' }, false],
  [{ zona: 'Zona B', segmen: 'S-1' }, false],
])('whether zone A, segment S-1 lies in %j: %s', (pilihan, cocok) => {
  expect(cocokLokasi('Zona A', 'S-1', pilihan)).toBe(cocok);
  // A place without a zone fits only when no zone was chosen, even if a segment was.
  expect(cocokLokasi(null, null, pilihan)).toBe(pilihan.zona === null);
});

const hasil = (id: string, inspeksiId: string, beda: object = {}) => ({ id, inspeksiId, zona: 'Z1', ...beda });
const sesi = (id: string, beda: object = {}) => ({
  id,
  status: 'SELESAI',
  tanggalInspeksi: '2026-03-02',
  jumlahHasil: 5,
  ...beda,
});

test('a zone has figures of its own, and the patrols that went there', () => {
  // The server's totals differ on purpose from the four results listed, so the test can tell which
  // source a summary came from.
  const rincian = bacaRincian({
    ringkasan: { sesi: 9, hasil: 99 },
    hasil: [
      hasil('1', 'a', { petugas: 'Siti  Aminah' }),
      hasil('2', 'a', { petugas: 'SITI AMINAH ', kondisi: 'TEMUAN' }),
      hasil('3', 'b', { kondisi: 'temuan' }),
      hasil('4', 'c', { zona: 'Z2' }),
    ],
    temuan: [
      { id: 't1', zona: 'z1' },
      { id: 't2', zona: 'Z2' },
    ],
  });
  const riwayat = bacaRingkasan([
    sesi('a', { mulaiAt: '2026-03-02T01:00:00Z' }),
    sesi('c'),
    sesi('b', { mulaiAt: '2026-03-02T03:00:00Z' }),
    sesi('d', { status: 'DIBATALKAN' }),
    sesi('e', { hasilPenyulang: 0 }),
    sesi('f', { tanggalInspeksi: '2026-03-05' }),
  ]);
  // d was cancelled and e has no results on this feeder, though its overall count is 5. c has no
  // start time and comes last within its day.
  expect(riwayatPatroli(riwayat).map(({ id }) => id)).toEqual(['f', 'b', 'a', 'c']);

  const tampil = (zona: string | null) =>
    tampilanRincian({ pilihan: { zona, segmen: null }, baris: [], rincian, riwayat });
  // The empty objects check only how many entries there are.
  expect(tampil(null)).toMatchObject({ ringkasan: { sesi: 9, hasil: 99 }, temuan: [{}, {}], sesi: [{}, {}, {}, {}] });
  // Only the exact TEMUAN counts as a finding here; the missing and the lower-case condition are
  // both read as BAIK. The two spellings of Siti Aminah make one officer, and the result without a
  // name adds none.
  expect(tampil('Z1')).toMatchObject({
    ringkasan: { sesi: 2, hasil: 3, hasilBaik: 2, hasilTemuan: 1, petugas: 1, temuan: 1 },
    sesi: [{ id: 'b' }, { id: 'a' }],
  });
});

test('an answer of any shape is read', () => {
  const baik = {
    ringkasan: { sesi: 1, hasil: 1, hasilBaik: 1, hasilTemuan: 0, petugas: 1, temuan: 1 },
    hasil: [hasil('1', 'a', { petugas: 'Siti', segmen: 'S' })],
    segmen: [{ zona: 'Z', segmen: 'S', terakhir: { tanggalInspeksi: '2026-03-01' } }],
    temuan: [{ id: 't', items: [{ jenis: ' Pohon ' }, { jenis: 'Pohon' }, { jenis: '' }], jumlahFoto: 2 }],
  };
  expect(bacaRincian(baik).temuan[0]).toMatchObject({ jenis: ['Pohon'], jumlahFoto: 2, zona: null });
  // The callback feeds what was read into the calculations, so a value that `bacaRincian` lets
  // through in a wrong shape can still fail there.
  survivesSpoiltAnswers(baik, bacaRincian, ({ hasil, segmen }) => {
    ringkasDariHasil(hasil, 0);
    susunBarisSegmen([], segmen, HARI_INI);
  });
  const kosong = { ringkasan: { sesi: 0, temuan: 0 }, hasil: [], segmen: [], temuan: [], hasilTerpotong: false };
  // A count given as text or as Infinity becomes 0, and a finding whose id is a number is dropped.
  for (const jawaban of [null, '<html>', [], { ringkasan: { sesi: '4', temuan: Infinity }, temuan: [{ id: 5 }] }]) {
    expect(bacaRincian(jawaban)).toMatchObject(kosong);
  }
});
