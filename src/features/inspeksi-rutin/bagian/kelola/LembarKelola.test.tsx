import { act, fireEvent, screen } from '@testing-library/react-native';

import { renderPiece } from '@/testing/render';

import { LembarKelola } from './LembarKelola';

test('a sheet’s text follows what it begins with until somebody types, and can be emptied by hand', async () => {
  const aksi = jest.fn(() => Promise.resolve());
  const lembar = (awal: string) => (
    <LembarKelola
      visible
      onClose={() => {}}
      judul="Selesaikan sesi?"
      alasan={{ placeholder: 'Catatan', wajib: false, awal }}
      tombol="Selesai sesi"
      judulGagal="Gagal"
      aksi={aksi}
    />
  );
  const { rerender } = renderPiece(lembar(''));
  rerender(lembar('dari TL'));
  const kolom = () => screen.getByPlaceholderText('Catatan');
  expect(kolom().props.value).toBe('dari TL');
  fireEvent.changeText(kolom(), '');
  rerender(lembar('baru lagi'));
  expect(kolom().props.value).toBe('');
  await act(() => Promise.resolve(fireEvent.press(screen.getByRole('button', { name: 'Selesai sesi' }))));
  expect(aksi).toHaveBeenCalledWith('');
});
