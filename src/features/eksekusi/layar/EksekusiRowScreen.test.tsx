/*
 * Runs the dashboard and the recap list of both variants against a filled query cache, a simulated
 * phone and a simulated clock. A typical test signs in, puts a period's answer in the cache,
 * renders the screen and then reads the four head figures after presses or a change of signal. The
 * query client, the network state and the clock are shared beyond a single render, so the order of
 * the steps matters: answers go in before the screen asks for them, and changed globals are put
 * back.
 */
import { onlineManager } from '@tanstack/react-query';
import { act, fireEvent, screen } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { apiClient } from '@/shared/api/client';
import { HttpError } from '@/shared/api/http';
import type { SessionUser } from '@/shared/auth/schemas';
import { periodRange, type PeriodKey } from '@/shared/dashboard/periode';
import { formDraft } from '@/shared/form/draft';
import { readCachedList } from '@/shared/offline/list-cache';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { hariIniLokal } from '@/shared/util/hari';
import { advance, advanceUntil } from '@/testing/clock';
import { layOutHeader } from '@/testing/layout';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { VARIAN_P0, VARIAN_ROW, type VarianEksekusi } from '../varian';
import { EksekusiRowScreen } from './EksekusiRowScreen';

/**
 * The date is today's, so the rows fall within the current month on whatever day the tests run.
 */
const UMUM = { tanggal: hariIniLokal(), up3: 'Lawaro', ulp: 'Lawaro Kota', subUlp: 'Utara', penyulang: 'Mawar' };
/**
 * The amounts make a wrong count easy to trace: a, b and c add up to 4 + 2 + 10 = 16 trees, while
 * letting in d would give 116 and e 1016. The lower-case "pangkas" of b must count with the
 * upper-case one of a, which makes 6. Each row is spread last, so its own unit or feeder wins over
 * UMUM.
 */
const LAPORAN = [
  { id: 'a', status: 'CLOSED', eksekusi: 'PANGKAS', jumlah: 4, createdByName: 'JOKO SUSILO' },
  { id: 'b', status: 'PENDING', eksekusi: 'pangkas', jumlah: 2, penyulang: 'Melati', subUlp: 'Selatan' },
  { id: 'c', status: 'PENDING', eksekusi: 'TEBANG', jumlah: 10 },
  { id: 'd', status: 'deleted', jumlah: 100 },
  { id: 'e', status: 'CLOSED', jumlah: 1000, ulp: 'Mandiga', subUlp: 'Hulu' },
].map((row) => ({ ...UMUM, idLaporan: row.id, segmen: `Segmen ${row.id}`, ...row }));

/** Puts the server's answer for a period into the cache, where it counts as fresh. */
function jawab({ rute }: VarianEksekusi, periode: PeriodKey, laporan: object[]): void {
  // The key has to equal the one the screen asks with, limit and dates included; under another key
  // the answer would go unnoticed and the screen would send a request.
  testQueryClient.setQueryData([rute, 'list', { limit: 10_000, ...periodRange(periode) }], {
    laporan,
    dibaca: Date.now(),
  });
}

/**
 * The user and the month's answer are in place before the first render. The two stub routes give
 * presses somewhere to land, so that a test can read the path.
 */
async function buka(varian: VarianEksekusi, user: Partial<SessionUser>, laporan: object[] = LAPORAN) {
  signIn(user);
  jawab(varian, 'BULAN_INI', laporan);
  const routes = { [`${varian.rute}/create`]: () => null, [`${varian.rute}/[id]`]: () => null };
  const layar = renderScreen(<EksekusiRowScreen varian={varian} />, { routes });
  layOutHeader();
  await advance();
  return layar;
}

const tombol = (name: string | RegExp) => screen.getByRole('button', { name });
const tekan = (name: string | RegExp) => fireEvent.press(tombol(name));
const angka = () => screen.getAllByLabelText(/^(Laporan|Pohon|Pangkas|Tebang): /);
/**
 * Cuts the value from labels such as "Pohon: 16", giving reports, trees, pangkas and tebang in
 * that order. It throws when no figure is on the screen, so a test for their absence has to query
 * the label itself.
 */
