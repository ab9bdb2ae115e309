import { TurboModuleRegistry } from 'react-native';

import { appState } from '../app-state';
import type { ShareContent, ShareOutcome, Sharing } from './types';

const PACKAGES = { whatsapp: 'com.whatsapp', 'whatsapp-business': 'com.whatsapp.w4b' };

const isAvailable = () => TurboModuleRegistry.get('RNShare') !== null;

/** Without its native part the library throws while it loads, which React Native takes for a crash. */
async function library() {
  if (!isAvailable()) throw new Error('Sharing is not part of this build.');
  return import('react-native-share');
}

function optionsOf({ title, text, files = [] }: ShareContent) {
  const type = files.every((file) => /\.jpe?g$/i.test(file)) ? 'image/jpeg' : 'image/*';
  return {
    ...(title && { title, subject: title }),
    ...(text && { message: text }),
    ...(files.length > 0 && { urls: [...files], type }),
  };
}

/** On Android the library reports a picked app like a dismissed sheet, so only a failure says that the user backed out. */
async function outcomeOf(sending: Promise<unknown>): Promise<ShareOutcome> {
  try {
    await sending;
    return 'shared';
  } catch (failure) {
    const text = typeof failure === 'string' ? failure : (failure as Partial<Error> | null)?.message;
    if (/did not share|user cancel|cancell?ed|dismiss/i.test(text ?? '')) return 'cancelled';
    throw failure;
  }
}

/** On some phones the library never hears that the sheet has closed. The app is in front again by then. */
async function orBackInFront(sending: Promise<unknown>): Promise<void> {
  let stop = () => {};
  const back = new Promise<void>((resolve) => {
    stop = appState.subscribe((state) => state === 'active' && resolve());
  });
  await Promise.race([sending, back]).finally(() => stop());
}

export const sharing: Sharing = {
  isAvailable,
  isInstalled: async (app) => (await (await library()).default.isPackageInstalled(PACKAGES[app])).isInstalled,
  async share(content) {
    const { default: Share } = await library();
    return outcomeOf(orBackInFront(Share.open({ ...optionsOf(content), failOnCancel: false })));
  },
  async shareWith(app, content) {
    const { default: Share, Social } = await library();
    const social = app === 'whatsapp' ? Social.Whatsapp : Social.Whatsappbusiness;
    return outcomeOf(Share.shareSingle({ ...optionsOf(content), social }));
  },
};
