import { act, fireEvent, screen } from '@testing-library/react-native';
import { useState, type ComponentProps } from 'react';

import type { InAppCameraModal } from '@/components/camera/InAppCameraModal';
import type { PickedPhoto } from '@/shared/foto/picked-photo';
import { renderPiece } from '@/testing/render';

import { CachedImage } from './CachedImage';
import { PhotoUploader } from './PhotoUploader';

let mockKamera: ComponentProps<typeof InAppCameraModal>;
jest.mock('@/components/camera/InAppCameraModal', () => ({
  InAppCameraModal(props: typeof mockKamera) {
    mockKamera = props;
    return null;
  },
}));

const LAMA = 'https://lain.test/lama.jpg';
const BARU: PickedPhoto = {
  uri: 'file:///baru.jpg',
  width: 3,
  height: 4,
  source: 'camera',
  latitude: -3.3167,
  longitude: 114.590126,
};

function Slot(props: Partial<ComponentProps<typeof PhotoUploader>>) {
  const [value, onChange] = useState<PickedPhoto | null>(null);
  return <PhotoUploader label="Foto Sesudah" value={value} onChange={onChange} {...props} />;
}

const tekan = (name: string) => act(() => Promise.resolve(fireEvent.press(screen.getByRole('button', { name }))));
const tampil = () => screen.UNSAFE_getByType(CachedImage).props.uri as string;

test("a new photo replaces the server's and tells its position; removing it brings the server's back", async () => {
  renderPiece(<Slot existingUrl={LAMA} />);
  await tekan('Ganti Foto Sesudah');
  expect(mockKamera.visible).toBe(true);
  act(() => {
    mockKamera.onClose();
    mockKamera.onCapture(BARU);
  });
  expect(tampil()).toBe(BARU.uri);
  expect(screen.getByText('✓ GPS: -3.31670, 114.59013')).toBeTruthy();

  await tekan('Hapus Foto Sesudah');
  expect([tampil(), screen.queryByText(/GPS/)]).toEqual([LAMA, null]);
});

test('a disabled slot opens no camera, but still its preview', async () => {
  renderPiece(<Slot disabled required />);
  await tekan('Tap untuk ambil foto (wajib): Foto Sesudah');
  expect(mockKamera.visible).toBe(false);

  screen.rerender(<Slot disabled existingUrl={LAMA} />);
  expect(screen.queryByRole('button', { name: /Ganti|Hapus/ })).toBeNull();
  await tekan('Lihat Foto Sesudah');
  expect(screen.getByRole('heading', { name: 'Foto Sesudah' })).toBeTruthy();
});
