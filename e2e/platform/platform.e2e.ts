import { pbkdf2Sync } from 'node:crypto';

import type { Browser, BrowserContext, Page } from 'playwright-core';

import { startServer, type StandIn } from '../../server';
import { databaseContract } from '../../src/platform/database/test-contract';
import { filesContract } from '../../src/platform/files/test-contract';
import { secureStoreContract } from '../../src/platform/secure-store/test-contract';
import { uploadContract } from '../../src/platform/upload/test-contract';
import { galatRuang } from '../../src/shared/util/penuh';
import { openBrowser } from '../support/browser';
import { PATIENCE_MS } from '../support/time-limit';
import { testPage } from '../support/web-root';

const webRoot = testPage(__dirname);
let server: StandIn;
let browser: Browser;
let context: BrowserContext;

beforeAll(async () => {
  [server, browser] = await Promise.all([startServer({ webRoot }), openBrowser()]);
});
beforeEach(async () => {
  context = await browser.newContext();
  context.setDefaultTimeout(PATIENCE_MS);
});
afterEach(() => context.close());
afterAll(async () => {
  await browser.close();
  await server.close();
});

async function openPage(): Promise<Page> {
  const page = await context.newPage();
  await page.goto(server.url);
  return page;
}

const contracts = {
  database: databaseContract,
  files: filesContract,
  secureStore: secureStoreContract,
  upload: uploadContract,
};
test.each(Object.entries(contracts))('%s: keeps its contract', async (ability, cases) => {
  const page = await openPage();
  const results = await page.evaluate((name) => platform.runContract(name), ability);
  expect(results).toEqual(cases.map(({ title, expected }) => [title, expected]));
});

test('a password gives the same bytes as everywhere else', async () => {
  const page = await openPage();
  const bytes = await page.evaluate(async () => [
    ...(await platform.phoneCrypto.pbkdf2Sha256!(Uint8Array.of(1, 2, 3), Uint8Array.of(4, 5), 20_000)),
  ]);
  expect(bytes).toEqual([...pbkdf2Sync(Uint8Array.of(1, 2, 3), Uint8Array.of(4, 5), 20_000, 32, 'sha256')]);
});

test('everything is there after a reload, also with a second database in the page', async () => {
  const page = await openPage();
  await page.evaluate(async () => {
    const [app, replica] = [platform.openDatabase('app.db'), platform.openDatabase('replika.db')];
    await app.run('CREATE TABLE antrean (id TEXT)');
    await replica.run('CREATE TABLE gardu (id TEXT)');
    await app.run("INSERT INTO antrean VALUES ('m1')");
    await platform.files.writeText(`${platform.files.documents}a/b.txt`, 'isi');
    await platform.secureStorage.set('token', 'rahasia');
  });
  await page.reload();
  const found = await page.evaluate(async () => [
    await platform.openDatabase('app.db').all('SELECT * FROM antrean'),
    await platform.openDatabase('replika.db').all('SELECT * FROM gardu'),
    await platform.files.readText(`${platform.files.documents}a/b.txt`),
    await platform.secureStorage.get('token'),
  ]);
  expect(found).toEqual([[{ id: 'm1' }], [], 'isi', 'rahasia']);
});

test('a file for which the browser has no room fails with words that the app recognises', async () => {
  const page = await openPage();
  const { origin } = new URL(server.url);
  await (await context.newCDPSession(page)).send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1000 });
  const failure = await page.evaluate(() => {
    const stored = platform.files.writeBytes(`${platform.files.documents}foto.jpg`, new Uint8Array(1_000_000));
    return stored.then(
      () => 'stored',
      ({ message }: Error) => message,
    );
  });
  expect(galatRuang(failure)).toBe(true);
});