const kepala = () => angka().map(({ props }) => String(props.accessibilityLabel).split(': ')[1]);

async function keTab(name: string): Promise<void> {
  fireEvent.press(screen.getByRole('tab', { name }));
  await advance();
}

beforeEach(emptyPhone);
// Puts back the real time after a test that moved the clock; otherwise later tests would work out
// their periods from that date.
afterEach(() => jest.setSystemTime(jest.getRealSystemTime()));

// ROW ignores the crew's sub-ULP and counts a, b and c. P0 drops b, which belongs to Selatan,
// leaving 4 + 10 = 14 trees from a and c. The last column is how many create buttons this role
// gets.
test.each([
  ['ROW', VARIAN_ROW, ['3', '16', '6', '10'], 0],
  ['P0', VARIAN_P0, ['2', '14', '4', '10'], 1],
])('a crew of one sub-ULP counts its %s reports, without the deleted', async (_, varian, jumlah, tombolBuat) => {
  await buka(varian, { role: 'YANTEK', subUlp: 'Sub ULP Utara' });
  expect(kepala()).toEqual(jumlah);
  expect(screen.queryAllByRole('button', { name: 'Buat baru' })).toHaveLength(tombolBuat);
});

test('taps on figures, cards and rows narrow each other, and each keeps its own spread', async () => {
  await buka(VARIAN_ROW, { role: 'TL_ULP' });
  tekan('Pangkas: 6');
  tekan(/^Menunggu diperiksa: 1/);
  // Pangkas leaves a and b, and the waiting status then leaves b alone with its 2 trees.
  expect(kepala()).toEqual(['1', '2', '2', '0']);
  // The status spread leaves out its own filter but keeps Pangkas, so a still counts under Selesai
  // while b is the one selected. A status with 0 reports can't be pressed.
  expect(tombol('Saring Selesai: 1')).toBeEnabled();
  expect(tombol('Saring Ditolak: 0')).toBeDisabled();

  tekan('Lepas saringan Status: Menunggu diperiksa');
  tekan('Mawar');
  expect(kepala()).toEqual(['1', '4', '4', '0']);
  // Mawar is selected, yet the feeder list still shows the figures of b under Melati, as a group
  // isn't narrowed by its own choice.
  expect(tombol('Melati')).toHaveTextContent(['Melati', 2, 1, 2, 0, '0%'].join(''));
  // Pangkas and Mawar leave only a, which is CLOSED, hence 100%. Pressing it adds one more filter,
  // so the release of all has several to undo.
  tekan('Disetujui: 100%');
  tekan('Lepas semua');
  expect(kepala()).toEqual(['3', '16', '6', '10']);
});

test('at UP3 level, P0 opens a ULP to its sub-ULPs, which filter too', async () => {
  await buka(VARIAN_P0, { role: 'TL_UP3' });
  tekan('Buka rincian LAWARO KOTA');
  tekan(/^Selatan/);
  expect(tombol('Lepas saringan Sub ULP: LAWARO KOTA › Selatan')).toBeVisible();
  // Only b is of Selatan, so its single report with 2 pangkas trees remains.
  expect(kepala()).toEqual(['1', '2', '2', '0']);
});

test('both tabs count an older "REJECTED" as rejected', async () => {
  // One row for each spelling, so a count of 2 proves that both land in the same group.
  const laporan = ['REJECT', 'REJECTED'].map((status) => ({ ...UMUM, id: status, status }));
  await buka(VARIAN_ROW, { role: 'TL_ULP' }, laporan);
  expect(tombol('Saring Ditolak: 2')).toBeVisible();
  await keTab('Rekap Data');
  expect(screen.getAllByRole('button', { name: /^Ditolak/ })[0]).toHaveTextContent('Ditolak2');
});

