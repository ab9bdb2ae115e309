import { setAppState } from '@/platform/app-state/index.node';
import { resetDbConnection } from '@/shared/db/sqlite';
import { DAY_MS, HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';
import { antreFoto } from '@/testing/foto-rows';
import { fotoBernama, kirimSemua, rekanMenambah, simpanRow } from '@/testing/laporan';
import type * as Laporan from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import type * as SessionApp from '@/testing/session-app';
import { withStandIn } from '@/testing/stand-in';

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

test('a photo goes again whose place was taken while the clock, which had been a day behind, was put right', async () => {
  const besok = Date.now() + DAY_MS;
  jest.spyOn(Date, 'now').mockImplementation(() => besok);
  await rekanMenimpa('rekan');
  await setelah(3);
  await setelah(3);
  expect(diServer()).toEqual(['rekan', 'saya']);
});

test('a photo that somebody has replaced while the phone slept for hours stays away', async () => {
  setAppState('background');
  const pagi = Date.now() + 6 * HOUR_MS;
  jest.spyOn(Date, 'now').mockImplementation(() => pagi);
  await rekanMenimpa('rekan');
  setAppState('active');
  await setelah(3);
  await setelah(3);
  expect(diServer()).toEqual(['rekan']);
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

test('a photo whose place was taken goes again although the app was closed right after its delivery', async () => {
  await rekanMenimpa('rekan');
  await jalanDiLatar();
  expect(diServer()).toEqual(['rekan']);
  const nanti = Date.now() + 15 * MINUTE_MS;
  jest.spyOn(Date, 'now').mockImplementation(() => nanti);
  await jalanDiLatar();
  expect(diServer()).toEqual(['rekan', 'saya']);
});
