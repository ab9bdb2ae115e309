import { routeTable, setRoutes } from '@/platform/route-table/index.node';

import { alamatAda, siapkanLayar } from './alamat';

afterEach(() => setRoutes());

test("the app's own screens are known without a list", () => {
  expect(alamatAda('/login')).toBe('/login');
  expect(alamatAda('/tidak-pernah-ada')).toBeNull();
});

test.each([
  ['/', true],
  ['/gardu', true],
  ['/(app)/gardu/', true],
  ['/gardu?ulp=1#peta', true],
  ['/gardu/G-1', true],
  ['/gardu/G-1/riwayat?dari=a/b', true],
  ['/bantuan/foto/kamera', true],
  ['/bantuan', false],
  ['/gardu/G-1/foto', false],
  ['/gardu/..', false],
  ['/temuan', false],
  ['/_layout', false],
  ['/+not-found', false],
  ['gardu', false],
  ['//gardu', false],
  ['https://contoh.example/gardu', false],
  ['', false],
])('"%s" has a screen: %s', (alamat, ada) => {
  const layar = ['index', 'gardu/index', 'gardu/[id]/index', 'gardu/[id]/riwayat', 'bantuan/[...topik]'];
  setRoutes(['_layout', '+not-found', '(app)/temuan/_layout', ...layar.map((nama) => `(app)/${nama}`)]);
  expect(alamatAda(alamat)).toBe(ada ? alamat : null);
});

test('a screen that is fetched ahead brings the layouts that it stands in, and no others', () => {
  const dimuat = jest.spyOn(routeTable, 'preload');
  setRoutes([
    '_layout',
    '(app)/gardu/_layout',
    '(app)/gardu-baru/_layout',
    '(app)/gardu-baru/index',
    '(app)/gardu/index',
  ]);
  void siapkanLayar('/gardu-baru?dari=menu');
  expect(dimuat.mock.calls.map(([berkas]) => berkas)).toEqual([
    './_layout.tsx',
    './(app)/gardu-baru/_layout.tsx',
    './(app)/gardu-baru/index.tsx',
  ]);
});
