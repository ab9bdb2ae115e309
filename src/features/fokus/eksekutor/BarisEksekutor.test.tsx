import { screen } from '@testing-library/react-native';

import { normalisasiItemTugas } from '@/features/work-order/tugas/item';
import { renderPiece } from '@/testing/render';

import { BarisEksekutor } from './BarisEksekutor';
import { susunBarisEksekutor } from './susun';

test('an emergency stands out in the queue, whatever its place there', () => {
  const tugas = (id: string, prioritas: string) =>
    normalisasiItemTugas({ sumber: 'WO', id, prioritas, jenis: 'pemeliharaan_gardu', statusTampil: 'DITUGASKAN' })!;
  const semua = susunBarisEksekutor({
    kotak: [tugas('1', 'NORMAL'), tugas('2', 'TINGGI'), tugas('3', 'DARURAT')],
    draf: [],
    temuanOpen: [],
    antre: [],
    role: 'HAR_KONSTRUKSI',
    pemantau: false,
    posisi: null,
    hariIni: '2025-03-10',
  });
  const tanda = semua.map((baris) => {
    const sisa = { satuJenis: true, hariIni: '2025-03-10', pertama: false, terakhir: false };
    const { unmount } = renderPiece(<BarisEksekutor baris={baris} {...sisa} />);
    const teks = screen.queryByText(/^(Darurat|Prioritas tinggi)$/)?.props.children as string | undefined;
    unmount();
    return [baris.tugas?.id, teks];
  });
  expect(tanda.sort()).toEqual([
    ['1', undefined],
    ['2', 'Prioritas tinggi'],
    ['3', 'Darurat'],
  ]);
});
