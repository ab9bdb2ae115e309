import { objectAnswer } from '@/shared/api/http';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import {
  alihUsulan,
  awalBuatWoDariUsulan,
  bacaDaftarUsulan,
  bisaPilihUsulan,
  catatanGabunganUsulan,
  hitungUsulan,
  MAKS_PILIH_USULAN,
  saringUsulan,
  sumberUkurUsulan,
  type UsulanWo,
} from './aturan';
import { ambilAwalBuatWo, titipAwalBuatWo } from './titipan';

const USULAN = {
  kunci: 'u1',
  modul: 'pemeliharaan_gardu',
  prioritas: 'NORMAL',
  gardu: { id: 'g1', kodeGardu: 'LWK-1', ulp: 'Kota', kapasitas: 100 },
  pemicu: [{ kode: 'BEBAN', label: 'Beban 120%' }],
  keterangan: ['Baru satu waktu'],
  catatan: 'Usulan:\n- Beban 120%\n Periksa trafo. ',
  pengukuran: { malam: { idLaporan: 'UKR-1', tanggal: '2025-03-04T10:00:00Z' } },
  paket: 'p1',
};
const baca = (...rows: object[]) => bacaDaftarUsulan({ rows }).rows;
const buat = (isi: object = {}): UsulanWo => baca({ ...USULAN, ...isi })[0]!;

test('an answer is read whatever is in it, and a proposal without key or substation is dropped', () => {
  expect(baca({ ...USULAN, kunci: '' }, { ...USULAN, gardu: null }, { ...USULAN, modul: 'baru' })).toEqual([]);
  expect(buat({ pemicu: null, keterangan: 7, pengukuran: undefined })).toMatchObject({ pemicu: [], keterangan: [] });
  expect(bacaDaftarUsulan({ rows: 'x', sejak: 5 })).toEqual({ rows: [], sejak: '' });
  survivesSpoiltAnswers(
    { rows: [USULAN], sejak: '2025-01-01' },
    (jawaban) => bacaDaftarUsulan(objectAnswer(jawaban)),
    ({ rows }) => rows.forEach((b) => [sumberUkurUsulan(b), awalBuatWoDariUsulan([b])]),
  );
});

test('each filter counts what it would show together with the other', () => {
  const rows = [buat(), buat({ prioritas: 'DARURAT' }), buat({ modul: 'penyeimbangan_gardu', prioritas: 'DARURAT' })];
  const saringan = { modul: 'pemeliharaan_gardu', prioritas: 'DARURAT' } as const;
  const jumlah = hitungUsulan(rows, saringan);
  expect([jumlah.modul('penyeimbangan_gardu'), jumlah.prioritas('NORMAL')]).toEqual([1, 1]);
  expect(saringUsulan(rows, saringan)).toEqual([rows[1]]);
});

test('up to forty proposals of one kind can be chosen, and any of them taken back', () => {
  const penuh = Array.from({ length: MAKS_PILIH_USULAN }, (_, ke) => buat({ kunci: `k${ke}` }));
  const lain = buat({ kunci: 'lain', modul: 'penyeimbangan_gardu' });
  expect([bisaPilihUsulan(buat(), penuh), bisaPilihUsulan(penuh[3]!, penuh)]).toEqual([false, true]);
  expect([bisaPilihUsulan(lain, []), bisaPilihUsulan(lain, [buat()])]).toEqual([true, false]);
  expect(alihUsulan(penuh, penuh[3]!)).toHaveLength(MAKS_PILIH_USULAN - 1);
  expect(alihUsulan(penuh, buat())).toBe(penuh);
});

test('one proposal keeps its own note, several share one that repeats nothing', () => {
  const satu = buat({ catatan: 'x'.repeat(5000) });
  expect(awalBuatWoDariUsulan([satu])?.catatan).toHaveLength(5000);
  const dua = buat({ kunci: 'u2', prioritas: 'TINGGI', gardu: { id: 'g2', kodeGardu: null } });
  expect(awalBuatWoDariUsulan([buat(), dua])).toMatchObject({
    modul: 'pemeliharaan_gardu',
    gardu: [{ id: 'g1' }, { id: 'g2', kodeGardu: '' }],
    catatan: 'Usulan dari pengukuran gardu:\n- LWK-1: Beban 120%\n- ?: Beban 120%\nPeriksa trafo.',
    alasan: 'BEBAN',
    prioritas: 'TINGGI',
  });
  const panjang = catatanGabunganUsulan([buat({ catatan: `a\n${'y'.repeat(5000)}` }), dua]);
  expect([panjang.length, panjang.at(-1)]).toEqual([4000, '…']);
  expect(awalBuatWoDariUsulan([])).toBeNull();
});

test('the measurements behind a proposal are named', () => {
  expect(sumberUkurUsulan(buat())).toBe('Malam UKR-1 4 Mar 2025');
  expect(sumberUkurUsulan(buat({ pengukuran: null }))).toBe('—');
});

test('what is handed over can be taken any number of times, under a key of its own', () => {
  const awal = awalBuatWoDariUsulan([buat()])!;
  const [a, b] = [titipAwalBuatWo(awal), titipAwalBuatWo(awal)];
  expect(a).not.toBe(b);
  expect([ambilAwalBuatWo(a), ambilAwalBuatWo(a), ambilAwalBuatWo('hilang'), ambilAwalBuatWo('')]).toEqual([
    awal,
    awal,
    null,
    null,
  ]);
});
