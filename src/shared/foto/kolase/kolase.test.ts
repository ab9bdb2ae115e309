/*
 * Builds real collages and samples the colours of their pixels, so that order, labels and missing
 * photos are checked in the finished picture. Two local servers stand for the photo host and a
 * foreign one, which shows where the session's token goes. The two photos on the phone are made
 * once and shared by the tests, while each test sets the answers it needs.
 */
import { env } from '@/config/env';
import { inspectPicture } from '@/platform/drawing/index.node';
import { files } from '@/platform/files';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';
import { advance, stopClock } from '@/testing/clock';
import { TestServer } from '@/testing/http-server';
import { nearColor, plainJpeg, plainPhoto } from '@/testing/pictures';
import { until } from '@/testing/until';

import { buatPembangunKolase } from './kolase';
import { ukuranTangkap } from './lukis';

const TEGAK = { width: 300, height: 400 };
const [kita, asing] = [new TestServer(), new TestServer()];
let input: { sebelumUri: string; sesudahUri: string };

beforeAll(async () => {
  await Promise.all([kita.open(), asing.open()]);
  Object.assign(env, { cdnUrl: kita.url });
  await secureStore.set(SECURE_KEYS.authToken, 'rahasia');
  input = {
    sebelumUri: await plainPhoto('a.jpg', TEGAK, '#804020'),
    sesudahUri: await plainPhoto('b.jpg', TEGAK, '#208040'),
  };
});
// The timeout test stops the clock, and the other tests need real timers for their requests.
afterEach(() => jest.useRealTimers());
afterAll(() => Promise.all([kita.close(), asing.close()]));

const bahanTersisa = async () => (await files.list(files.cache)).filter((nama) => nama.startsWith('collage-bahan'));

// A third upright photo keeps the width of 3840 but lowers the height from 2547 to 1695. Very tall
// photos give a narrower collage instead, here 2579 wide.
test.each([
  [[TEGAK, TEGAK], 3840, 2547],
  [[TEGAK, TEGAK, TEGAK], 3840, 1695],
  [
    [
      { width: 1, height: 2 },
      { width: 1, height: 9 },
    ],
    2579,
    2560,
  ],
  [[{ width: 9, height: 1 }, TEGAK], 3840, 1837],
])('photos of %j make a collage of %d × %d', (foto, width, height) => {
  expect(ukuranTangkap(foto)).toEqual({ width, height });
});

test('photos from the phone and from servers stand in order under their labels; only our server sees the token', async () => {
  const jpeg = await plainJpeg(TEGAK, '#C0C040');
  kita.reply = asing.reply = (response) => response.writeHead(200, { 'Content-Type': 'image/jpeg' }).end(jpeg);

  const uri = await buatPembangunKolase().build({
    sebelumUri: input.sebelumUri,
    sesudahUri: `${kita.url}/foto/b.jpg`,
    batangUri: `${asing.url}/c.jpg`,
    batangHeaders: { Authorization: 'Bearer rahasia' },
  });

  const { colorAt } = await inspectPicture(uri!);
  // Three panels share 3840 pixels, about 1280 each, so 1278 falls on the white gap between the
  // first two. JPEG shifts colours a little, hence nearColor.
  expect([600, 1278, 1900, 3200].map((x) => colorAt(x, 900))).toEqual(
    ['#804020', '#FFFFFF', '#C0C040', '#C0C040'].map(nearColor),
  );
  expect([48, 1332, 2616].map((x) => colorAt(x, 76))).toEqual(['#EF4444', '#10B981', '#0066CC'].map(nearColor));
  expect([kita.last.headers.authorization, asing.last.headers.authorization]).toEqual(['Bearer rahasia', undefined]);
  expect(await bahanTersisa()).toEqual([]);
});

// The third answer passes as a JPEG and is copied, and fails only when it is opened for drawing.
test.each([
  [404, 'image/jpeg'],
  [200, 'text/html'],
  [200, 'image/jpeg'],
])('a photo that is answered with %d and a text as %s is missing, and never a black panel', async (status, jenis) => {
  kita.reply = (response) => response.writeHead(status, { 'Content-Type': jenis }).end('<html>');
  const { build } = buatPembangunKolase();
  const satuHilang = { ...input, sesudahUri: `${kita.url}/foto/b.jpg` };
  expect(await build(satuHilang)).toBeNull();

  // With sebagian the one readable photo fills a collage of 1920 pixels.
  const { width, colorAt } = await inspectPicture((await build({ ...satuHilang, sebagian: true }))!);
  expect([width, colorAt(72, 120), colorAt(960, 900)]).toEqual([1920, nearColor('#EF4444'), nearColor('#804020')]);
  expect(await bahanTersisa()).toEqual([]);
});

test('a photo that does not come within twelve seconds means no collage', async () => {
  kita.reply = () => {};
  // Requests of earlier tests would otherwise end the wait below at once.
  kita.received.length = 0;
  // The clock has to stop before the build sets its timers.
  stopClock();
  const menunggu = buatPembangunKolase().build({ ...input, sesudahUri: `${kita.url}/foto/b.jpg` });
  await until(() => kita.received.length > 0);
  // This reaches the limit for loading but not the 20 seconds for the whole build, so the null
  // comes from the stopped download.
  await advance(12_000);
  expect(await menunggu).toBeNull();
});

test('a newer build answers the older one with null', async () => {
  const { build } = buatPembangunKolase();
  // The second call aborts the first before it can finish, and only the second yields a file.
  expect(await Promise.all([build(input), build(input)])).toEqual([null, expect.stringMatching(/\.jpg$/)]);
});
