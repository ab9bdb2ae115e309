/*
 * Checks the filters, counts, order and merging of task lists. Rows pass through the real
 * normalisation first, so the filters see tasks as the app holds them. Most cases compare ids
 * joined into one string, which checks both which tasks remain and their order.
 */
import { normalisasiDaftarTugas, type ItemTugas } from './item';
import {
  denganDitolak,
  jumlahDimensiAktif,
  lepasDimensi,
  SARINGAN_KOSONG,
  saringTugas,
  urutkanMenurutJarak,
  type SaringanTugas,
} from './saringan';

/**
 * Ids follow the position, `t1`, `t2` and so on, and a row's own fields override these defaults
 * because they are spread last.
 */
const buat = (...rows: object[]): ItemTugas[] =>
  normalisasiDaftarTugas(
    rows.map((row, ke) => ({ sumber: 'TEMUAN', id: `t${ke + 1}`, statusTampil: 'DITUGASKAN', ...row })),
  );
const id = (tugas: readonly ItemTugas[]) => tugas.map((satu) => satu.id).join(' ');

const TUGAS = buat(
  {
    up3: 'Utara',
    ulp: 'Kota',
    itemTemuan: [
      { kategori: 'K1', jenis: 'J1' },
      { kategori: 'K2', jenis: 'J2' },
    ],
  },
  { up3: 'Utara', ulp: 'Pesisir', statusTampil: 'SELESAI', itemTemuan: [{ kategori: 'K1', jenis: 'J2' }] },
  { ulp: 'Kota', sumber: 'WO', jenis: 'eksekusi_row', kodeGardu: 'LWK-07', zona: 'Zona 1' },
);

// `t1` has both `K1` and `J2`, but on different defects, so choosing the two leaves only `t2`,
// where one defect has both. Search ignores case, while the choice `kota` doesn't match the unit
// `Kota`.
test.each<[cerita: string, Partial<SaringanTugas>, lolos: string]>([
  ['blanks are no search', { search: '  ' }, 't1 t2 t3'],
  ['a search finds capitals', { search: 'lwk-0' }, 't3'],
  ['a search may span two texts', { search: 'kota zona' }, 't3'],
  ['a task without a UP3 is in none', { up3: ['Utara'] }, 't1 t2'],
  ['names are compared as they are', { ulp: ['kota'] }, ''],
  ['one item must match both choices', { kategori: ['K1'], jenisTemuan: ['J2'] }, 't2'],
  ['a work order has no defects', { kategori: ['K1'] }, 't1 t2'],
  ['statuses are alternatives', { status: ['SELESAI', 'REVISI'] }, 't2'],
  ['the kind of work', { chip: 'eksekusi_row' }, 't3'],
])('%s', (_, saringan, lolos) => {
  expect(id(saringTugas(TUGAS, { ...SARINGAN_KOSONG, ...saringan }).daftar)).toBe(lolos);
});

test('a choice is left out of its own counts, and all others narrow them', () => {
  // `t1` has a `K1` defect too, but its status is `DITUGASKAN`, so `Kota` is missing from the unit
  // counts.
  const hasil = saringTugas(TUGAS, { ...SARINGAN_KOSONG, ulp: ['Pesisir'], kategori: ['K1'], status: ['SELESAI'] });
  expect(hasil.opsi('ulp')).toEqual([{ key: 'Pesisir', count: 1 }]);
  expect([...hasil.jumlahStatus]).toEqual([['SELESAI', 1]]);
  // With `Kota` chosen, `Pesisir` is still counted, since a choice doesn't narrow its own options.
  // The other counts do see it and are left with `t1` alone.
  const tanpaStatus = saringTugas(TUGAS, { ...SARINGAN_KOSONG, up3: ['Utara'], kategori: ['K1'], ulp: ['Kota'] });
  expect(tanpaStatus.opsi('ulp')).toEqual([
    { key: 'Kota', count: 1 },
    { key: 'Pesisir', count: 1 },
  ]);
  // Only the kinds of the chosen category are offered.
  expect(tanpaStatus.opsi('jenisTemuan')).toEqual([{ key: 'J1', count: 1 }]);
  expect([...tanpaStatus.jumlahChip]).toEqual([['temuan', 1]]);
});

test('the kind counts as a dimension, and a reset leaves search and statuses alone', () => {
  const saringan: SaringanTugas = {
    ...SARINGAN_KOSONG,
    search: 'a',
    status: ['REVISI'],
    chip: 'temuan',
    zona: ['1', '2'],
  };
  // The kind is one and `zona` is one, although two zones are chosen; search and status add
  // nothing.
  expect(jumlahDimensiAktif(saringan)).toBe(2);
  expect(lepasDimensi(saringan)).toEqual({ ...SARINGAN_KOSONG, search: 'a', status: ['REVISI'] });
});

test('late work comes first, then the due date, then the way there; what has no point comes last', () => {
  const wo = { sumber: 'WO' };
  const tugas = buat(
    { ...wo, latitude: null, longitude: null },
    { ...wo, latitude: 0, longitude: 2 },
    { ...wo, latitude: 0, longitude: 1 },
    { ...wo, latitude: 0, longitude: 9, tenggat: '2026-01-02' },
    { ...wo, latitude: null, longitude: null, tenggat: '2026-01-01' },
  );
  // A copy of `t1`, with neither a due date nor a point, so only its lateness can bring it to the
  // front.
  tugas.push({ ...tugas[0]!, id: 'telat', terlambat: true });
  // `t5` has no point but is due a day before `t4`, and the date is compared before the distance.
  // `t3` and `t2` have no date and follow by distance, 1 before 2.
  expect(id(urutkanMenurutJarak(tugas, { latitude: 0, longitude: 0 }))).toBe('telat t5 t4 t3 t2 t1');
  // `toBe` asks for the very same array: without a position nothing is sorted or copied.
  expect(urutkanMenurutJarak(tugas, null)).toBe(tugas);
});

test('a refused work order that the box has too is listed once', () => {
  const ditolak = buat({ sumber: 'WO', id: 't3' }, { sumber: 'WO', id: 'baru' });
  // `t3` keeps its place in the box, and only the order that the box lacks is added at the end.
  expect(id(denganDitolak(TUGAS, ditolak))).toBe('t1 t2 t3 baru');
});
