import { fireEvent, screen } from '@testing-library/react-native';

import { useAuth } from '@/shared/auth/store';
import { tundaPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import { setSinyal } from '@/testing/laporan';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';
import { until } from '@/testing/until';

import { butirDiketahui, jumlahTab } from '../../aturan';
import { KepalaDaftar } from './KepalaDaftar';
import { RingkasAtas } from './RingkasAtas';

test('a tab counts nothing as long as its list isn’t known whole', () => {
  const opsi = [
    { kunci: 'tugas', label: 'Tugas', jumlah: jumlahTab(0, true) },
    { kunci: 'ukur', label: 'Pengukuran', jumlah: jumlahTab(2, true) },
    { kunci: 'rekap', label: 'Rekap', jumlah: jumlahTab(10, false) },
  ];
  const [pilihan, diam] = ['tugas', jest.fn()];
  const daftar = { jumlah: 0, satuan: 'tugas', memuat: false, onMuatUlang: diam, tanpaChip: true };
  const chip = { opsi: [], pilihan, onPilih: diam, labelUrut: '', onUrut: diam };
  renderPiece(<KepalaDaftar {...daftar} {...chip} tab={{ opsi, pilihan, onPilih: diam }} />);
  expect(
    screen.getAllByRole('tab').map((tab) => String(tab.props['aria-label'] ?? tab.props.accessibilityLabel)),
  ).toEqual(['Tugas, 0', 'Pengukuran, 2', 'Rekap']);
});

test.each([
  [false, 0, 'Semua', false],
  [true, 0, 'Semua, 0', true],
  [false, 2, 'Semua', true],
])(
  'queue known: %s, %s tasks: the chip says "%s", and the top card counts them: %s',
  (terjawab, jumlah, chip, kartu) => {
    const diam = jest.fn();
    const tab = { opsi: [{ kunci: 'tugas', label: 'Tugas', jumlah: jumlahTab(jumlah, terjawab) }], pilihan: 'tugas' };
    const daftar = { jumlah, satuan: 'tugas', memuat: true, onMuatUlang: diam, labelUrut: 'Prioritas', onUrut: diam };
    const opsi = [{ kunci: 'semua', label: 'Semua', jumlah }];
    renderPiece(
      <>
        <RingkasAtas butir={butirDiketahui([{ label: 'tugas', nilai: jumlah }], terjawab)} />
        <KepalaDaftar {...daftar} opsi={opsi} pilihan="semua" onPilih={diam} tab={{ ...tab, onPilih: diam }} />
      </>,
    );
    expect(screen.getByLabelText(chip)).toBeTruthy();
    expect(screen.queryAllByText(/^\d+ tugas$/)).toHaveLength(kartu ? 1 : 0);
  },
);

test('who reads the queue again, and lacks only his password, is asked for it', async () => {
  signIn('u1', { sesiServer: false });
  useAuth.setState({ butuhPassword: true });
  setSinyal(true);
  tundaPassword(true);
  const muatUlang = jest.fn();
  const daftar = { jumlah: 0, satuan: 'tugas', memuat: false, onMuatUlang: muatUlang, tanpaChip: true };
  renderPiece(<KepalaDaftar {...daftar} opsi={[]} pilihan="" onPilih={jest.fn()} labelUrut="" onUrut={jest.fn()} />);
  fireEvent.press(screen.getByLabelText('Muat ulang antrean'));
  await until(() => !useTundaPassword.getState().ditunda);
  expect(muatUlang).toHaveBeenCalled();
});
