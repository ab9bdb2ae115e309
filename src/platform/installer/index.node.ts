import { once } from 'node:events';
import { appendFileSync, writeFileSync } from 'node:fs';
import { get, type IncomingMessage } from 'node:http';
import { finished } from 'node:stream/promises';
import { fileURLToPath } from 'node:url';

import { files } from '../files/index.node';
import { createFaults } from '../test-faults';
import type { Installer } from './types';

/** What a test sets and looks at. `opened` has the content of each package that the installer was given. */
export const testInstaller = { available: true, opened: [] as string[] };

/** Matched against "transfer" and "open". */
export const installerFaults = createFaults();

export const installer: Installer = {
  isAvailable: () => testInstaller.available,

  async transfer(address, uri, { offset, onProgress, signal }) {
    await installerFaults.check('transfer');
    const file = fileURLToPath(uri);
    const request = get(address, { headers: offset > 0 ? { range: `bytes=${offset}-` } : {} });
    const [answer] = (await once(request, 'response')) as [IncomingMessage];
    signal.addEventListener('abort', () => answer.destroy());
    if (offset === 0) writeFileSync(file, '');

    const total = offset + Number(answer.headers['content-length'] ?? -1);
    let written = offset;
    answer.on('data', (chunk: Buffer) => {
      appendFileSync(file, chunk);
      onProgress((written += chunk.length), total);
    });
    await finished(answer).catch((failure: unknown) => {
      if (!signal.aborted) throw failure;
    });
    return signal.aborted ? null : answer.statusCode!;
  },

  async open(uri) {
    await installerFaults.check('open');
    testInstaller.opened.push(await files.readText(uri));
  },
};
