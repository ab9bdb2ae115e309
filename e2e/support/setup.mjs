import { ensureBrowser } from '../../scripts/lib/browser.mjs';

/** Runs once before all journeys, which inherit the environment. */
export default async function setup() {
  process.env.CHROMIUM = await ensureBrowser();
}
