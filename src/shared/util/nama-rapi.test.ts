import { namaRapi } from './nama-rapi';

test.each([
  ['PENYULANG KOTA 2', 'Penyulang Kota 2'],
  ['GARDU PLTD-LAMA', 'Gardu PLTD-Lama'],
  ['ulp KOTA TIMUR', 'ULP Kota Timur'],
  ['SEKTOR II / xxxix', 'Sektor II / XXXIX'],
  ['ZONA IIII', 'Zona Iiii'],
  ['JL. MERDEKA NO. 5', 'Jl. Merdeka NO. 5'],
  ['feeder 20kv', 'Feeder 20KV'],
  [null, ''],
])('%j is tidied to %j', (nama, expected) => {
  expect(namaRapi(nama)).toBe(expected);
});
