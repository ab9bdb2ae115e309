import { testLine } from '@/testing/jtm';

import { porsi, ringkasPenyulang, statusPemetaan } from './aturan';
import { persenKomposisi, ringkasJaringan } from './jaringan';
import { saringLingkupMaster, susunPenyulang, type BarisMaster, type PenyulangAset } from './susunan';

const baris = (zona: string, segmen: string, lain: BarisMaster = {}): BarisMaster => ({
  penyulang: 'Mawar',
  ulp: 'ULP Kota',
  zona,
  segmen,
  ...lain,
});

/** A line of the feeder "Mawar", named by its zone and segment: "A1" is segment 1 of zone A. */
const garis = (id: string, lain: Parameters<typeof testLine>[1] = {}) =>
  testLine(id, { penyulang: 'MAWAR', zona: id[0], segmen: id.slice(1), panjangMeter: 100, jumlahTiang: 2, ...lain });

const susunan = ({ zona }: PenyulangAset) =>
  zona.map(({ nama, segmen }) => [
    nama,
    segmen.map((satu) =>
      satu.jtm ? `${satu.nama}:${satu.urutan}/${satu.tingkat}${satu.lanjutan ? '>' : ''}` : satu.nama,
    ),
  ]);

test('side branches come before the continuation, and another zone starts its levels again', () => {
  const rows = ['A1', 'A2', 'A3', 'B1', 'B2', 'A9'].map((id) => baris(id[0]!, id.slice(1)));
  const [mawar] = susunPenyulang(rows, [
    garis('A1', { indukId: null, dariPangkalMeter: 0, sampaiPangkalMeter: 800 }),
    garis('A2', { indukId: 'A1', dariPangkalMeter: 802, sampaiPangkalMeter: 900 }),
    garis('A3', { indukId: 'A1', dariPangkalMeter: 300 }),
    garis('B1', { indukId: 'A3', dariPangkalMeter: 400 }),
    garis('B2', { indukId: 'B1', dariPangkalMeter: 500 }),
  ]);
  expect(susunan(mawar!)).toEqual([
    ['A', ['1:1/0', '3:2/1', '2:5/0>', '9']],
    ['B', ['1:3/0', '2:4/1']],
  ]);
  expect(mawar!.zona[1]!.segmen[0]).toMatchObject({ induk: { segmen: '3', zona: 'A', lainZona: true } });
  expect([statusPemetaan(mawar!), mawar!.panjangMeter]).toEqual(['SEBAGIAN', 500]);
});

test('parents in a circle end, after the segments that have a start', () => {
  const lines = [garis('A1', { indukId: 'A2' }), garis('A2', { indukId: 'A1' }), garis('A3', { indukId: 'A3' })];
  const [mawar] = susunPenyulang(
    ['1', '2', '3'].map((segmen) => baris('A', segmen)),
    lines,
  );
  expect(susunan(mawar!)).toEqual([['A', ['3:1/0', '1:2/1', '2:3/2']]]);
});

test('spellings of one name are one feeder, zone or segment, written like the first', () => {
  const rows = [
    baris('Zona A', 'Seg 1', { ulp: 'ulp  kota' }),
    baris('ZONA A ', ' SEG 1', { penyulang: ' MAWAR' }),
    baris('', '', { penyulang: ' ' }),
    baris('Kosong', ''),
    baris('Zona A', 'Seg 1', { ulp: null, ulpKey: 'TIMUR' }),
  ];
  const semua = susunPenyulang(rows, []);
  expect(semua.map(({ id, jumlahSegmen }) => [id, jumlahSegmen])).toEqual([
    ['KOTA|MAWAR', 1],
    ['TIMUR|MAWAR', 1],
  ]);
  expect(susunan(semua[0]!)).toEqual([
    ['Kosong', []],
    ['Zona A', ['Seg 1']],
  ]);
  expect(ringkasPenyulang(semua)).toMatchObject({
    penyulang: 2,
    zona: 3,
    segmen: 2,
    belumSegmen: 2,
    belumPenyulang: 2,
  });
});

test.each([
  [null, ['a', 'b', 'c']],
  [{ role: 'ADMIN', up3: 'UP3 Timur', ulp: null }, ['a', 'b', 'c']],
  [{ role: 'TL_UP3', up3: 'UP3 Timur', ulp: 'ULP Kota' }, ['a', 'b']],
  [{ role: 'TL_ULP', up3: 'UP3 Timur', ulp: 'ULP Kota' }, ['a']],
  [{ role: 'TL_ULP', up3: 'UP3 Timur', ulp: 'ALL' }, ['a', 'b']],
] as const)('the rows in the units of %j', (user, hasil) => {
  const rows = [
    { penyulang: 'a', up3Key: 'TIMUR', ulpKey: 'KOTA' },
    { penyulang: 'b', up3Key: 'TIMUR', ulpKey: 'DESA' },
    { penyulang: 'c' },
  ];
  expect(saringLingkupMaster(rows, user).map(({ penyulang }) => penyulang)).toEqual(hasil);
});

test('the summary names the first of the furthest ends, and ranks the conductors by length', () => {
  const lines = [
    garis('A1', { sampaiPangkalMeter: 900, rantaiUtuh: false, panjangMeter: 500, statusOperasi: 'operasi ' }),
    garis('A2', { sampaiPangkalMeter: 900, konduktor: ['AAAC'], panjangMeter: 300 }),
    garis('A3', { konduktor: ['AAAC', 'X'], panjangMeter: 0, kedalaman: 3 }),
  ];
  const [mawar] = susunPenyulang(
    ['1', '2', '3'].map((segmen) => baris('A', segmen)),
    lines,
  );
  const ringkas = ringkasJaringan(mawar!);
  expect(ringkas).toMatchObject({
    terjauh: { segmen: '1', meter: 900, batasBawah: true },
    kedalaman: 3,
    pangkal: ['1', '2', '3'],
    jalur: [{ key: 'Mainline', meter: 800 }],
    status: [{ meter: 500 }, { meter: 300 }],
  });
  expect(ringkas.konduktor.map(({ key }) => key)).toEqual(['Belum diisi', 'AAAC', 'Campuran']);
});

test('small shares stay visible', () => {
  expect([porsi(1, 200), porsi(2, 3), porsi(3, 2), porsi(3, 0), porsi(1, 9999)]).toEqual([
    '0,5%',
    '67%',
    '150%',
    '0%',
    '0%',
  ]);
  expect([persenKomposisi(3, 400), persenKomposisi(0, 400), persenKomposisi(199, 200), persenKomposisi(1, 0)]).toEqual([
    '<1%',
    '0%',
    '100%',
    '0%',
  ]);
});
