/*
 * Exercises the lower part of the first screen as a whole, by pressing its buttons and checking
 * paths, labels and stored drafts. Each test renders through buka and then moves time on with
 * advance, since menus navigate only after a wait. Routes and spies are shared by the tests, so
 * they are reset after each one.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { router } from 'expo-router';

import { useSesiInspeksi } from '@/features/inspeksi-rutin/data/sesi';
import { routeTable, setRoutes } from '@/platform/route-table/index.node';
import { initDatabase } from '@/shared/db/sqlite';
import { formDraft } from '@/shared/form/draft';
import { advance } from '@/testing/clock';
import { testHasil, testSesi } from '@/testing/inspeksi-rutin';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { BilahBawahBeranda } from './BilahBawahBeranda';

/**
 * The only screens that exist here besides the first, each an empty component. A test that opens
 * another has to add it.
 */
const LAYAR = ['eksekusi-row/create', 'inspeksi-tier-2', 'gardu/index', 'gardu/[id]'];

/**
 * The user and the routes are set before the render, so that the first render already finds them.
 */
function buka(role: string) {
  signIn('u1');
  setRoutes(['index', ...LAYAR]);
  const routes = Object.fromEntries(LAYAR.map((nama) => [nama, () => null]));
  return renderScreen(<BilahBawahBeranda fabBase={100} userId="u1" role={role} />, { routes });
}

/**
 * Throws unless exactly one button has the name, so looking it up is a check in itself.
 */
const tombol = (name: string) => screen.getByRole('button', { name });

/**
 * Lets the work that follows a press finish. A test that needs two presses in a row has to fire
 * them itself.
 */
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
  // Looked up once and pressed twice with no time between, so the second press comes before the
  // menu can have closed.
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

test('a screen whose script is slow opens all the same once the menu has slid out', async () => {
  // This promise never settles, so only the time limit in LembarMenu can open the screen.
  jest.spyOn(routeTable, 'preload').mockReturnValue(new Promise(() => {}));
  const app = buka('TL_ULP');
  await tekan('Aset');
  await tekan('Aset Gardu');
  expect(app.getPathname()).toBe('/');
  // The same 250 ms as TUNGGU_SKRIP_MS; a longer limit there needs a longer wait here.
  await advance(250);
  expect(app.getPathname()).toBe('/gardu');
});

test('running patrols are named above the bar and in the menu, once they are known to be this user’s', async () => {
  const aktifTier = { 1: testSesi('a', { hasil: [testHasil('h')] }), 2: testSesi('b', { tier: 2 }) };
  // The patrols are in the store, but siap is still false, so they must not show yet.
  useSesiInspeksi.setState({ siap: false, userId: 'u1', aktifTier });
  buka('INSPEKTOR');
  expect(screen.queryByText(/^Tier 1/)).toBeNull();
  act(() => useSesiInspeksi.setState({ siap: true }));
  expect(screen.getByText('Tier 1 · 1 hasil')).toBeTruthy();

  await tekan('Buat laporan baru');
  expect(tombol('Inspeksi Tier 1, Sesi berjalan, 1 hasil')).toBeTruthy();
  // The pills give way while this menu is open.
  expect(screen.queryByText('Tier 1 · 1 hasil')).toBeNull();
  // The store outlives the test, so its readiness and user are put back.
  act(() => useSesiInspeksi.setState({ siap: false, userId: null }));
});

test('the reminder leads to the drafts, where one is deleted after a question and another is opened', async () => {
  // Drafts aren't mocked in this test, so it needs the database.
  await initDatabase();
  await formDraft.save('eksekusi-row', 'u1', { title: 'Segmen A', data: {} });
  const id = await formDraft.save('eksekusi-row', 'u1', { title: 'Segmen B', data: {} });
  const app = buka('HAR_ROW');
  const tunggu = (name: string) => screen.findByRole('button', { name });

  fireEvent.press(await tunggu('2 draf belum dikirim, lihat'));
  fireEvent.press(await tunggu('Hapus draft Segmen A'));
  // Still two, because the press has only raised the question; the next one confirms it.
  expect(await formDraft.count('eksekusi-row', 'u1')).toBe(2);
  await tekan('Hapus');
  await screen.findByText('1 draft belum dikirim');

  await tekan('Buka draft Segmen B');
  await advance(120);
  expect(app.getPathnameWithParams()).toBe(`/eksekusi-row/create?draftId=${id}`);
});
