import { screen } from '@testing-library/react-native';

import { renderPiece } from '@/testing/render';

import { jumlahTab } from '../../aturan';
import { KepalaDaftar } from './KepalaDaftar';

test('a tab counts nothing as long as its list was never read', () => {
  const opsi = [
    { kunci: 'tugas', label: 'Tugas', jumlah: jumlahTab(0, true) },
    { kunci: 'ukur', label: 'Pengukuran', jumlah: jumlahTab(2, false) },
    { kunci: 'rekap', label: 'Rekap', jumlah: jumlahTab(0, false) },
  ];
  const [pilihan, diam] = ['tugas', jest.fn()];
  const daftar = { jumlah: 0, satuan: 'tugas', memuat: false, onMuatUlang: diam, tanpaChip: true };
  const chip = { opsi: [], pilihan, onPilih: diam, labelUrut: '', onUrut: diam };
  renderPiece(<KepalaDaftar {...daftar} {...chip} tab={{ opsi, pilihan, onPilih: diam }} />);
  expect(
    screen.getAllByRole('tab').map((tab) => String(tab.props['aria-label'] ?? tab.props.accessibilityLabel)),
  ).toEqual(['Tugas, 0', 'Pengukuran, 2', 'Rekap']);
});
