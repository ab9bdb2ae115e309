import path from 'node:path';

import type { Page } from 'playwright-core';

import { mayTryAgain } from '../browser';
import { buildScript } from '../bundle';
import type { SCREEN } from '../phone';
import { leadTo } from '../router';
import { watchPage } from '../settle';
import { MASUK } from '../steps';
import { LONGEST_S, PATIENCE_MS, timeLimit } from '../time-limit';
import { addressOf, sceneOf } from './plan';
import { closeStation, openStation, type Station } from './station';
import type { Outcome, PlannedStop, Theme } from './stop';

const NOT_FOUND = 'Halaman yang Anda cari tidak ada.';

/** In points. An endless list is cut there. */
const LONGEST_PICTURE = 4000;

export interface TourOptions {
  folder: string;
  /** In points. */
  screen: typeof SCREEN;
  /** A single one is that in which the app starts. */
  themes: Theme[];
  scale: number;
  /** Whether things move as on most phones. */
  motion: boolean;
  /** Without them, only a stop that fails gets its picture. */
  pictures: boolean;
}

interface Guide extends TourOptions, Station {
  settle: (patienceMs?: number) => Promise<boolean>;
  /** The app starts for the first stop of each phone, and from then on follows the phone's theme. */
  isFirst: boolean;
}

/** A screen that is meant to be seen while it loads has drawn all else by then. */
const WHILE_LOADING_MS = 4000;

let themeScript: Promise<string> | undefined;

/** From its next start on, the app takes the phone's theme. So one visit gives the pictures of both. */
async function followThemeOfPhone(page: Page): Promise<void> {
  // Any file of the server gives a page of the app's origin, in which the app doesn't run.
  await page.goto('/register.js');
  themeScript ??= buildScript("import { setTema } from '@/shared/ui/tema'; globalThis.stored = setTema('sistem');");
  await page.evaluate(await themeScript);
  await page.evaluate('stored');
}

/** Runs in the page: how much of its longest scrolling part is out of sight. */
function hiddenHeight(): number {
  const scrollers = [...document.querySelectorAll('div')].filter((element) =>
    ['auto', 'scroll'].includes(getComputedStyle(element).overflowY),
  );
  return Math.max(0, ...scrollers.map(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight));
}

/** The route folders that have been loaded at least once, on any phone. */
const loadedFolders = new Set<string>();

/** Whether the page shows an address, and nothing that an earlier stop has left open, such as a question or a sheet. */
async function showsOnly(page: Page, address: string): Promise<boolean> {
  const { pathname, search } = new URL(page.url());
  const isThere = (pathname + search).replace(/[?&]lagi=1$/, '') === address;
  return isThere && (await page.locator('[role=dialog], [role=alertdialog]').count()) === 0;
}

/**
 * Opens a stop's address and waits until it is still. Starting the app takes many times as long as its router, so the
 * app is started only for the first stop of each route folder, and where the start itself matters.
 */
async function open(stop: PlannedStop, address: string, { phone: { page }, settle, isFirst }: Guide): Promise<boolean> {
  const patience = stop.loading ? WHILE_LOADING_MS : undefined;
  const folder = address.split(/[/?]/)[1]!;
  const byRouter = stop.role && !isFirst && !stop.offline && loadedFolders.has(folder);
  loadedFolders.add(folder);
  if (byRouter) {
    await leadTo(page, address);
    const isStill = await settle(patience);
    if (await showsOnly(page, address)) return isStill;
  }
  await page.goto(address);
  return settle(patience);
}

async function arrive(stop: PlannedStop, guide: Guide, outcome: Outcome): Promise<void> {
  const { server, phone, settle, themes, pictures, screen } = guide;
  const { context, page } = phone;
  const scene = sceneOf(server, stop.role);
  await stop.prepare?.(scene);
  server.changed();
  const address = addressOf(stop, scene);
  outcome.addresses.push(address);

  await page.setViewportSize(screen);
  await page.emulateMedia({ colorScheme: themes[0] });
  await context.setOffline(stop.offline ?? false);
  if (stop.date) await page.clock.setFixedTime(stop.date);
  let isStill = await open(stop, address, guide);
  if (stop.steps) {
    await stop.steps({ ...scene, context, page });
    isStill = await settle(stop.loading ? WHILE_LOADING_MS : undefined);
    outcome.addresses.push(new URL(page.url()).pathname);
  }
  if (stop.long && pictures) {
    const height = Math.min(LONGEST_PICTURE, screen.height + (await page.evaluate(hiddenHeight)));
    await page.setViewportSize({ ...screen, height });
    await settle(WHILE_LOADING_MS);
  }
  if (!isStill && !stop.loading) outcome.faults.push('It never came to rest.');
  if (await page.getByText(NOT_FOUND).isVisible()) outcome.faults.push('The app has no such page.');
  const atLogin = await page.getByRole('heading', { name: MASUK }).isVisible();
  if (atLogin && stop.role && !stop.steps) outcome.faults.push('The app went back to the login.');
}

async function visit(stop: PlannedStop, guide: Guide): Promise<Outcome> {
  const { page, errors } = guide.phone;
  const outcome: Outcome = { title: stop.title, role: stop.role, addresses: [], pictures: [], faults: [] };
  const failures: unknown[] = [];
  const note = (failure: unknown) => failures.push(failure);
  const startedAt = performance.now();

  // A stop that fails gets its pictures too: they mostly show why.
  const tooLong = timeLimit(LONGEST_S, `It took more than ${LONGEST_S / 60} minutes`);
  await Promise.race([arrive(stop, guide, outcome), tooLong]).catch(note);
  const failed = failures.length + outcome.faults.length + errors.length > 0;
  outcome.inVain = failed && performance.now() - startedAt > PATIENCE_MS;
  for (const [index, theme] of (guide.pictures || failed ? guide.themes : []).entries()) {
    const picture = `${stop.title}.${theme}.png`;
    await page.emulateMedia({ colorScheme: theme });
    if (index > 0) await guide.settle(WHILE_LOADING_MS);
    const file = { path: path.join(guide.folder, picture), timeout: 60_000 };
    await page.screenshot(file).then(() => outcome.pictures.push(picture), note);
  }
  outcome.faults.push(...errors.splice(0).filter((line) => !stop.expectedErrors?.test(line)));
  outcome.mayTryAgain = outcome.faults.length === 0 && failures.some(mayTryAgain);
  outcome.faults.unshift(...failures.map(String));
  return outcome;
}

/** Makes stops of one role on a phone of their own. */
export async function* visitAll(stops: PlannedStop[], options: TourOptions): AsyncGenerator<Outcome> {
  const left = [...stops];
  const { role } = stops[0]!;
  let lastAt = performance.now();
  let station: Station | undefined;
  try {
    station = await openStation(role, options);
    if (options.themes.length > 1) await followThemeOfPhone(station.phone.page);
    const settle = watchPage(station.phone.page);
    while (left.length > 0) {
      const outcome = await visit(left[0]!, { ...options, ...station, settle, isFirst: left.length === stops.length });
      left.shift();
      yield outcome;
      lastAt = performance.now();
    }
  } catch (failure) {
    const faults = [`The phone stopped: ${String(failure)}`, ...(station?.phone.errors ?? [])];
    const inVain = performance.now() - lastAt > PATIENCE_MS;
    const outcome = { role, addresses: [], pictures: [], faults, inVain, mayTryAgain: mayTryAgain(failure) };
    yield* left.map(({ title }) => ({ ...outcome, title }));
  } finally {
    if (station) await closeStation(station);
  }
}
