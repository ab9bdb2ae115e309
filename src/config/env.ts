import { pageOrigin } from './page-origin';

/** Where a build that names no server looks for one: the development machine, as an Android emulator sees it. */
const DEVELOPMENT_SERVER = 'http://10.0.2.2:4100';

const withoutSlash = (address: string) => address.replace(/\/$/, '');

const apiUrl = withoutSlash(process.env.EXPO_PUBLIC_API_URL ?? pageOrigin ?? DEVELOPMENT_SERVER);

/** Fixed when the app is built. Addresses have no trailing "/". */
interface Env {
  apiUrl: string;
  cdnUrl: string;
  appEnv: string;
  /** Where crash reports go. A build without it sends none. */
  sentryDsn: string | undefined;
  /** Names the app to the push service. A build without it gets no notices from the server. */
  pushProjectId: string | undefined;
}

export const env: Readonly<Env> = {
  apiUrl,
  cdnUrl: withoutSlash(process.env.EXPO_PUBLIC_CDN_URL || apiUrl),
  appEnv: process.env.EXPO_PUBLIC_APP_ENV ?? 'development',
  sentryDsn: process.env.EXPO_PUBLIC_SENTRY_DSN,
  pushProjectId: process.env.EXPO_PUBLIC_PUSH_PROJECT_ID,
};
