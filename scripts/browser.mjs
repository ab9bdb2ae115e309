// Finds or installs the browser for the journeys.
import { ensureBrowser } from './lib/browser.mjs';

await ensureBrowser();
