import type { ErrorEvent } from '@sentry/react-native';

import { scrubEvent, scrubText } from './scrub';

const TOKEN = 'Zq3vT9-xK2_mN8pL5wR1yB7cD4fG6hJ0sA';

test.each([
  ['Authorization: Bearer abc.def', 'Authorization: [disensor]'],
  ['masuk dengan password=lapangan&email=eko', 'masuk dengan password=[disensor]&email=eko'],
  ['{"email":"eko","password":"dua kata","ulp":"KUTA"}', '{"email":"eko","password":[disensor],"ulp":"KUTA"}'],
  [JSON.stringify({ body: '{"newPassword":"dua kata"}' }), '{"body":"{\\"newPassword\\":[disensor]}"}'],
  ['gagal https://srv/foto/1?sig=abc, coba lagi', 'gagal https://srv/foto/1 coba lagi'],
  [`sesi ${TOKEN} ditolak`, 'sesi [disensor] ditolak'],
  [`kunci ${'0f'.repeat(32)}`, 'kunci [disensor]'],
  ['temuan 0198c1de-7c4b-7b1e-9a55-0d3f2b6a9e11 gagal', 'temuan 0198c1de-7c4b-7b1e-9a55-0d3f2b6a9e11 gagal'],
  ['laporan_pemeliharaan_jtmr: status 409', 'laporan_pemeliharaan_jtmr: status 409'],
])('%s', (text, scrubbed) => {
  expect(scrubText(text)).toBe(scrubbed);
});

test('a report carries no address of a page, and of records only what is plain, no secret and not where somebody was', () => {
  const frame = { filename: 'https://app/entry-0f0f0f0f0f0f0f0f0f0f0f0f0f0f0f0f.js?otp=1' };
  const event: ErrorEvent = {
    type: undefined,
    request: { url: 'https://app/reset?otp=123456' },
    exception: { values: [{ value: `token ${TOKEN}`, stacktrace: { frames: [frame] } }] },
    breadcrumbs: [
      { message: `Bearer ${TOKEN}`, data: { token: 'pendek', latitude: -0.97, lng: '122.6', status: 401 } },
    ],
    extra: { __serialized__: { headers: { Authorization: TOKEN } }, laporan_id: 't1' },
  };
  expect(scrubEvent(event)).toEqual({
    exception: {
      values: [
        {
          value: 'token [disensor]',
          stacktrace: { frames: [{ filename: 'https://app/entry-0f0f0f0f0f0f0f0f0f0f0f0f0f0f0f0f.js' }] },
        },
      ],
    },
    breadcrumbs: [{ message: '[disensor]', data: { status: 401 } }],
    extra: { laporan_id: 't1' },
  });
});
