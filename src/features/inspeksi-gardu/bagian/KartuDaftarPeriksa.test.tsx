import { act, fireEvent, screen } from '@testing-library/react-native';

import type { InAppCameraModal } from '@/components/camera/InAppCameraModal';
import { createForm } from '@/shared/form/form';
import type { PickedPhoto } from '@/shared/foto/picked-photo';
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
])('an inspection of tier %i has its first camera photo’s time, and the first exact place', async (tier, tombol) => {
  const awal = isianBaru(tier, '2025-04-10');
  const trafo = { ada: true, ukur: { ...awal.daftar.TRAFO.ukur, alat: ['THERMOVISION' as const] } };
  const form = createForm({ kind: 'new' }, { ...awal, ...ubahKomponen('TRAFO', () => trafo)(awal) }, 'filling');
  renderPiece(<KartuDaftarPeriksa form={form} catatanAmbang={null} saran={null} />);
  await tergambar();
  fireEvent.press(screen.getByLabelText(tombol));
  act(() => kamera.onCapture({ ...FOTO, uri: 'a', source: 'gallery' }));
  expect(form.read().titikFoto).toBeNull();
  const memotret = (uri: string, letak: Partial<PickedPhoto>) =>
    act(() => kamera.onCapture({ ...FOTO, uri, source: 'camera', ...letak }));
  const diambilAt = '1970-01-01T00:00:00.000Z';
  memotret('b', { stampedAt: 0, latitude: -3.01, accuracy: 900 });
  expect(form.read()).toMatchObject({ diambilAt, titikFoto: { latitude: -3.01, longitude: 114, diambilAt } });
  memotret('at the office', { latitude: -3.1, accuracy: 5 });
  memotret('c', { accuracy: 6 });
  memotret('d', { latitude: -3.001, accuracy: 5 });
  await tergambar();
  expect(form.read()).toMatchObject({ diambilAt, titikFoto: { latitude: -3, longitude: 114, diambilAt } });
});