test('a draft counts as the user’s own and goes back into the form', async () => {
  // The unit is deliberately another one and the amount is text, to show that a draft is listed
  // whatever its ULP and that its trees stay out of the totals.
  const data = { ...UMUM, ulp: 'Lain', segmen: 'Segmen draf', jumlah: '7' };
  await formDraft.save('eksekusi-row', 'u1', { title: 'Draf', data });
  const [draf] = await formDraft.list('eksekusi-row', 'u1');
  const layar = await buka(VARIAN_ROW, { role: 'HAR_ROW' });
  expect(await screen.findByRole('button', { name: /^Draft belum dikirim: 1/ })).toBeEnabled();
  // The draft raises the reports from 3 to 4, but its 7 trees aren't added to the 16.
  expect(kepala()).toEqual(['4', '16', '6', '10']);

  await keTab('Rekap Data');
  expect(tombol('Segmen draf')).toHaveTextContent(/Draft · belum diajukan$/);
  tekan('Segmen draf');
  expect(layar.getPathnameWithParams()).toBe(`/eksekusi-row/create?draftId=${draf?.id}`);
});

test('the recap is filtered from the header, forgets that with its tab, and opens a report', async () => {
  const layar = await buka(VARIAN_ROW, { role: 'TL_ULP' });
  expect(screen.queryByRole('button', { name: 'Filter' })).toBeNull();
  await keTab('Rekap Data');
  tekan('Filter');
  await advance();
  tekan(/^PENYULANG/);
  await advance();
  fireEvent.press(screen.getByRole('checkbox', { name: /^MELATI/ }));
  tekan('Terapkan Filter');
  await advance(1000);
  expect(tombol('Filter, 1 aktif')).toBeVisible();
  // The whole list is compared, not just the presence of b, so a row that slipped through the
  // filter would fail the test.
  expect(screen.getAllByText(/^Segmen /)).toEqual([screen.getByText('Segmen b')]);

  // Leaving the tab and coming back is what drops the filter; the button then has its plain name
  // again.
  await keTab('Dashboard');
  await keTab('Rekap Data');
  expect(tombol('Filter')).toBeVisible();
  // The fixture holds the reporter's name and the kind of work in capitals, so this also covers
  // how the row recases them.
  expect(tombol('Segmen a')).toHaveTextContent(/Selesai.*Pangkas × 4.*Joko Susilo$/);
  tekan('Segmen a');
  expect(layar.getPathname()).toBe('/eksekusi-row/a');
});

