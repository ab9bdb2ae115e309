import type { ServerResponse } from 'node:http';

import { files } from '@/platform/files';
import * as request from '@/platform/request';
import { SECOND_MS } from '@/shared/util/durasi';
import { advance, stopClock } from '@/testing/clock';
import { TestServer } from '@/testing/http-server';
import { emptyPhone } from '@/testing/phone';
import { until } from '@/testing/until';

import { unduhForeground } from './unduh-foreground';

const { fetchFile } = request;
const server = new TestServer();
beforeAll(() => server.open());
afterAll(() => server.close());

test.each([
  ['arrives also when it takes minutes', false, 'foto.'],
  ['is given up once nothing has come for a minute', true, 'server berhenti mengirim'],
])('a photo on a weak signal %s', async (_, berhenti, hasil) => {
  await emptyPhone();
  let diterima = 0;
  jest.spyOn(request, 'fetchFile').mockImplementation(({ onProgress, ...rest }) =>
    fetchFile({
      ...rest,
      onProgress() {
        onProgress();
        diterima += 1;
      },
    }),
  );
  let jawaban: ServerResponse | undefined;
  server.reply = (response) => (jawaban = response);

  stopClock();
  const unduhan = unduhForeground(`${server.url}/foto/1`, () => `${files.cache}a.jpg`)
    .then(files.readText)
    .catch((failure: Error) => failure.message);
  await until(() => jawaban);
  for (const [ke, bagian] of [...'foto'].entries()) {
    jawaban!.write(bagian);
    await until(() => diterima > ke);
    await advance(50 * SECOND_MS);
  }
  if (berhenti) await advance(10 * SECOND_MS);
  else jawaban!.end('.');
  expect(await unduhan).toBe(hasil);
  jest.useRealTimers();
  expect(await files.list(files.cache)).toEqual(berhenti ? [] : ['a.jpg']);
});
