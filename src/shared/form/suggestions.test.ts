import { saranJenisPohon, saranMaterial, saranPekerjaan } from './suggestions';

const mine = (fields: object) => ({ createdBy: 'u1', ...fields });

test('a work item counts once for each of my reports, and needs its category and item', () => {
  const ganti = { kategoriPkr: 'Trafo', item: 'Ganti ' };
  const reports = [
    mine({ items: [{ kategoriPkr: 'FCO', jenisPkr: 'Rutin', item: 'Cek' }, ganti, ganti, { item: 'Tanpa kategori' }] }),
    { createdBy: 'u2', items: [ganti] },
    undefined,
    mine({ items: [{ kategoriPkr: 'TRAFO', item: 'ganti' }] }),
  ];
  expect(saranPekerjaan(reports, 'u1')).toEqual([
    { kategori: 'Trafo', jenis: '', item: 'Ganti', n: 2 },
    { kategori: 'FCO', jenis: 'Rutin', item: 'Cek', n: 1 },
  ]);
});

test('of equally frequent materials the newer come first, up to the limit', () => {
  const reports = ['Baut', 'Kabel', 'Isolator'].map((item) => mine({ materials: [{ item }, { kategori: 'Kosong' }] }));
  expect(saranMaterial(reports, 'u1', 2).map(({ item }) => item)).toEqual(['Baut', 'Kabel']);
});

test('tree species are suggested as the master list writes them, and only from it', () => {
  const reports = ['jati ', 'Beringin', 'MANGGA', 'mangga', null].map((jenisPohon) => mine({ jenisPohon }));
  expect(saranJenisPohon(reports, 'u1', ['Jati', 'Mangga', 'Kelapa'])).toEqual(['Mangga', 'Jati']);
});
