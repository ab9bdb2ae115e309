import { execFile } from 'node:child_process';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { promisify } from 'node:util';

import { chromium, type BrowserContext, type Page } from 'playwright-core';

import { LIGHT_BROWSER } from './browser';
import { cameraFilm } from './camera';
import { keepTapsOnTarget } from './finger';
import { ROOT } from './paths';
import { PATIENCE_MS } from './time-limit';

export const SCREEN = { width: 412, height: 915 };

/** That of the cheapest phones, where most is cut short. */
export const SMALL_SCREEN = { width: 360, height: 640 };

/** What the keyboard and large letters leave of it. */
export const ABOVE_KEYBOARD = { width: 360, height: 260 };

/** In the town of the demo accounts. */
export const POSITION = { latitude: -0.9752, longitude: 122.7503, accuracy: 6 };

/** All that the app may ask a browser for while an officer works. */
export const ALL_PERMISSIONS = ['camera', 'geolocation', 'clipboard-read', 'clipboard-write', 'screen-wake-lock'];

/**
 * What the browser says of every request while the network is pulled. The app calls one of them an error itself: the
 * one that opens the sync.
 */
const WITHOUT_NETWORK = /net::ERR_INTERNET_DISCONNECTED|PowerSync token fetch failed/;

/** The app's address in every browser, whatever the port of its server, so that a copied profile fits each of them. */
export const ORIGIN = 'http://127.0.0.1';

const SESSION_ENDED = /server responded with a status of 401/;

/** The browser was still reading a photo of the app's own when another one took its place, such as the same with its stamp. */
const PHOTO_REPLACED = /net::ERR_FILE_NOT_FOUND \(blob:/;

/**
 * Optimising the scripts and the database's engine anew at every page load takes a quarter of a journey's processor time, and
 * collecting garbage on several cores a little more.
 */
const NO_OPTIMISER =
  '--js-flags=--no-wasm-tier-up --no-wasm-dynamic-tiering --no-turbofan --no-maglev --single-threaded-gc';

/** The phone's engine, Hermes, compiles nothing to machine code. The database's own is compiled there too. */
const INTERPRETER = '--js-flags=--no-turbofan --no-maglev --no-sparkplug --regexp-interpret-all';

export interface PhoneOptions {
  /** What the person has allowed already. A browser without a window refuses all other questions. */
  permissions?: string[];
  /** Pixels of the screen for each point. */
  scale?: number;
  /** The profile of another phone, to begin with a copy of it. */
  profile?: string;
  /** Lets Chromium optimise code, as a real one does. Measurements and text recognition need that. */
  optimise?: boolean;
  /**
   * False takes the browser's means of drawing maps away. Without a graphics card it draws them with the processor, which
   * a journey that only passes one doesn't need.
   */
  map?: boolean;
  /**
   * False when the person has asked the phone for less motion. Without a graphics card the processor draws each frame of
   * what slides, fades or pulses, which costs a journey a sixth of its time.
   */
  motion?: boolean;
  /** Runs all scripts on Chromium's interpreter alone, as a stand-in for the phone's engine. */
  interpret?: boolean;
}

export interface Phone {
  /** What it stores outlives its pages. */
  context: BrowserContext;
  page: Page;
  profile: string;
  /** What its pages have written to the console. */
  lines: string[];
  /** Those lines that are errors, except the ones that a pulled network, a sign-out or a replaced photo causes. */
  errors: string[];
  close: () => Promise<void>;
}

function listen(context: BrowserContext): Pick<Phone, 'lines' | 'errors'> {
  const lines: string[] = [];
  const errors: string[] = [];
  // A request that is under way at a sign-out may reach the server after the session has ended.
  let signedOut = false;
  context.on('request', (request) => {
    const [, direction] = /\/api\/auth\/sign-(in|out)/.exec(request.url()) ?? [];
    if (direction) signedOut = direction === 'out';
  });
  const note = (line: string, isError: boolean) => {
    lines.push(line);
    const isExpected =
      WITHOUT_NETWORK.test(line) || PHOTO_REPLACED.test(line) || (signedOut && SESSION_ENDED.test(line));
    if (isError && !isExpected) errors.push(line);
  };
  context.on('console', (message) => {
    note(`${message.type()}: ${message.text()} (${message.location().url})`, message.type() === 'error');
  });
  context.on('weberror', (failure) => note(`uncaught: ${failure.error().stack}`, true));
  return { lines, errors };
}

/**
 * A new phone with a camera, a position and an empty page. It is a browser with a real profile, because a private one
 * writes to its storage some 15 times slower.
 */
export async function openPhone(serverUrl: string, options: PhoneOptions = {}): Promise<Phone> {
  const profile = await mkdtemp(path.join(tmpdir(), 'dorirur-phone-'));
  // A profile is a thousand files. Node's own functions take ten times as long for them.
  if (options.profile) await promisify(execFile)('cp', ['-R', `${options.profile}/.`, profile]);
  const args = [
    ...LIGHT_BROWSER,
    `--host-resolver-rules=MAP ${new URL(ORIGIN).host}:80 ${new URL(serverUrl).host}`,
    '--use-fake-device-for-media-stream',
    `--use-file-for-fake-video-capture=${await cameraFilm()}`,
    ...(options.map === false ? ['--disable-3d-apis'] : []),
    // A browser that was built without windows asks nobody, and refuses the camera in spite of the permission.
    ...(options.permissions?.includes('camera') ? ['--use-fake-ui-for-media-stream'] : []),
  ];
  const context = await chromium.launchPersistentContext(profile, {
    executablePath: process.env.CHROMIUM,
    timeout: PATIENCE_MS,
    args: options.interpret ? [...args, INTERPRETER] : options.optimise ? args : [...args, NO_OPTIMISER],
    baseURL: ORIGIN,
    viewport: SCREEN,
    deviceScaleFactor: options.scale ?? 1,
    hasTouch: true,
    reducedMotion: options.motion === false ? 'reduce' : 'no-preference',
    isMobile: true,
    locale: 'id-ID',
    timezoneId: 'Asia/Makassar',
    geolocation: POSITION,
    permissions: options.permissions,
  });
  context.setDefaultTimeout(PATIENCE_MS);
  await context.addInitScript(keepTapsOnTarget);
  await context.addInitScript({ path: path.join(ROOT, 'scripts/lib/patient-timers.cjs') });
  return {
    context,
    ...listen(context),
    page: context.pages()[0] ?? (await context.newPage()),
    profile,
    async close() {
      await context.close();
      await rm(profile, { recursive: true, force: true, maxRetries: 3 });
    },
  };
}
