import { setAppState } from '@/platform/app-state/index.node';
import { resetDbConnection } from '@/shared/db/sqlite';
import { DAY_MS, HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';
import { antreFoto, semuaBaris } from '@/testing/foto-rows';
import { fotoBernama, kirimSemua, rekanMenambah, setSinyal, simpanRow } from '@/testing/laporan';
import type * as Laporan from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import type * as SessionApp from '@/testing/session-app';
import { withStandIn } from '@/testing/stand-in';

import { removeQueueRow } from '../queue/buang';
import { markFailure, scheduleSoftRetry } from '../queue/kirim';
import { purgeSuccessful } from '../queue/rawat';
import { resumeAllForNetworkRecovery, retryFailed } from '../queue/ulang';

const standIn = withStandIn();
const { foto, namaDari } = fotoBernama();
let id: string;
let kini = 0;

beforeEach(async () => {
  jest.spyOn(performance, 'now').mockImplementation(() => kini);
  await emptyPhone();
  standIn.signIn('joko');
  const [saya] = await foto('saya');
  id = await simpanRow([{ uri: saya!.uri, label: '', group: 'sebelum', index: 0 }]);
  await kirimSemua();
});
afterEach(() => jest.restoreAllMocks());

const diServer = () => namaDari(standIn.server.state.laporan['eksekusi-row'].get(id)!.fotoSebelumUrls);

/** A colleague's phone has asked for the list before this one's photo came, and so takes its place. */
const rekanMenimpa = async (nama: string, index = 0) =>
  rekanMenambah(await foto(nama), { resourceType: 'laporan_eksekusi_row', resourceId: id, group: 'sebelum', index });

/** Puts the phone's clock forward. */
const nanti = (ms: number) => {
  const saatItu = Date.now() + ms;
  jest.spyOn(Date, 'now').mockImplementation(() => saatItu);
};

async function setelah(menit: number): Promise<void> {
  kini += menit * MINUTE_MS;
  await kirimSemua();
}

test.each([
  ['no answer', 'drop-before'],
  ['an empty answer', { status: 200, body: null }],
] as const)('a photo whose place another phone has taken goes again behind it, once, also after %s', async (_, how) => {
  await rekanMenimpa('rekan');
  await setelah(1);
  expect(diServer()).toEqual(['rekan']);
  standIn.server.fail({ path: `/api/laporan-eksekusi-row/${id}`, method: 'GET', how });
  await setelah(1);
  expect(diServer()).toEqual(['rekan']);
  await setelah(2);
  expect(diServer()).toEqual(['rekan', 'saya']);

  await rekanMenimpa('lagi', 1);
  await setelah(3);
  await setelah(3);
  expect(diServer()).toEqual(['rekan', 'lagi']);
});

test('a photo that somebody replaces minutes after it came stays replaced', async () => {
  await setelah(3);
  await rekanMenimpa('rekan');
  await setelah(3);
  expect(diServer()).toEqual(['rekan']);
});

test('a photo goes again whose place was taken while the clock, which had been a day behind, was put right', async () => {
  nanti(DAY_MS);
  await rekanMenimpa('rekan');
  await setelah(3);
  await setelah(3);
  expect(diServer()).toEqual(['rekan', 'saya']);
});

/** The phone starts the closed app for one run in the background, and ends it again. */
async function jalanDiLatar(): Promise<void> {
  await resetDbConnection();
  await jest.isolateModulesAsync(async () => {
    const app = await jest.requireActual<typeof SessionApp>('@/testing/session-app').startApp(standIn.server.url);
    jest.spyOn(performance, 'now').mockReturnValue(0);
    await jest.requireActual<typeof Laporan>('@/testing/laporan').kirimSemua();
    await app.end();
  });
}

/** Its author is told, and decides. Nobody else's photo goes for it. */
async function diberiTahu(): Promise<void> {
  expect([diServer(), await semuaBaris()]).toEqual([
    ['rekan'],
    [
      expect.objectContaining({
        status: 'failed',
        last_error: expect.stringMatching(/^Diganti atau dihapus orang lain/),
      }),
    ],
  ]);
  await retryFailed((await semuaBaris())[0]!.id);
  await kirimSemua();
  expect(diServer()).toEqual(['rekan', 'saya']);
}

describe('a photo whose place was taken long ago, perhaps on purpose, is no longer called sent', () => {
  beforeEach(() => rekanMenimpa('rekan'));

  test('after the phone has slept for hours', async () => {
    setAppState('background');
    nanti(6 * HOUR_MS);
    setAppState('active');
    await setelah(3);
    await diberiTahu();
  });

  test('after the signal was gone for over an hour', async () => {
    setSinyal(false);
    await setelah(70);
    setSinyal(true);
    await kirimSemua();
    await diberiTahu();
  });

  test('after somebody else has worked on the phone', async () => {
    standIn.signIn('eko');
    await setelah(70);
    standIn.signIn('joko');
    await kirimSemua();
    await diberiTahu();
  });

  test('after the app was closed for a week', async () => {
    nanti(7 * DAY_MS);
    await purgeSuccessful();
    await jalanDiLatar();
    await diberiTahu();
  });
});

test('a photo that this phone has replaced since does not go again', async () => {
  await antreFoto('pengganti', { laporanType: 'laporan_eksekusi_row', laporanId: id, group: 'sebelum' });
  await kirimSemua();
  await rekanMenimpa('rekan');
  await setelah(3);
  await setelah(3);
  expect(diServer()).toEqual(['rekan']);
});

test('a photo goes again whose place the next one of this phone has got', async () => {
  const berdua = await foto('pertama', 'kedua');
  id = await simpanRow(berdua.map(({ uri }, index) => ({ uri, label: '', group: 'sebelum', index })));
  await kirimSemua();
  const laporan = standIn.server.state.laporan['eksekusi-row'].get(id)!;
  laporan.fotoSebelumUrls = (laporan.fotoSebelumUrls as string[]).slice(1);
  await setelah(3);
  await setelah(3);
  expect(diServer()).toEqual(['kedua', 'pertama']);
});

test('a photo whose place was taken goes again although the app was closed right after its delivery', async () => {
  await rekanMenimpa('rekan');
  await jalanDiLatar();
  expect(diServer()).toEqual(['rekan']);
  nanti(15 * MINUTE_MS);
  await jalanDiLatar();
  expect(diServer()).toEqual(['rekan', 'saya']);
});

test('photos whose list only had a gap until another one came stay on the phone no longer than others', async () => {
  const tempat = { laporanType: 'laporan_eksekusi_row', laporanId: id, group: 'sebelum', knownUrls: [] };
  await markFailure(await antreFoto('terlambat', { ...tempat, index: 1 }), 'Sinyal lemah');
  await antreFoto('lain', { ...tempat, index: 2 });
  await kirimSemua();
  await setelah(3);
  await resumeAllForNetworkRecovery();
  await kirimSemua();
  await setelah(3);
  await purgeSuccessful(Date.now() + 4 * DAY_MS);
  expect(await semuaBaris()).toEqual([]);
});

test('a photo that went again behind a gap isn’t replaced by one that is added weeks later', async () => {
  const tempat = { laporanType: 'laporan_eksekusi_row', laporanId: id, group: 'sebelum', knownUrls: [] };
  const batal = await antreFoto('batal', { ...tempat, index: 2 });
  await scheduleSoftRetry(batal, 4 * MINUTE_MS);
  await rekanMenimpa('rekan');
  await setelah(1);
  const { fotoSebelumUrls: knownUrls } = standIn.server.state.laporan['eksekusi-row'].get(id)!;
  await antreFoto('lain', { ...tempat, index: 1, knownUrls });
  await kirimSemua();
  // While it waits for its second try, the phone looks at the other one.
  standIn.server.fail({ path: '/api/photos/upload', how: 'drop-before' });
  await setelah(1);
  await setelah(1);
  await resumeAllForNetworkRecovery();
  await removeQueueRow(batal);
  await kirimSemua();
  await purgeSuccessful(Date.now() + 30 * DAY_MS);
  await antreFoto('baru', { ...tempat, index: diServer().length });
  await kirimSemua();
  expect(diServer()).toEqual(['rekan', undefined, 'saya', undefined]);
});
