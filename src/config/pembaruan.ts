import { sumberPeta } from './peta';

/** The only hosts from which a new version of the app may come, whatever address the server names. */
export const hostPembaruan = {
  /** Serves the Android package itself. It is the product's web host unless the build names another. */
  paket: (process.env.EXPO_PUBLIC_UPDATE_HOST ?? new URL(sumberPeta.webUrl).hostname).toLowerCase(),
  /** These serve pages, which only a browser can use. */
  toko: ['play.google.com', 'apps.apple.com', 'testflight.apple.com'],
};
