import { bacaDariTemuan, saranJenisTemuan, type SumberSaran } from './saran';

const hasil = (diambilAt: string, ...items: [kategori: string, jenis: string][]): SumberSaran => ({
  kondisi: 'TEMUAN',
  diambilAt,
  items: items.map(([kategori, jenis]) => ({ kategori, jenis })),
});

test('kinds are ranked by weight, then by their latest record, and spellings of one kind count together', () => {
  const lainnya = [
    hasil('2026-01-02', ['Tiang', 'Miring'], ['Isolator', '']),
    hasil('2026-01-05', [' tiang ', 'MIRING'], ['Isolator', 'Flek']),
    { ...hasil('2026-01-09', ['Isolator', 'Flek'], ['Isolator', 'Flek']), kondisi: 'BAIK' as const },
    hasil('2026-01-04', ['Pohon', 'Dekat']),
  ];
  const berbobot = [hasil('2026-01-01', ['Kawat', 'Rantas'])];
  expect(saranJenisTemuan(berbobot, lainnya)).toEqual([
    { kategori: 'Kawat', jenis: 'Rantas', n: 1 },
    { kategori: 'Tiang', jenis: 'Miring', n: 2 },
    { kategori: 'Isolator', jenis: 'Flek', n: 1 },
    { kategori: 'Pohon', jenis: 'Dekat', n: 1 },
  ]);
  expect(saranJenisTemuan(berbobot, lainnya, 1)).toHaveLength(1);
});

test('only the own findings of the kept rows count, and unreadable ones are passed over', () => {
  const items = [{ kategori: 'Tiang', jenis: 'Miring', jumlah: 2 }];
  const rows = [
    { createdBy: 'u1', createdAt: '2026-01-02', items },
    { createdBy: 'u2', items },
    { createdBy: 'u1' },
    null,
  ];
  expect(bacaDariTemuan(rows, 'u1')).toEqual([hasil('2026-01-02', ['Tiang', 'Miring'])]);
});
