import { alamatEviden, JENIS_EVIDEN } from './alamat-eviden';
import { keKolom } from './sisi';
import { catatanDiseimbangkan, hitungTotalSeimbang, keduaSisi, perubahanBacaan, unbalancePerSisi } from './total';
import { usulanDariPengukuran } from './usulan';

const JURUSAN = [
  {
    rSebelum: 100,
    sSebelum: 50,
    tSebelum: 30,
    ffSebelum: 390,
    rSesudah: 60,
    sSesudah: 60,
    tSesudah: 60,
    ffSesudah: 400,
  },
  { rSebelum: 120, sSebelum: 60, tSebelum: 60, ffSebelum: 0, fnSebelum: 220, rSesudah: '80' },
];

test('each side has its own totals, and its kVA comes from each direction’s own voltage', () => {
  const total = hitungTotalSeimbang(JURUSAN, 3);
  expect(keKolom(total)).toMatchObject({
    rSebelum: 220,
    nSebelum: null,
    ffSebelum: 390,
    rSesudah: 60,
    fnSesudah: null,
  });
  // √3 × 390 V × 60 A, and 3 × 220 V × 80 A.
  expect(total.sebelum.kvaTotal).toBeCloseTo(40.53 + 52.8, 2);
  expect(total.sesudah.kvaTotal).toBeCloseTo(41.57, 2);
});

test.each([
  [3, 0, { sebelum: expect.closeTo(44.44, 2) as number, sesudah: 0 }],
  [null, 1, { sebelum: expect.closeTo(33.33, 2) as number, sesudah: null }],
  [0, 1, { sebelum: expect.closeTo(33.33, 2) as number, sesudah: null }],
  [2, 0, { sebelum: null, sesudah: null }],
  [1, 0, { sebelum: null, sesudah: null }],
])('the unbalance with %s phases of direction %i', (fasa, ke, hasil) => {
  expect(unbalancePerSisi(keduaSisi(JURUSAN[ke]!), fasa)).toEqual(hasil);
});

test.each([
  [80, 100, '+20', 1],
  [100, 80, '-20', -1],
  [50, 50, '0', 0],
  [10, 10.04, '+0.0', 1],
  [10.04, 10, '-0.0', -1],
  [80.1, 100.1, '+20', 1],
  [10, 11.15, '+1.2', 1],
  [null, 50, '—', null],
])('a reading from %s to %s changes by %s', (sebelum, sesudah, teks, tanda) => {
  expect(perubahanBacaan({ sebelum, sesudah })).toEqual({ teks, tanda });
});

test('the note names the directions that were balanced', () => {
  const jurusan = [true, false, true].map((diseimbangkan, ke) => ({ nomor: ke + 1, diseimbangkan }));
  expect(catatanDiseimbangkan(jurusan)).toBe('• Diseimbangkan: Jurusan 1, 3.');
  expect(catatanDiseimbangkan([])).toBe('• Belum ada jurusan yang ditandai diseimbangkan.');
});

describe('a proposal', () => {
  const ukur = {
    mode: 'JURUSAN',
    tanggal: '2024-08-05',
    jurusan: [{ nomor: 2, r: 12.5, n: 0, s: '7' }, null, { r: 9 }],
  };

  test('has the directions in the order of their numbers, and only their numbers as texts', () => {
    expect(usulanDariPengukuran(ukur)?.jurusan).toEqual([
      { r: '9', s: '', t: '', n: '', ff: '', fn: '' },
      { r: '12.5', s: '', t: '', n: '0', ff: '', fn: '' },
    ]);
  });

  test('keeps the first twenty', () => {
    const jurusan = Array.from({ length: 25 }, (_, ke) => ({ nomor: 25 - ke, r: 25 - ke }));
    const usulan = usulanDariPengukuran({ ...ukur, jurusan });
    expect([usulan?.jurusan.length, usulan?.jurusan.at(-1)?.r]).toEqual([20, '20']);
  });

  test.each([
    [{ data: { waktu: ' siang' }, waktu: 'Malam' }, '5 Agu 2024 · Siang'],
    [{ data: {}, waktu: 'MALAM' }, '5 Agu 2024 · Malam'],
    [{}, '5 Agu 2024'],
    [{ tanggal: null }, ''],
    [{ tanggal: '2024-08-05T10:00:00Z' }, '5 Agu 2024'],
    [{ tanggal: '2024-13-01' }, '2024-13-01'],
    [{ tanggal: 'kemarin' }, 'kemarin'],
    [{ mode: 'INDUK' }, undefined],
    [{ jurusan: [{ nomor: 1 }] }, undefined],
  ])('of %j is called %s', (beda, label) => {
    expect(usulanDariPengukuran({ ...ukur, ...beda })?.label).toBe(label);
  });
});

test.each([
  [
    ['a', '', 7, 'b'],
    ['a', 'b'],
  ],
  ['["a"]', ['a']],
  [JSON.stringify('["a"]'), ['a']],
  ['[]', ['satu']],
  ['https://foto/a.jpg', ['satu']],
  [undefined, ['satu']],
])('evidence stored as %j is read as %j', (fotoEvidenGarduUrls, hasil) => {
  expect(alamatEviden({ fotoEvidenGarduUrls, fotoEvidenGarduUrl: 'satu' }, JENIS_EVIDEN[0])).toEqual(hasil);
});
