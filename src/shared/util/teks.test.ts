import { namaKata, toProperCase } from './teks';

test.each([
  ['pending', 'Pending'],
  ['SUPER OVERLOAD', 'Super Overload'],
  ['TL ULP', 'Tl Ulp'],
  ["SITI NUR-AINI, S.T. binti MA'RUF", "Siti Nur-Aini, S.T. Binti Ma'ruf"],
  ['Budi.Santoso@Contoh.co.id', 'Budi.santoso@contoh.co.id'],
  [' ', ''],
  [null, ''],
  [undefined, ''],
])('%j is shown as %j', (teks, expected) => {
  expect(toProperCase(teks)).toBe(expected);
});

test.each([
  [' SITI  NUR-AINI ', 'Siti  Nur-aini'],
  ['Budi@Contoh.co.id', 'budi@contoh.co.id'],
  [null, ''],
])('word by word, %j is %j', (teks, expected) => {
  expect(namaKata(teks)).toBe(expected);
});
