/*
 * Checks how material rows find their owner and master row, and how stock entries add up to a
 * balance and its text.
 */
import { bacaTautanMaster, cariIdMaster, daftarPemilik, fieldMasterPayload, pilihanPemilik } from './material';
import { bacaSisaStok, kunciUlp, saldoSisa, teksSisa } from './stok';

// Duplicates are found regardless of case and spacing, and the first spelling stays. An empty
// `value` still takes precedence over `label`, so "C" is not offered.
test.each([
  ['["JMK", " non  jmk ", "jmk"]', ['JMK', 'non jmk']],
  [[{ value: 'A', aktif: false }, { label: 'B' }, { value: '', label: 'C' }, 5, null], ['B']],
  ['', ['JMK', 'NON JMK']],
])('the owners of %j', (mentah, pilihan) => expect(pilihanPemilik(daftarPemilik(mentah), null)).toEqual(pilihan));

test('an owner that is no longer listed stays a choice for the row that has it', () => {
  expect(pilihanPemilik(daftarPemilik(['JMK']), 'Vendor')).toEqual(['JMK', 'Vendor']);
  expect(pilihanPemilik(daftarPemilik(['JMK']), 'jmk')).toEqual(['JMK']);
});

/**
 * The two NYY rows differ only in unit, which makes the unit decisive for them.
 */
const MASTER = [
  { id: 'meter', kategori: 'Kabel', item: 'NYY', satuan: 'm' },
  { id: 'gulung', kategori: 'Kabel', item: 'NYY', satuan: 'roll' },
  { id: 'cat', kategori: 'Lain', item: 'Cat besi', satuan: 'kg' },
];

// "Cat besi" has a single candidate, so its differing unit "ltr" isn't compared. NYY without a
// unit matches neither of its two rows and stays unlinked.
test.each([
  [{ kategori: 'lain', item: ' cat  BESI', satuan: 'ltr' }, 'cat'],
  [{ kategori: 'Kabel', item: 'NYY', satuan: ' M ' }, 'meter'],
  [{ kategori: 'Kabel', item: 'NYY' }, null],
  [{ item: 'Cat besi' }, null],
])('%j links to %s', (baris, id) => expect(cariIdMaster(MASTER, baris)).toBe(id));

test('a row keeps its own id, unless that is malformed', () => {
  const id = '0190aaaa-bbbb-7ccc-8ddd-eeeeffff0000';
  expect(bacaTautanMaster({ material_id: ` ${id} ` })).toEqual({ materialId: id, pemilik: 'JMK' });
  expect(bacaTautanMaster({ materialId: '17' }).materialId).toBeNull();
  // The names would lead to "cat", but the row's own id takes precedence.
  expect(fieldMasterPayload({ ...MASTER[2], materialId: id }, MASTER).materialId).toBe(id);
});

test('the balance adds up the readable entries of one material and owner', () => {
  // A blank owner counts as JMK, so 0.1 and 0.2 are added. Plain floating-point addition would
  // give 0.30000000000000004, not the 0.3 expected below.
  const sisa = [
    { materialId: 'M1', pemilik: ' ', saldo: 0.1 },
    { materialId: 'm1', pemilik: 'jmk', saldo: '0.2' },
    { materialId: 'm1', pemilik: 'JMK', saldo: 'banyak' },
    { materialId: 'm1', pemilik: 'NON JMK', saldo: 9 },
    null,
  ];
  expect(saldoSisa(bacaSisaStok({ ulpKey: 'KOTA', sisa })!, 'm1', 'JMK')).toBe(0.3);
  expect(bacaSisaStok('<html>')).toBeNull();
  expect([teksSisa(1234.5, 'kg', 'NON JMK'), teksSisa(-3, '', ' ')]).toEqual([
    'Sisa 1.234,5 kg (NON JMK)',
    'Sisa -3 (JMK)',
  ]);
  expect(['ulp  Kota', 'ulp all', ' '].map(kunciUlp)).toEqual(['KOTA', null, null]);
});
