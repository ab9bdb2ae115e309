import { files } from '../files/index.node';
import { createFaults } from '../test-faults';
import type { ShareContent, ShareOutcome, ShareTarget, Sharing } from './types';

/** Matched against "isInstalled" and "share". */
export const sharingFaults = createFaults();

const fresh = () => ({
  available: true,
  installed: [] as ShareTarget[],
  outcome: 'shared' as ShareOutcome,
  /** Without an app, it went to the system's sheet. */
  shared: [] as (ShareContent & { app?: ShareTarget })[],
});

/** What a test sets and looks at. */
export const testSharing = fresh();

export function resetSharing(): void {
  Object.assign(testSharing, fresh());
  sharingFaults.clear();
}

async function send(content: ShareContent & { app?: ShareTarget }): Promise<ShareOutcome> {
  await sharingFaults.check('share');
  for (const file of content.files ?? []) {
    if (!file.startsWith(files.cache) || !(await files.info(file))) throw new Error(`Not a file in the cache: ${file}`);
  }
  testSharing.shared.push(content);
  return testSharing.outcome;
}

export const sharing: Sharing = {
  isAvailable: () => testSharing.available,
  async isInstalled(app) {
    await sharingFaults.check('isInstalled');
    return testSharing.installed.includes(app);
  },
  share: send,
  shareWith: (app, content) => send({ ...content, app }),
};