test('yesterday’s reports aren’t headed "Hari ini" when the app was left open overnight without a signal', async () => {
  await buka(VARIAN_ROW, { role: 'TL_ULP' });
  async function kembaliPada(waktu: Date): Promise<void> {
    jest.setSystemTime(waktu);
    // Going through the background and back is how the screen learns of the new time; moving the
    // clock alone sends it no event.
    act(() => ['background', 'active'].forEach((keadaan) => setAppState(keadaan as 'active')));
    await advance();
  }
  // Without a signal the screen has to go on with the cached answer, so the headings can change
  // only through the date.
  act(() => setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' }));
  // Months count from 0, so these are 5 May at 23:50 and 6 May at 06:00. Midnight lies between
  // them while the month stays the same.
  const [malam, pagi] = [new Date(2026, 4, 5, 23, 50), new Date(2026, 4, 6, 6)];
  const { from, to } = periodRange('BULAN_INI', null, malam);
  const laporan = [{ ...UMUM, id: 'a', tanggal: '2026-05-05' }];
  // Stored before the clock is moved, so that the answer is already there under the dates the
  // screen asks for at that hour.
  testQueryClient.setQueryData([VARIAN_ROW.rute, 'list', { limit: 10_000, from, to }], { laporan });
  await kembaliPada(malam);
  await keTab('Rekap Data');
  // A sticky header is drawn twice.
  const adaSub = () => ['Hari ini', 'Kemarin'].map((sub) => screen.queryAllByText(sub).length > 0);
  expect(adaSub()).toEqual([true, false]);
  await kembaliPada(pagi);
  // The report is still dated 5 May; only its heading moves from today to yesterday.
  expect(adaSub()).toEqual([false, true]);
});

test('an empty period says so, and offline doesn’t borrow the copies of another', async () => {
  await buka(VARIAN_P0, { role: 'TL_ULP' });
  // The answer for yesterday is put in beforehand, so choosing that period finds an empty list and
  // not a pending request.
  jawab(VARIAN_P0, 'KEMARIN', []);
  tekan(/^Periode: Bulan Ini/);
  await advance();
  tekan(/^Kemarin, /);
  await advance(1000);
  expect(screen.queryByText('Atau pilih tanggal')).toBeNull();
  // With no reports there is nothing to take a share of, so a dash stands where 0% would mislead.
  expect(tombol('Disetujui: —')).toBeVisible();

  await keTab('Rekap Data');
  expect(screen.getByText('Tap tombol + di beranda untuk buat laporan Eksekusi P0 pertama.')).toBeVisible();
  act(() => setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' }));
  await advance();
  expect(screen.getByText('Anda sedang offline — data akan muncul setelah koneksi kembali')).toBeVisible();
});

test('offline, the copies of a period’s first and last day are in it', async () => {
  const { from, to } = periodRange('BULAN_INI');
  const hari = { pertama: from!, terakhir: to!, sebelum: '2020-01-31' };
  // Copies are filed under the module's name with an underscore, unlike drafts and routes, which
  // use the hyphenated one.
  for (const [id, tanggal] of Object.entries(hari)) await cacheDetail('eksekusi_row', id, { ...UMUM, id, tanggal });
  setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' });
  await buka(VARIAN_ROW, { role: 'TL_ULP' }, []);
  // The server's answer is empty, so both reports come from the phone's copies. The days at either
  // end count as inside the period, and the one from 2020 stays out.
  await advanceUntil(() => kepala()[0] === '2');
});

test('copies don’t pass for a whole period whose answer hasn’t come when the signal goes', async () => {
  // A promise that never settles keeps the longer period's request open. The month itself needs no
  // request, as its answer is already in the cache.
  jest.spyOn(apiClient, 'get').mockReturnValue(new Promise(() => {}));
  await buka(VARIAN_ROW, { role: 'TL_ULP' });
  // Waits until the month's reports have been written to the phone; going offline sooner would
  // leave no copies to show. Of the five rows, three are kept for this user.
  await advanceUntil(async () => (await readCachedList('eksekusi_row', 'u1')).length === 3);
  tekan(/^Periode: Bulan Ini/);
  await advance();
  tekan(/^3 Bulan Terakhir,/);
  await advance(1000);
  act(() => setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' }));
  const kabar = 'Tidak bisa muat data. Yang tampak hanya yang tersimpan di HP ini.';
  await advanceUntil(() => screen.queryByText(kabar) !== null);
  // The 3 copies are shown and counted, but together with the notice that they are only what this
  // phone holds.
  expect(kepala()[0]).toBe('3');
});

test('reports that couldn’t be read aren’t counted as 0, also while the next try waits for a signal', async () => {
  // As in the app, the second try waits for a network.
  testQueryClient.setQueryDefaults([VARIAN_P0.rute], { networkMode: 'offlineFirst', retry: 1, retryDelay: 0 });
  // Made without a status, as when a request got no answer at all.
  const tanpaSinyal = new HttpError('gagal', { method: 'GET', path: '/', headers: new Headers() });
  jest.spyOn(apiClient, 'get').mockRejectedValue(tanpaSinyal);
  // Under offlineFirst the first try runs even now and fails, while the retry is paused until the
  // manager is online again. The query therefore hangs between two tries, neither loaded nor
  // finally failed.
  onlineManager.setOnline(false);
  await buka(VARIAN_P0, { role: 'TL_ULP' });
  tekan(/^Periode: Bulan Ini/);
  await advance();
  tekan(/^Kemarin, /);
  await advance(1000);
  // No figure at all may appear here, since a 0 would read as a period without reports.
  expect(screen.queryByLabelText(/^Laporan: /)).toBeNull();
  expect(screen.getByText('Tidak bisa muat data. Cek koneksi.')).toBeVisible();
  expect(tombol('Coba lagi')).toBeEnabled();
  // This is the phone's own network state, set apart from the query library's online manager, and
  // it changes the message from a failed load to being offline.
  act(() => setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' }));
  await screen.findByText('Anda sedang offline — data akan muncul setelah koneksi kembali');
  // The manager is global to the library, so it is put back online for whatever runs next.
  onlineManager.setOnline(true);
});
