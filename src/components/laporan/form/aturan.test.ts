import { eksekutorUntukKirim, periksaEksekutor } from './eksekutor';
import { pilihTingkat, type Tingkat } from './wilayah';

const WILAYAH = { up3: 'Lawaro', ulp: 'Kota', subUlp: 'Utara', penyulang: 'Mawar', zona: 'Z1', segmen: 'S1' };

test.each<[Tingkat, string, string]>([
  ['zona', 'Z1', 'Lawaro,Kota,Utara,Mawar,Z1,S1'],
  ['penyulang', 'Melati', 'Lawaro,Kota,Utara,Melati,,'],
  ['ulp', 'Timur', 'Lawaro,Timur,,,,'],
  ['up3', 'Mandiga', 'Mandiga,,,,,'],
])('choosing the %s "%s" leaves %s', (tingkat, nilai, sisa) => {
  expect(Object.values({ ...WILAYAH, ...pilihTingkat(WILAYAH, tingkat, nilai) }).join()).toBe(sisa);
});

test.each([
  ['ADMIN', '', false, {}],
  ['ADMIN', 'YANTEK', true, { eksekutor: 'YANTEK' }],
  ['ADMIN', 'NON-YANTEK', true, { eksekutor: 'NON-YANTEK', pelaksana: 'PT Karya' }],
  ['TL_ULP', '', true, { pelaksana: 'PT Karya' }],
  ['YANTEK', 'NON-YANTEK', true, {}],
])('%s with the executor "%s" may send (%s) and sends %j', (role, eksekutor, boleh, kolom) => {
  const isian = { eksekutor, pelaksana: ' PT Karya ' };
  expect(periksaEksekutor(role, isian) === null).toBe(boleh);
  expect(eksekutorUntukKirim(role, isian)).toEqual(kolom);
});
