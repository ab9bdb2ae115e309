import { act, fireEvent, screen } from '@testing-library/react-native';

import type { InAppCameraModal } from '@/components/camera/InAppCameraModal';
import { createForm } from '@/shared/form/form';
import { renderPiece } from '@/testing/render';

import { isianBaru, ubahKomponen } from '../form/isian';
import type { Tier } from '../rekaman';
import { KartuDaftarPeriksa } from './KartuDaftarPeriksa';

type Kamera = Parameters<typeof InAppCameraModal>[0];
let kamera: Kamera;
jest.mock('@/components/camera/InAppCameraModal', () => ({
  InAppCameraModal(props: Kamera) {
    if (props.visible) kamera = props;
    return null;
  },
}));

const tergambar = () => act(() => new Promise(setImmediate));
const FOTO = { width: 3, height: 4, latitude: -3, longitude: 114 };

test.each<[Tier, string]>([
  [1, 'Ambil foto Trafo'],
  [2, 'Tambah foto (kamera atau galeri)'],
])('an inspection of tier %i was recorded where and when its first camera photo was taken', async (tier, tombol) => {
  const awal = isianBaru(tier, '2025-04-10');
  const trafo = { ada: true, ukur: { ...awal.daftar.TRAFO.ukur, alat: ['THERMOVISION' as const] } };
  const form = createForm({ kind: 'new' }, { ...awal, ...ubahKomponen('TRAFO', () => trafo)(awal) }, 'filling');
  renderPiece(<KartuDaftarPeriksa form={form} catatanAmbang={null} saran={null} />);
  await tergambar();
  fireEvent.press(screen.getByLabelText(tombol));
  act(() => kamera.onCapture({ ...FOTO, uri: 'a', source: 'gallery' }));
  expect(form.read().titikFoto).toBeNull();
  act(() => kamera.onCapture({ ...FOTO, uri: 'b', source: 'camera', stampedAt: 0 }));
  act(() => kamera.onCapture({ ...FOTO, uri: 'c', source: 'camera', latitude: 5 }));
  await tergambar();
  const diambilAt = '1970-01-01T00:00:00.000Z';
  expect(form.read()).toMatchObject({ diambilAt, titikFoto: { latitude: -3, longitude: 114, diambilAt } });
});
