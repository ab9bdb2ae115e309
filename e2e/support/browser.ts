import { chromium, type Browser } from 'playwright-core';

/** The setup of the test run has found or installed the browser. */
export function openBrowser(): Promise<Browser> {
  return chromium.launch({ executablePath: process.env.CHROMIUM });
}
