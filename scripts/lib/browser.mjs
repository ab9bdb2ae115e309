import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import path from 'node:path';

import { fail, run, start } from './run.mjs';

/** Chromium without windows. In tests it needs a fifth less processor time than the whole one. */
const WINDOWLESS = 'chromium-headless-shell';

const COMMANDS = [
  WINDOWLESS,
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'microsoft-edge',
];

const PLACES = {
  darwin: ['/Applications', path.join(homedir(), 'Applications')].flatMap((folder) =>
    ['Google Chrome', 'Chromium', 'Microsoft Edge'].map((name) => `${folder}/${name}.app/Contents/MacOS/${name}`),
  ),
  win32: ['PROGRAMFILES', 'PROGRAMFILES(X86)', 'LOCALAPPDATA'].flatMap((name) =>
    ['Google/Chrome/Application/chrome.exe', 'Chromium/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe']
      .filter(() => process.env[name])
      .map((file) => path.join(process.env[name], file)),
  ),
};

function onPath(commands) {
  const folders = (process.env.PATH ?? '').split(path.delimiter).filter(Boolean);
  return commands.flatMap((command) => folders.map((folder) => path.join(folder, command)));
}

async function findBrowser() {
  const { chromium } = await import('playwright-core');
  return [...onPath(COMMANDS), ...(PLACES[process.platform] ?? []), chromium.executablePath()].find(existsSync);
}

const mayUseApt = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get');

/** Tries the packages in turn. A machine without a network knows soon that it has none. */
async function installByApt(...packages) {
  const patience = ['-o', 'Acquire::Retries=1', '-o', 'Acquire::http::Timeout=15'];
  if ((await run('apt-get', ...patience, 'update')) !== 0) return;
  for (const name of packages) {
    if ((await run('apt-get', ...patience, 'install', '-y', '--no-install-recommends', name)) === 0) return;
  }
}

async function installBrowser() {
  console.log('Installing Chromium for the tests…');
  if (mayUseApt) await installByApt(WINDOWLESS, 'chromium');
  if (!(await findBrowser())) {
    await start({ script: 'node_modules/playwright-core/cli.js', args: ['install', 'chromium'] }).code;
  }
}

/** Installs the lighter browser where that takes seconds, for runs that open a hundred of them. */
export async function preferWindowless() {
  const isThere = onPath([WINDOWLESS]).some(existsSync);
  if (mayUseApt && !isThere && !process.env.CHROMIUM) await installByApt(WINDOWLESS);
}

/** The address of a Chromium, Chrome or Edge; installs Chromium where there is none. Needs the project's packages. */
export async function ensureBrowser() {
  const named = process.env.CHROMIUM;
  if (named && !existsSync(named)) fail(`CHROMIUM names "${named}", but there is no such file.`);
  if (named) return named;

  if (!(await findBrowser())) await installBrowser();
  return (
    (await findBrowser()) ??
    fail(
      'There is no browser for the tests. Install Chromium or Chrome, or say where it is: CHROMIUM=/path/to/chromium',
    )
  );
}
