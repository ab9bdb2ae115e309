import { screen } from '@testing-library/react-native';

import { renderPiece } from '@/testing/render';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import {
  catatanPapan,
  fotoMiniPoin,
  kelompokPoin,
  modulTerlihat,
  penyumbang,
  ringkasRincian,
  rumusTeks,
  susunPapan,
  teksBaris,
} from './aturan';
import { Papan } from './bagian/Papan';
import { PetakRincian } from './bagian/PetakRincian';
import { Podium } from './bagian/Podium';
import { bacaPapan, bacaRincian } from './rekaman';

const baris = (urutan: number, lain = {}) => ({
  userId: `u${urutan}`,
  nama: `Petugas ${urutan}`,
  urutan,
  poin: 100 - urutan,
  laporan: 3,
  pohon: 12,
  ...lain,
});

const PAPAN = {
  modul: 'eksekusi_p0',
  namaModul: 'Eksekusi P0',
  satuan: 'petugas',
  bentuk: 'batang',
  tarifAktif: true,
  peringkat: [1, 2, 3, 4, 5].map((urutan) => baris(urutan)),
  total: { petugas: 9, laporan: 15, poin: 485.5 },
  wilayah: { ulp: [{ key: 'A', label: 'Lawaro Kota' }] },
  statusDihitung: ['CLOSED'],
  peranDihitung: ['YANTEK'],
  punyaWilayah: true,
  wilayahKhusus: { 'Lawaro Pesisir': 1.2 },
};

const entri = (lain = {}) => ({
  id: 'r/1',
  idLaporan: 'P0-1',
  tanggal: '2026-03-05',
  poin: 9,
  nama: 'Hadi',
  foto: { kolase: true, sesudah: 1, sebelum: 1 },
  diperbarui: '2026-03-05T01:00:00Z',
  rincian: { poinDasar: 2, koefEksekusi: 1.5, unitEfektif: 3, koefWilayah: 1, eksekusi: 'TEBANG', jumlah: 3 },
  ...lain,
});

const RINCIAN = {
  namaModul: 'Eksekusi P0',
  bentuk: 'batang',
  fotoSlug: 'eksekusi-p0',
  laporan: [entri()],
  versiTarif: 3,
};

test('no spoilt answer takes a screen down', () => {
  survivesSpoiltAnswers(PAPAN, bacaPapan, (papan) => {
    papan.peringkat.forEach((satu) => teksBaris(satu, papan));
    catatanPapan(papan);
    renderPiece(<Podium {...susunPapan(papan, 'u1')} onPilih={() => {}} />).unmount();
  });
  survivesSpoiltAnswers(RINCIAN, bacaRincian, ({ laporan }) => {
    kelompokPoin(laporan, '');
    for (const satu of laporan) {
      renderPiece(<PetakRincian laporan={satu} foto={null} bernama onPress={null} />).unmount();
    }
  });
});

test('crews see their own board, everybody else all three', () => {
  const dilihat = ['YANTEK', 'har_row', 'ADMIN', undefined].map((role) =>
    modulTerlihat(role).map(({ label }) => label),
  );
  const semua = ['ROW', 'P0', 'Pem. JTMR'];
  expect(dilihat).toEqual([['P0'], ['ROW'], semua, semua]);
});

test('more than three rows have a podium; a board of ULPs has no own row', async () => {
  const { podium, daftar, milikSaya } = susunPapan(bacaPapan(PAPAN), 'u5');
  expect([podium.length, daftar.length, milikSaya?.urutan]).toEqual([3, 2, 5]);
  const tiga = susunPapan(bacaPapan({ ...PAPAN, satuan: 'ulp', peringkat: PAPAN.peringkat.slice(0, 3) }), 'u1');
  expect([tiga.podium.length, tiga.daftar.length, tiga.milikSaya]).toEqual([0, 3, null]);
  expect(catatanPapan(bacaPapan({ ...PAPAN, satuan: 'ulp' })).some(({ jenis }) => jenis === 'terpotong')).toBe(false);

  renderPiece(<Papan papan={bacaPapan(PAPAN)} userId="u5" saringan="" onPilih={() => {}} />);
  expect(await screen.findByText('3 laporan · 12 batang · dari 9 petugas')).toBeTruthy();
  expect(screen.getByText(/^Menampilkan 5 dari 9 petugas/)).toBeTruthy();
  expect(screen.getByText(/Lawaro Pesisir ×1\.2/)).toBeTruthy();
});

test.each([
  ['2 × 1.5 × 3 = 9', entri()],
  ['2 × 3 × 1.2 = 7.2', entri({ poin: 7.2, rincian: { poinDasar: 2, unitEfektif: 3, koefWilayah: 1.2 } })],
  [
    '5 × 0.5 × 2 × 4 = 20',
    entri({
      poin: 20,
      rincianItem: { poinDasar: 5, koefKategori: 1, koefTindakan: 0.5, koefJenis: 2, unitEfektif: 4 },
    }),
  ],
  [' = 9', entri({ rincian: null })],
])('%s', (rumus, satu) => {
  expect(rumusTeks(bacaRincian({ laporan: [satu] }).laporan[0]!)).toBe(rumus);
});

test('an id in a photo address leads nowhere else', () => {
  const [satu] = bacaRincian(RINCIAN).laporan;
  expect(fotoMiniPoin('eksekusi-p0', satu!, 300)).toMatch(
    /\/api\/laporan-eksekusi-p0\/r%2F1\/foto\/collage\/0\?w=300&v=2026-03-05T01%3A00%3A00Z$/,
  );
  expect(fotoMiniPoin('eksekusi-p0', { ...satu!, foto: null }, 300)).toBeNull();
});

test('entries are grouped by day where the day first occurs, and contributors by their points', () => {
  const { laporan } = bacaRincian({
    laporan: [
      entri({ tanggal: '2026-03-05' }),
      entri({ tanggal: null, nama: ' ', poin: 30 }),
      entri({ tanggal: '2026-03-05', id: 'r/2', rincian: { eksekusi: 'pangkas' } }),
    ],
  });
  expect(kelompokPoin(laporan, '').map(({ title, data, poin }) => [title, data.length, poin])).toEqual([
    ['2026-03-05', 2, 18],
    ['', 1, 30],
  ]);
  expect(kelompokPoin(laporan, 'PANGKAS')).toHaveLength(1);
  expect(penyumbang(laporan)).toEqual([
    { nama: '(tanpa nama)', laporan: 1, poin: 30 },
    { nama: 'Hadi', laporan: 2, poin: 18 },
  ]);
});

test('a report counts once, however many of its items have earned points', () => {
  const item = (itemId: string, id = 'r/1') => entri({ id, itemId, rincianItem: { jumlah: 2 }, rincian: null });
  const rincian = bacaRincian({ bentuk: 'item', laporan: [item('a'), item('b'), item('c', 'r/2')] });
  expect(ringkasRincian(rincian)).toMatchObject({ laporan: 2, jumlah: 6, poin: 27 });
  expect(kelompokPoin(rincian.laporan, '')).toMatchObject([{ laporan: 2, poin: 27 }]);
  expect(penyumbang(rincian.laporan)).toEqual([{ nama: 'Hadi', laporan: 2, poin: 27 }]);
});