test('the long lists of several users leave room for a draft', async () => {
  const page = await openPage();
  await page.evaluate(async () => {
    for (const user of ['u1', 'u2']) await platform.keyValueStore.set(`daftar.${user}`, user.repeat(1_500_000));
    await platform.keyValueStore.set('draf', 'setengah jadi');
  });
  await page.reload();
  const read = () =>
    page.evaluate(async () => {
      const [first, second, draft] = await Promise.all(
        ['daftar.u1', 'daftar.u2', 'draf'].map(platform.keyValueStore.get),
      );
      return [first?.length, second?.slice(-2), draft];
    });
  expect(await read()).toEqual([3_000_000, 'u2', 'setengah jadi']);

  // A short list takes the place of a long one, and a removed one doesn't come back.
  await page.evaluate(async () => {
    await platform.keyValueStore.set('daftar.u1', '[]');
    await platform.keyValueStore.remove('daftar.u2');
  });
  expect(await read()).toEqual([2, undefined, 'setengah jadi']);
});

/** Opens the replica with the given key and tells how many units were in it and whether it had to be replaced. */
const readReplica = (page: Page, encryptionKey: string, add = false) =>
  page.evaluate(
    async ([key, isAdding]) => {
      let isReplaced = false;
      const schema = { unit: { columns: { nama: 'text' } } } as const;
      const onReplaced = () => void (isReplaced = true);
      const replica = platform.openReplica({ name: 'replika.db', schema, getEncryptionKey: () => key, onReplaced });
      const units = await replica.all("SELECT id FROM unit WHERE nama = 'rahasia'");
      if (isAdding) await replica.all("INSERT INTO unit (id, nama) VALUES ('u1', 'rahasia')");
      return [units.length, isReplaced];
    },
    [encryptionKey, add] as const,
  );

test('a replica opens with its own key only, and is replaced by an empty one with any other', async () => {
  const [own, other] = ['ab'.repeat(32), 'cd'.repeat(32)];
  const page = await openPage();
  expect(await readReplica(page, own, true)).toEqual([0, false]);
  const stored = await page.evaluate(async () => {
    const folder = await navigator.storage.getDirectory();
    return (await (await folder.getFileHandle('replika.db')).getFile()).text();
  });
  expect(stored.length).toBeGreaterThan(1000);
  expect(stored).not.toMatch(/SQLite format|rahasia/);

  await page.reload();
  expect(await readReplica(page, own)).toEqual([1, false]);
  await page.reload();
  expect(await readReplica(page, other)).toEqual([0, true]);
});

test('a second page gets the replica once the first is closed', async () => {
  const [first, second] = [await openPage(), await openPage()];
  await readReplica(first, 'ab'.repeat(32), true);
  const waiting = readReplica(second, 'ab'.repeat(32));
  const sign = second.waitForTimeout(1000).then(() => 'still waiting');
  expect(await Promise.race([waiting, sign])).toBe('still waiting');
  await first.close();
  expect(await waiting).toEqual([1, false]);
});

test('a page that Safari keeps for a step back holds up no other, and then starts anew without a question', async () => {
  const [left, next] = [await openPage(), await openPage()];
  left.on('dialog', (question) => question.dismiss());
  // Nobody is asked who hasn't touched the page.
  await left.mouse.click(1, 1);
  await left.evaluate(async () => {
    Object.defineProperty(navigator, 'vendor', { value: 'Apple Computer, Inc.' });
    await platform.untilAlone();
    await platform.openDatabase('app.db').run('CREATE TABLE antrean (id TEXT)');
    addEventListener('beforeunload', (event) => event.preventDefault());
    dispatchEvent(new PageTransitionEvent('pagehide', { persisted: true }));
  });
  await next.evaluate(async () => {
    await platform.untilAlone();
    await platform.openDatabase('app.db').all('SELECT * FROM antrean');
  });

  const loaded = left.waitForEvent('load');
  await left.evaluate(() => dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true })));
  await loaded;
});

test('an app that starts anew in its page does not wait for itself', async () => {
  const page = await openPage();
  for (const _start of [1, 2]) await page.evaluate(() => platform.untilAlone());
});

test('pages that start together seal their secrets with one key, and the browser holds no plain text', async () => {
  const pages = await Promise.all([openPage(), openPage(), openPage()]);
  await Promise.all(pages.map((page, i) => page.evaluate((n) => platform.secureStorage.set(`k${n}`, 'rahasia'), i)));
  const page = await openPage();
  const values = await page.evaluate(() =>
    Promise.all(['k0', 'k1', 'k2'].map((key) => platform.secureStorage.get(key))),
  );
  expect(values).toEqual(['rahasia', 'rahasia', 'rahasia']);
  const stored = await page.evaluate(() => platform.dumpBrowserStores());
  expect(stored).toContain('k0');
  expect(stored).not.toContain('rahasia');
});

