import { redirectSystemPath, sanitizeDeepLink } from './deep-link';

const id80 = 'a'.repeat(80);
const long = (length: number) => `/penyeimbangan-gardu/${id80}?`.padEnd(length, 'a');

test.each([
  ['dorirur://temuan/0194f0c2-7a1b', '/temuan/0194f0c2-7a1b'],
  ['DORIRUR://gardu/GD-01?tab=foto', '/gardu/GD-01?tab=foto'],
  ['/(app)/work-order/123', '/work-order/123'],
  ['temuan', '/temuan'],
  ['  /sync-status ', '/sync-status'],
  ['/temuan/a.b?', '/temuan/a.b'],
  ['/temuan/1?a=1&b=x%20y', '/temuan/1?a=1&b=x%20y'],
  [long(300), long(300)],
])('%s leads to a screen', (link, route) => {
  expect(sanitizeDeepLink(link)).toBe(route);
});

test.each([
  'https://contoh.example/temuan',
  'mailto:a@contoh.example',
  'work-order:5',
  'dorirur:temuan',
  'dorirur://',
  '/(app)',
  'dorirur:///temuan/1',
  '/(APP)/temuan',
  '/(app)temuan',
  '/temuan/1/edit',
  '/temuan/',
  '/Temuan/1',
  '/galeri/1',
  '/pengaturan',
  `/temuan/${id80}a`,
  '/temuan/a..b',
  '/temuan/1#x',
  '/temuan\\1',
  '/temuan/1?a b',
  '/temuan/1?a?b',
  '/temuan/1?a/b',
  `/temuan?${'a'.repeat(201)}`,
  long(301),
  '',
  null,
  5,
  { deepLink: '/temuan' },
])('%j leads nowhere', (link) => {
  expect(sanitizeDeepLink(link)).toBeNull();
});

test.each([
  ['dorirur://temuan/1', true, '/temuan/1'],
  ['dorirur://pengukuran-gardu/1?mode=edit', false, '/pengukuran-gardu/1?mode=edit'],
  ['dorirur:///', true, '/'],
  ['dorirur://settings', true, '/'],
  ['dorirur://settings', false, null],
])('%s from another app, which starts the app: %s, opens %s', (path, initial, route) => {
  expect(redirectSystemPath({ path, initial })).toBe(route);
});
