import { createHash } from 'node:crypto';
import { cpSync, existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';

import { startServer, type StandIn } from '../../server';
import { CACHE, WEB_APP } from './paths';
import { openPhone, type Phone } from './phone';
import { watchPage } from './settle';
import { enterApp, untilStored } from './steps';

type DemoAccount = StandIn['accounts'][number];

const FOLDER = path.join(CACHE, 'phones');

/** A copy fits only the build that it was made with, and for a day: later the app would ask for the password again. */
const version = () =>
  createHash('sha256')
    .update(readFileSync(path.join(WEB_APP, 'sw.js')))
    .update(new Date().toDateString())
    .digest('hex');

/** Whether the process that wrote its number into a file is still running. It may just have created or removed the file. */
function isWriterAlive(file: string): boolean {
  try {
    return process.kill(Number(readFileSync(file, 'utf8')), 0);
  } catch (failure) {
    return (failure as NodeJS.ErrnoException).code !== 'ESRCH';
  }
}

/** Lets a person use a phone of the app, and keeps its profile in a folder. */
async function prepare(folder: string, profile: string | undefined, steps: (phone: Phone) => Promise<void>) {
  const server = await startServer({ data: 'demo', webRoot: WEB_APP });
  const phone = await openPhone(server.url, { map: false, motion: false, profile });
  try {
    await phone.page.goto('/');
    await steps(phone);
    if (phone.errors.length > 0) throw new Error(`Reported while preparing a phone:\n${phone.errors.join('\n')}`);
    // The browser writes all to its profile only when it ends.
    await phone.context.close();
    cpSync(phone.profile, path.join(folder, 'profile'), { recursive: true });
    const token = [...server.state.sessions.keys()].at(-1);
    if (token) writeFileSync(path.join(folder, 'token'), token);
  } finally {
    await phone.close();
    await server.close();
  }
}

/** Signs in as a person does. */
async function prepareFor(account: DemoAccount, folder: string): Promise<void> {
  await prepare(folder, await storedProfile(), async ({ page }) => {
    const settle = watchPage(page);
    await enterApp(page, account);
    await settle();
  });
}

/** A folder of a prepared phone. Whoever needs it first makes it; journeys in other processes wait for that. */
async function preparedFolder(name: string, make: (folder: string) => Promise<void>): Promise<string> {
  const current = path.join(FOLDER, version().slice(0, 12));
  const folder = path.join(current, name);
  const making = `${folder}.${process.pid}`;
  // Only the process that makes the first phone of a build removes those of older builds.
  const isFirst = mkdirSync(current, { recursive: true }) !== undefined;
  for (const old of isFirst ? readdirSync(FOLDER) : []) {
    if (old === path.basename(current)) continue;
    rmSync(path.join(FOLDER, old), { recursive: true, force: true, maxRetries: 3 });
  }

  const lock = `${folder}.maker`;
  while (!existsSync(folder)) {
    try {
      writeFileSync(lock, String(process.pid), { flag: 'wx' });
    } catch {
      if (!isWriterAlive(lock)) rmSync(lock, { force: true });
      await setTimeout(100);
      continue;
    }
    try {
      if (existsSync(folder)) continue;
      mkdirSync(making);
      await make(making);
      renameSync(making, folder);
    } finally {
      rmSync(making, { recursive: true, force: true });
      rmSync(lock, { force: true });
    }
  }
  return folder;
}

/** The profile of a phone that has stored the app, and on which nobody has signed in. */
export async function storedProfile(): Promise<string> {
  const folder = await preparedFolder('aplikasi', (making) =>
    prepare(making, undefined, ({ page }) => untilStored(page)),
  );
  return path.join(folder, 'profile');
}

/** Makes the server know the session of a prepared phone, and returns the profile to open a phone with. */
export async function preparedProfile(server: StandIn, account: DemoAccount): Promise<string> {
  const folder = await preparedFolder(account.username, (making) => prepareFor(account, making));
  const { id } = [...server.state.accounts.values()].find(({ username }) => username === account.username)!;
  server.state.sessions.set(readFileSync(path.join(folder, 'token'), 'utf8'), id);
  // The phone has these rows already. They are made from the accounts, whose roles a journey may change before the first
  // sync with this server.
  void server.state.riwayatGardu;
  return path.join(folder, 'profile');
}
