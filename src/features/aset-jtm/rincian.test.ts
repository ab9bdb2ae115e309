/*
 * Checks the texts and figures of the segment screens against small hand-made records: position
 * card, kind, sizes, history and grouped list. History entries go through `bacaRiwayat` first, and
 * lines through `keSegmen`, so the tests cover the reading or conversion as well as the result.
 */
import { testLine, testSegmen, testTiang } from '@/testing/jtm';

import { hitungStats, keSegmen, seksiPerPenyulang } from './daftar';
import { susunPosisi } from './posisi';
import { bacaRiwayat } from './rekaman-segmen';
import { jenisSegmen, ringkasRiwayat, ukuranBentang, ukuranDariPangkal } from './rincian';

/**
 * One shape serves as ancestor, parent and branch alike, so it carries both the pole and the
 * distances. The name equals the id.
 */
const tetangga = (id: string, zona = '1') => ({
  id,
  zona,
  segmen: id,
  nomorTiang: '7',
  dariPangkalMeter: 0,
  sampaiPangkalMeter: 500,
});
const ringkas = ({ baris, catatan }: ReturnType<typeof susunPosisi>) => [
  catatan,
  ...baris.map(({ tingkat, nama, keterangan }) => `${tingkat} ${nama}: ${keterangan}`),
];

describe('a segment’s position', () => {
  // The ancestor lies in another zone than the record, which is why its name is expected as "0 /
  // Hulu".
  const record = testSegmen({ rantai: [tetangga('Hulu', '0')], induk: tetangga('Hulu', '0'), cabang: [tetangga('B')] });

  test('runs from the feeder’s start to the last descendant', () => {
    // The record's own line must be in the list, since its end at 900 is looked up there. L starts
    // at 901, within the 2 m tolerance, and so continues on level 0 after the branches. B starts
    // 300 m before the end and is a branch on level 1. C has no distance from the start and shows
    // its length of 80 m.
    const lines = [
      testLine(record.id, { sampaiPangkalMeter: 900 }),
      testLine('L', { indukId: record.id, dariPangkalMeter: 901, sampaiPangkalMeter: 1500, rantaiUtuh: false }),
      testLine('B', { indukId: record.id, dariPangkalMeter: 600 }),
      testLine('C', { indukId: 'B', panjangMeter: 80 }),
    ];
    expect(ringkas(susunPosisi(record, lines))).toEqual([
      '1 cabang · berlanjut · 3 turunan',
      '0 0 / Hulu: pangkal · 0 m → 500 m',
      '0 A: tersambung di tiang 7',
      '1 B: cabang di tiang 7 · 600 m → 600 m',
      '2 C: 80 m',
      '0 L: lanjutan · ≥ 901 m → 1,50 km',
    ]);
  });

  // The list names no parent at all, so the branch comes from the record, and the parent row has
  // no distances.
  test('has only the parent and the direct branches when the chain and the lines’ parents are unknown', () => {
    expect(ringkas(susunPosisi({ ...record, rantai: [] }, [testLine('B')]))).toEqual([
      '1 cabang',
      '0 0 / Hulu: ',
      '0 A: tersambung di tiang 7',
      '1 B: cabang di tiang 7',
    ]);
  });
});

test('a segment of the main line that begins at another line’s pole isn’t called a branch, neither before nor after its full record is there', () => {
  const jenis = { jenisJalur: 'MAINLINE', urutanAwal: 0 } as const;
  expect([testLine('A', jenis), testSegmen(jenis)].map(jenisSegmen)).toEqual(Array(2).fill('Mainline · bercabang'));
});

test('a broken chain gives lower bounds, and the first of two longest spans is named', () => {
  // The first pole has no span, so the average is 150 / 3 = 50. Poles 1 and 2 tie at 60, and T1
  // wins because only a strictly longer span replaces the leader.
  const tiang = [null, 60, 60, 30].map((bentangMeter, ke) => testTiang(ke, { bentangMeter }));
  const record = testSegmen({ tiang, panjangMeter: 150, dariPangkalMeter: 20, rantaiUtuh: false, kedalaman: 2 });
  expect(ukuranDariPangkal(record)).toEqual({ nilai: '≥ 20 m → 150 m', sub: 'segmen pangkalnya tidak terbaca' });
  expect(ukuranBentang(record)).toEqual({
    rataRata: { nilai: '50,0 m' },
    terpanjang: { nilai: '60,0 m', sub: 'tiang T1' },
  });
});

// A name is an id joined by "|" and is shown with slashes, leaving out an empty part: "A||D"
// becomes "A / D". The status lacks its old value, so the row only says that it changed.
test.each<[object | undefined, string, string[]]>([
  [
    {
      kind: 'edit',
      fields: ['nama', 'statusOperasi'],
      changes: { nama: { before: 'A|B|C', after: 'A||D' }, statusOperasi: { after: 'OPERASI' } },
    },
    'Segmen diubah',
    ['nama: A / B / C → A / D', 'status operasi diubah'],
  ],
  [{ kind: 'create', kode: 'K1' }, 'Segmen dibuat', ['K1']],
  [{ kind: 'delete' }, 'Segmen dihapus', []],
  [undefined, 'Perubahan', []],
])('the history sums up %j', (meta, judul, rincian) => {
  expect(bacaRiwayat({ riwayat: [{ id: '1', meta }] }).map(ringkasRiwayat)).toEqual([{ judul, rincian }]);
});

// " p2" and "P2" fall into one group, S2 precedes S10 by number, and the line without a feeder
// comes last.
test('the list has one group for a feeder however it is written, in natural order', () => {
  const rows = [
    testLine('S10', { penyulang: 'P2', tanpaKoordinat: 3, panjangMeter: 10 }),
    testLine('X', { statusOperasi: ' operasi', panjangMeter: 99 }),
    testLine('Y', { penyulang: 'P10' }),
    testLine('S2', { penyulang: ' p2' }),
  ].map(keSegmen);
  expect(seksiPerPenyulang(rows).map(({ title, data }) => [title, ...data.map(({ id }) => id)].join(' '))).toEqual([
    'P2 S2 S10',
    'P10 Y',
    'TANPA PENYULANG X',
  ]);
  // The three poles without a position all belong to S10, hence one segment. " operasi" is counted
  // as OPERASI, and the other three lines share the dash.
  expect(hitungStats(rows)).toMatchObject({
    penyulang: 3,
    tiangTanpaKoordinat: 3,
    segmenTanpaKoordinat: 1,
    status: [{ key: 'OPERASI' }, { key: '—', segmen: 3 }],
  });
});
