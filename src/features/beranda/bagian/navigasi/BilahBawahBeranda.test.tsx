import { fireEvent, screen } from '@testing-library/react-native';
import { router } from 'expo-router';

import { setRoutes } from '@/platform/route-table/index.node';
import { initDatabase } from '@/shared/db/sqlite';
import { formDraft } from '@/shared/form/draft';
import { advance } from '@/testing/clock';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { BilahBawahBeranda } from './BilahBawahBeranda';

const LAYAR = ['eksekusi-row/create', 'inspeksi-tier-2', 'gardu/index', 'gardu/[id]'];

function buka(role: string) {
  signIn('u1');
  setRoutes(['index', ...LAYAR]);
  const routes = Object.fromEntries(LAYAR.map((nama) => [nama, () => null]));
  return renderScreen(<BilahBawahBeranda fabBase={100} userId="u1" role={role} />, { routes });
}

const tombol = (name: string) => screen.getByRole('button', { name });

async function tekan(name: string) {
  fireEvent.press(tombol(name));
  await advance();
}

afterEach(() => {
  setRoutes();
  jest.restoreAllMocks();
});

test('a kind of report shows its drafts and opens one form at once, also after a double tap', async () => {
  jest.spyOn(formDraft, 'count').mockImplementation((modul) => Promise.resolve(modul === 'eksekusi-row' ? 2 : 0));
  const push = jest.spyOn(router, 'push');
  const app = buka('HAR_ROW');
  await tekan('Buat laporan baru');
  const ubin = tombol('Eksekusi ROW, 2 draft');
  fireEvent.press(ubin);
  fireEvent.press(ubin);
  await advance();
  expect(app.getPathname()).toBe('/eksekusi-row/create');
  expect(push).toHaveBeenCalledTimes(1);
});

test('an entry that the menu opens itself waits until the sheet has closed', async () => {
  const app = buka('INSPEKTOR');
  await tekan('Modul');
  await tekan('Inspeksi Tier 2');
  expect(app.getPathname()).toBe('/');
  await advance(500);
  await advance(500);
  expect(app.getPathname()).toBe('/inspeksi-tier-2');
});

test('the reminder leads to the drafts, where one is deleted after a question and another is opened', async () => {
  await initDatabase();
  await formDraft.save('eksekusi-row', 'u1', { title: 'Segmen A', data: {} });
  const id = await formDraft.save('eksekusi-row', 'u1', { title: 'Segmen B', data: {} });
  const app = buka('HAR_ROW');
  const tunggu = (name: string) => screen.findByRole('button', { name });

  fireEvent.press(await tunggu('2 draf belum dikirim, lihat'));
  fireEvent.press(await tunggu('Hapus draft Segmen A'));
  expect(await formDraft.count('eksekusi-row', 'u1')).toBe(2);
  await tekan('Hapus');
  await screen.findByText('1 draft belum dikirim');

  await tekan('Buka draft Segmen B');
  await advance(120);
  expect(app.getPathnameWithParams()).toBe(`/eksekusi-row/create?draftId=${id}`);
});