test("an image of the app's own files is shown, and its temporary address given back", async () => {
  const page = await openPage();
  const show = (names: string[]) => page.evaluate((list) => platform.showImages(list), names);
  await show(['a.png', 'b.png', 'c.png']);
  await page.waitForFunction(() => document.querySelector('img')?.naturalWidth === 1);
  expect(await page.evaluate(() => platform.temporaryAddresses.size)).toBe(1);
  await show([]);
  await page.waitForFunction(() => platform.temporaryAddresses.size === 0);
});

/** Tells a viewer to turn the stored picture clockwise, as a phone held upright does. */
const EXIF_TURNED = [
  0xff, 0xe1, 0, 34, 0x45, 0x78, 0x69, 0x66, 0, 0, 0x4d, 0x4d, 0, 42, 0, 0, 0, 8, 0, 1, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0,
  6, 0, 0, 0, 0, 0, 0,
];

test('a photo that is stored lying is cropped, resized and turned as people see it', async () => {
  const page = await openPage();
  const seen = await page.evaluate(async (exif) => {
    const { files, editImage } = platform;
    const canvas = new OffscreenCanvas(400, 300);
    const context = canvas.getContext('2d')!;
    const quarters = [
      ['red', 0, 0],
      ['lime', 200, 0],
      ['blue', 0, 150],
      ['yellow', 200, 150],
    ] as const;
    for (const [color, x, y] of quarters) {
      context.fillStyle = color;
      context.fillRect(x, y, 200, 150);
    }
    const jpeg = new Uint8Array(await (await canvas.convertToBlob({ type: 'image/jpeg' })).arrayBuffer());
    const uri = `${files.cache}foto.jpg`;
    await files.writeBytes(uri, Uint8Array.from([...jpeg.slice(0, 2), ...exif, ...jpeg.slice(2)]));

    const sizes: unknown[] = [];
    const edited = await editImage(
      uri,
      (size) => {
        sizes.push(size);
        const crop = { originX: 0, originY: 0, width: 300, height: 200 };
        return {
          crop,
          resize: [
            { width: 150, height: 100 },
            { width: 90, height: 60 },
          ],
          rotate: 90,
        };
      },
      0.95,
    );
    const result = await createImageBitmap(new Blob([(await files.readBytes(edited.uri)) as Uint8Array<ArrayBuffer>]));
    context.drawImage(result, 0, 0);
    const colorAt = (x: number, y: number) =>
      Array.from(context.getImageData(x, y, 1, 1).data.slice(0, 3), (value) => Math.round(value / 255));
    return [sizes, [edited.width, edited.height], [result.width, result.height], colorAt(30, 20), colorAt(30, 70)];
  }, EXIF_TURNED);
  const [blue, red] = [
    [0, 0, 1],
    [1, 0, 0],
  ];
  expect(seen).toEqual([[{ width: 300, height: 400 }], [60, 90], [60, 90], blue, red]);
});

test('a location that is switched off while it is watched gives no old position, and is found again', async () => {
  const position = { latitude: -0.8752, longitude: 122.7503, accuracy: 6 };
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation(position);
  const page = await openPage();
  await page.evaluate(() =>
    platform.geolocation.watch({ accuracy: 'high', intervalMs: 0, distanceMeters: 0 }, () => {}),
  );
  const measure = () => page.evaluate(() => platform.geolocation.current('high', { silent: true }));
  const untilOn = (expected: boolean) =>
    page.evaluate(async (wanted) => {
      while ((await platform.geolocation.isOn()) !== wanted) await new Promise((next) => setTimeout(next, 50));
    }, expected);
  expect(await measure()).toMatchObject(position);

  await context.setGeolocation(null);
  await untilOn(false);
  const measured = measure();
  const moved = { ...position, latitude: -0.9 };
  await context.setGeolocation(moved);
  expect(await measured).toMatchObject(moved);
  await untilOn(true);
});
