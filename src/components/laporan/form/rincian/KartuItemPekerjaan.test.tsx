import { fireEvent, screen } from '@testing-library/react-native';

import { createForm } from '@/shared/form/form';
import type { KatalogPekerjaan } from '@/shared/master/opsi';
import { advance, stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';

import { materialDari, materialUntukKirim, pekerjaanBaru, pekerjaanUntukKirim, type DenganPekerjaan } from './baris';
import { KartuItemPekerjaan } from './KartuItemPekerjaan';

const ENTRI = [
  { kategori: 'PHBTR', jenis: 'Isi', item: 'NH fuse', satuan: 'bh', tindakan: ['Ganti'] },
  { kategori: 'Trafo', jenis: 'Minyak', item: 'Minyak trafo', satuan: 'ltr', tindakan: ['Ganti', 'Tambah'] },
];
const TANPA: never[] = [];
const KATEGORI = ['PHBTR', 'Trafo'];
const JENIS = ['Isi', 'Bodi'];
const KATALOG: KatalogPekerjaan = {
  useEntries: () => ENTRI,
  useKategori: () => TANPA,
  useJenis: () => TANPA,
  useItem: () => TANPA,
  useTindakan: () => TANPA,
};
const SARAN = [...ENTRI, { kategori: 'Lama', jenis: '', item: 'Sudah dihapus' }].map((entri) => ({ ...entri, n: 1 }));

test('suggestions add rows, which are filled in one at a time and grouped by their action', () => {
  const form = createForm<DenganPekerjaan>({ kind: 'new' }, { items: [] }, 'filling');
  renderPiece(<KartuItemPekerjaan form={form} katalog={KATALOG} saran={SARAN} />);
  expect(screen.queryByText('Sudah dihapus')).toBeNull();

  fireEvent.press(screen.getByLabelText('Tambah NH fuse'));
  expect(screen.queryByLabelText('Tambah NH fuse')).toBeNull();
  fireEvent.changeText(screen.getByLabelText('Jumlah'), '0');
  expect(screen.getByText('Isi jumlah dulu')).toBeTruthy();
  expect(screen.queryByText('Tambah item pekerjaan')).toBeNull();
  fireEvent.changeText(screen.getByLabelText('Jumlah'), '2.500');
  expect(screen.getByText('Tulis 2500 atau 2,5')).toBeTruthy();

  fireEvent.press(screen.getByLabelText('Tambah Minyak trafo'));
  expect(screen.getByText('2.500 bh')).toBeTruthy();
  expect(screen.getAllByText(/ · 1$/).map(({ props }) => props.children as string)).toEqual([
    'GANTI · 1',
    'BELUM DIISI · 1',
  ]);
  fireEvent.press(screen.getByLabelText('Tambah'));
  fireEvent.press(screen.getByText('Simpan item'));

  fireEvent.press(screen.getByText('Tambah item pekerjaan'));
  expect(pekerjaanUntukKirim(form.read().items)).toEqual([
    { urutan: 1, kategoriPkr: 'PHBTR', jenisPkr: 'Isi', item: 'NH fuse', tindakan: 'Ganti', jumlah: 2.5, satuan: 'bh' },
    {
      urutan: 2,
      kategoriPkr: 'Trafo',
      jenisPkr: 'Minyak',
      item: 'Minyak trafo',
      tindakan: null,
      jumlah: 1,
      satuan: 'ltr',
    },
  ]);
});

test('a category that is picked once more keeps what was chosen under it', async () => {
  stopClock();
  const items = [{ ...pekerjaanBaru({ kategoriPkr: 'PHBTR', jenisPkr: 'Isi', item: 'NH fuse' }), terlipat: false }];
  const form = createForm<DenganPekerjaan>({ kind: 'new' }, { items }, 'filling');
  const katalog = { ...KATALOG, useKategori: () => KATEGORI, useJenis: () => JENIS };
  renderPiece(<KartuItemPekerjaan form={form} katalog={katalog} saran={TANPA} />);
  for (const [baris, pilihan] of [
    ['Kategori', 'PHBTR'],
    ['Jenis', 'Isi'],
  ] as const) {
    fireEvent.press(screen.getByRole('button', { name: new RegExp(baris) }));
    await advance(500);
    fireEvent.press(screen.getAllByRole('button', { name: pilihan }).at(-1)!);
  }
  expect(form.read().items).toMatchObject([{ kategoriPkr: 'PHBTR', jenisPkr: 'Isi', item: 'NH fuse' }]);
});

test('materials are numbered over the rows that are sent, and linked by their names', () => {
  const baris = materialDari([{ satuan: 'kg' }, { kategori: 'Lain', item: 'Cat', jumlah: 3, materialId: 'rusak' }]);
  expect(materialUntukKirim(baris, [{ id: 'm1', kategori: 'Lain', item: 'Cat' }])).toEqual([
    { urutan: 1, kategori: 'Lain', item: 'Cat', jumlah: 3, satuan: null, materialId: 'm1', pemilik: 'JMK' },
  ]);
});
