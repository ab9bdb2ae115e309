/*
 * Drives the switches of SeksiData through a fake photo library, a fake notice centre and a
 * settable app state. The tests press a switch and then compare its state with the dialogs waiting
 * in the store. Those dialogs are never closed here, so a list of titles also records their order.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { env } from '@/config/env';
import { setAppState } from '@/platform/app-state/index.node';
import { notifications } from '@/platform/notifications';
import { noticeCenter } from '@/platform/notifications/index.node';
import { photoLibrary, resetPhotoLibrary, testLibrary, type TestPermission } from '@/platform/photo-library/index.node';
import { useAuth } from '@/shared/auth/store';
import { setSimpanKeGaleri } from '@/shared/foto/album/preferensi';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { renderPiece } from '@/testing/render';

import { SeksiData } from './SeksiData';

const saklar = (name: string) => screen.getByRole('switch', { name });
/**
 * The promise makes act asynchronous, so the promise callbacks set off by the tap can run before
 * the test goes on.
 */
const tekan = (name: string) => act(() => Promise.resolve(fireEvent.press(saklar(name))));
/**
 * Turns each waiting dialog into its title followed by its button labels, the shape used in the
 * table below.
 */
const dialog = () => useDialogs.getState().waiting.map(({ title, buttons }) => [title, ...buttons.map((b) => b.label)]);
const izinkan = (izin: TestPermission) => (testLibrary.permissions = { full: izin, write: izin });

/**
 * Plays the part of the parent that owns the notice permission. Without this state, the switch
 * could never change after a tap.
 */
function Seksi() {
  const [izinNotif, onIzinNotif] = useState(false);
  return <SeksiData izinNotif={izinNotif} onIzinNotif={onIzinNotif} />;
}

const GALERI = 'Simpan foto ke galeri';

// The preference is set back before rendering, so each test starts with the gallery switch off.
// The empty act lets effects that finish later settle before the first tap.
beforeEach(async () => {
  resetPhotoLibrary();
  useDialogs.setState({ waiting: [] });
  await setSimpanKeGaleri(false);
  renderPiece(<Seksi />);
  await act(async () => {});
});

// Limited access still turns the switch on, but explains that the album is lost. A refusal leaves
// it off, and only the blocked case offers the phone's settings, where asking again is no use.
test.each([
  ['ask', true, []],
  ['limited', true, [['Disimpan tanpa album', 'OK', 'Buka Pengaturan']]],
  ['refuse', false, [['Izin galeri belum diberikan', 'OK']]],
  ['blocked', false, [['Izin galeri belum diberikan', 'Batal', 'Buka Pengaturan']]],
] as const)('saving to the album with the permission "%s"', async (izin, checked, dialogs) => {
  izinkan(izin);
  await tekan(GALERI);
  expect(screen.getByRole('switch', { name: GALERI, checked })).toBeTruthy();
  expect(dialog()).toEqual(dialogs);
});

test("a browser isn't told to update for an album that it can never have", async () => {
  testLibrary.available = false;
  await tekan(GALERI);
  // The library is still unavailable at this point, so the second title shows that the browser
  // check wins over the one for an outdated app.
  const diBrowser = jest.replaceProperty(photoLibrary, 'isSupported', false);
  await tekan(GALERI);
  diBrowser.restore();
  expect(dialog().map(([judul]) => judul)).toEqual(['Belum didukung', 'Tidak tersedia di browser']);
});

test('a permission that was taken back shows on the return to the app, and a tap asks again', async () => {
  await tekan(GALERI);
  izinkan('ask');
  // The permission changed behind the component's back, and only the return to the active state
  // makes it read again.
  act(() => setAppState('active'));
  fireEvent.press(await screen.findByText(/^Izin galeri dicabut/));
  await screen.findByText(/ikut tersimpan di album Dorirur$/);
});

test('the switch for notices follows the permission, and only explains how to give it back', async () => {
  const NOTIF = 'Notifikasi sinkron selesai';
  noticeCenter.answer = false;
  await tekan(NOTIF);
  expect(saklar(NOTIF)).not.toBeChecked();
  noticeCenter.answer = true;
  await tekan(NOTIF);
  // This third tap tries to turn the switch off. It stays on, and the dialog explains what to do
  // instead.
  await tekan(NOTIF);
  expect(saklar(NOTIF)).toBeChecked();
  expect(dialog().map(([judul]) => judul)).toEqual(['Izin ditolak', 'Matikan notifikasi']);
});

test('a permission that was missing at the sign-in also brings the server’s notices to this phone', async () => {
  const daftar = jest.spyOn(notifications, 'getPushToken').mockResolvedValue('');
  const proyek = jest.replaceProperty(env, 'pushProjectId', 'proyek');
  useAuth.setState({ sesiServer: true });
  noticeCenter.allowed = false;
  await tekan('Notifikasi sinkron selesai');
  // Gives work that the tap started without waiting for it the time to reach getPushToken.
  await act(async () => {});
  expect(daftar).toHaveBeenCalledTimes(1);
  proyek.restore();
});
