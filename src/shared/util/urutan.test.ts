import { urutkan } from './urutan';

test('the order is the collator’s, also among capitals, punctuation and other letters', () => {
  const tanda = Array.from({ length: 95 }, (_, index) => String.fromCharCode(32 + index));
  const teks = tanda.flatMap((satu) => [satu, `${satu}a`, `A${satu}`, `a${satu}1`, `é${satu}`]);
  const { compare } = new Intl.Collator('id');
  const urut = urutkan(
    teks.map((nama) => ({ nama })),
    ['nama'],
  );
  expect(urut.map(({ nama }) => nama)).toEqual([...teks].sort(compare));
});

test('the first column decides before the others', () => {
  const baris = ['b1', 'A2', 'a3', 'B0', 'a1'].map((teks) => ({ huruf: teks.charAt(0), angka: teks.charAt(1) }));
  expect(
    urutkan(baris, ['huruf', 'angka'])
      .map(({ huruf, angka }) => huruf + angka)
      .join(' '),
  ).toBe('a1 a3 A2 b1 B0');
});
