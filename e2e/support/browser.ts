import { chromium, errors, type Browser } from 'playwright-core';

import { isPatient, PATIENCE_MS } from './time-limit';

/** Chromium would draw its address bar's popups in pages of their own, which costs three processor seconds at each start. */
const UNUSED_FEATURES =
  'WebUIOmniboxPopup,WebUIOmniboxAimPopup,WebUIOmniboxFullPopup,InitialWebUI,PreloadTopChromeWebUI';

/** Our lists replace Playwright's own, so they repeat those of its lists which matter here. */
const DISTURBING_FEATURES =
  'DestroyProfileOnBrowserClose,HttpsUpgrades,MediaRouter,OptimizationHints,PaintHolding,AimEnabled,PreconnectToSearch,NetworkTimeServiceQuerying';

/** One process less, which each start and each request would pay for. */
const USEFUL_FEATURES = 'CDPScreenshotNewSurface,NetworkServiceInProcess2';

export const LIGHT_BROWSER = [
  `--disable-features=${UNUSED_FEATURES},${DISTURBING_FEATURES}`,
  `--enable-features=${USEFUL_FEATURES}`,
];

/** The setup of the test run has found or installed the browser. */
export function openBrowser(): Promise<Browser> {
  return chromium.launch({ executablePath: process.env.CHROMIUM, args: LIGHT_BROWSER, timeout: PATIENCE_MS });
}

/**
 * In `npm test`, where several browsers share the machine, a journey or stop that waited in vain for the screen gets one more
 * try, and the output says so. A failed assertion or an error on the console never does.
 */
export const mayTryAgain = (failure: unknown) => isPatient && failure instanceof errors.TimeoutError;
