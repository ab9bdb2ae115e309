import { act, renderHook } from '@testing-library/react-native';

import { normalisasiItemTugas } from '@/features/work-order/tugas/item';
import { drafDariSimpanan, type DrafEksekutor } from '@/features/work-order/tugas/kunci';

import { pencocokSaring, saringAktif, type SaringJaringan } from '../saring/aturan';
import { susunBarisEksekutor } from './susun';
import { useTabTugas } from './use-tab-tugas';

const tugas = (id: string, tenggat: string | null = null) =>
  normalisasiItemTugas({
    sumber: 'WO',
    id,
    tenggat,
    jenis: 'pemeliharaan_gardu',
    statusTampil: 'DITUGASKAN',
    asetGarduId: `g-${id}`,
    dibuatPada: '2025-03-10T00:05:00Z',
  })!;
const susun = (kotak: ReturnType<typeof tugas>[], draf: DrafEksekutor[] = []) =>
  susunBarisEksekutor({
    kotak,
    draf,
    temuanOpen: [],
    antre: [],
    role: 'HAR_KONSTRUKSI',
    pemantau: false,
    posisi: null,
    hariIni: '2025-03-10',
  });
const saring = (...penyulang: string[]) => {
  const nilai: SaringJaringan = { daftar: penyulang.map((satu) => ({ penyulang: satu, zona: null, segmen: null })) };
  return { nilai, aktif: saringAktif(nilai), cocok: pencocokSaring(nilai), lokasi: () => null, garduId: () => null };
};

test('a chip whose last row is done gives way to the whole queue, for good', () => {
  const tanpaSaring = saring();
  const { result, rerender } = renderHook((baris: ReturnType<typeof susun>) => useTabTugas(baris, tanpaSaring), {
    initialProps: susun([tugas('1', '2025-03-01'), tugas('2')]),
  });
  const tampil = () => [result.current.kepala.pilihan, ...result.current.daftar.map(({ kunci }) => kunci)];
  act(() => result.current.kepala.onPilih('terlambat'));
  expect(tampil()).toEqual(['terlambat', 'WO:1']);
  rerender(susun([tugas('2')]));
  expect(tampil()).toEqual(['semua', 'WO:2']);
  rerender(susun([tugas('3', '2025-03-02'), tugas('2')]));
  expect(tampil()).toEqual(['semua', 'WO:3', 'WO:2']);
});

test('a filter hides a task that nobody can place, unless it has a draft', () => {
  const simpanan = { id: 'd1', title: '', savedAt: 5, data: { workOrderId: '1' } };
  const baris = susun([tugas('1'), tugas('2')], [drafDariSimpanan('pemeliharaan-gardu', simpanan)]);
  const anggrek = saring('Anggrek');
  const { result } = renderHook(() => useTabTugas(baris, anggrek));
  expect(result.current.daftar.map(({ kunci }) => kunci)).toEqual(['WO:1']);
  expect(result.current.tanpaData).toBe(1);
});

test('a measurement that was left on another day is hidden with its substation', () => {
  const data = { asetGarduId: 'g-1', tanggal: '2020-01-05' };
  const baris = susun([], [drafDariSimpanan('pengukuran-gardu', { id: 'd1', title: '', savedAt: 5, data })]);
  const garduId = (id: unknown) => (id === 'g-1' ? { penyulang: 'Kenanga' } : null);
  const tampil = (penyulang: string) => {
    const disaring = { ...saring(penyulang), garduId };
    return renderHook(() => useTabTugas(baris, disaring)).result.current.daftar.length;
  };
  expect([tampil('Kenanga'), tampil('Anggrek')]).toEqual([1, 0]);
});
