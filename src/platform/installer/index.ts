import { requireOptionalNativeModule } from 'expo';
// The newer download class tells no status, and never settles when it is cancelled between two reads.
import { createDownloadResumable, getContentUriAsync } from 'expo-file-system/legacy';

import type { Installer } from './types';

const FLAG_GRANT_READ_URI_PERMISSION = 1;

const isAvailable = () => requireOptionalNativeModule('ExpoIntentLauncher') !== null;

export const installer: Installer = {
  isAvailable,

  async transfer(address, uri, { offset, onProgress, signal }) {
    const task = createDownloadResumable(
      address,
      uri,
      {},
      ({ totalBytesWritten, totalBytesExpectedToWrite }) => onProgress(totalBytesWritten, totalBytesExpectedToWrite),
      offset > 0 ? String(offset) : undefined,
    );
    signal.addEventListener('abort', () => void task.cancelAsync().catch(() => {}));
    return (await task.downloadAsync())?.status ?? null;
  },

  async open(uri) {
    // Without its native part the library throws while it loads, which React Native takes for a crash.
    if (!isAvailable()) throw new Error('The installer is not part of this build.');
    const { startActivityAsync } = await import('expo-intent-launcher');
    await startActivityAsync('android.intent.action.VIEW', {
      data: await getContentUriAsync(uri),
      flags: FLAG_GRANT_READ_URI_PERMISSION,
      type: 'application/vnd.android.package-archive',
    });
  },
};
