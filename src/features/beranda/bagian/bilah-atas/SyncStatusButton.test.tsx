import { render, screen } from '@testing-library/react-native';

import type { SyncPendingCount } from '@/shared/sync/pending-count';
import { advance, stopClock } from '@/testing/clock';

import { SyncStatusButton } from './SyncStatusButton';

type Keadaan = Partial<SyncPendingCount> & { online?: boolean };

const NOL = {
  foto: 0,
  fotoHeld: 0,
  fotoFailed: 0,
  crud: 0,
  mutation: 0,
  mutationFailed: 0,
  inFlight: 0,
  total: 0,
  milik: 'u1',
};

const tombol = ({ online = true, ...counts }: Keadaan) => (
  <SyncStatusButton counts={{ ...NOL, ...counts }} online={online} onPress={() => {}} />
);

const label = (): unknown => screen.getByRole('button').props.accessibilityLabel;

beforeEach(() => stopClock());
afterEach(() => jest.useRealTimers());

test.each<[Keadaan[], string]>([
  [[{ online: false }], 'Semua tersinkron'],
  [[{ online: false, total: 5, fotoFailed: 1, mutationFailed: 1 }], 'Ada yang gagal terkirim: 2 item'],
  [[{ online: false, total: 3, inFlight: 1 }], 'Menunggu sinyal: 3 item'],
  [[{ total: 150, inFlight: 1 }], 'Sedang mengirim: 150 item'],
  [[{ total: 1 }, {}], 'Sinkronisasi selesai'],
  [[{ total: 1, online: false }, {}], 'Semua tersinkron'],
  [[{ total: 1, fotoFailed: 1 }, {}], 'Semua tersinkron'],
])('after %j it says "%s"', ([awal, ...lanjut], harapan) => {
  render(tombol(awal!));
  lanjut.forEach((keadaan) => screen.rerender(tombol(keadaan)));
  expect(label()).toBe(harapan);
});

test('"selesai" passes by itself, and never over newer work', async () => {
  render(tombol({ total: 1 }));
  screen.rerender(tombol({}));
  await advance(1000);
  screen.rerender(tombol({ total: 2 }));
  await advance(2000);
  expect(label()).toBe('Menunggu giliran kirim: 2 item');

  screen.rerender(tombol({}));
  await advance(2499);
  expect(label()).toBe('Sinkronisasi selesai');
  await advance(1);
  expect(label()).toBe('Semua tersinkron');
});
