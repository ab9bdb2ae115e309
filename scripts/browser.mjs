// Finds or installs the browser for the journeys.
import { ensureBrowser, preferWindowless } from './lib/browser.mjs';

await preferWindowless();
await ensureBrowser();
