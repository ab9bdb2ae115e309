import path from 'node:path';

import type { Page } from 'playwright-core';

import { mayTryAgain } from '../browser';
import { buildScript } from '../bundle';
import { SCREEN } from '../phone';
import { watchPage } from '../settle';
import { enterApp, MASUK, untilStored } from '../steps';
import { addressOf, sceneOf } from './plan';
import type { Station } from './station';
import type { Outcome, PlannedStop, Theme } from './stop';

const NOT_FOUND = 'Halaman yang Anda cari tidak ada.';

/** In points. An endless list is cut there. */
const LONGEST_PICTURE = 4000;

export interface TourOptions {
  folder: string;
  themes: Theme[];
  scale: number;
  /** Without them, only a stop that fails gets its picture. */
  pictures: boolean;
}

interface Guide extends TourOptions, Station {
  settle: () => Promise<boolean>;
}

let themeScript: Promise<string> | undefined;

/** From its next start on, the app takes the phone's theme. So one visit gives the pictures of both. */
async function followThemeOfPhone(page: Page): Promise<void> {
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

async function arrive(
  stop: PlannedStop,
  { server, phone, settle, themes, pictures }: Guide,
  outcome: Outcome,
): Promise<void> {
  const { context, page } = phone;
  const scene = sceneOf(server, stop.role);
  await stop.prepare?.(scene);
  server.changed();
  const address = addressOf(stop, scene);
  outcome.addresses.push(address);

  await page.setViewportSize(SCREEN);
  await page.emulateMedia({ colorScheme: themes[0] });
  await context.setOffline(stop.offline ?? false);
  await page.goto(address);
  outcome.busy = !(await settle());
  if (stop.steps) {
    await stop.steps({ ...scene, context, page });
    outcome.busy = !(await settle());
    outcome.addresses.push(new URL(page.url()).pathname);
  }
  if (stop.long && pictures) {
    const height = Math.min(LONGEST_PICTURE, SCREEN.height + (await page.evaluate(hiddenHeight)));
    await page.setViewportSize({ ...SCREEN, height });
    await settle();
  }
  if (await page.getByText(NOT_FOUND).isVisible()) outcome.faults.push('Halaman tidak ditemukan.');
  const atLogin = await page.getByRole('heading', { name: MASUK }).isVisible();
  if (atLogin && stop.role && !stop.steps) outcome.faults.push('Aplikasi kembali ke layar masuk.');
}

async function visit(stop: PlannedStop, guide: Guide): Promise<Outcome> {
  const { page, errors } = guide.phone;
  const outcome: Outcome = { title: stop.title, role: stop.role, addresses: [], pictures: [], faults: [], busy: false };
  const failures: unknown[] = [];
  const note = (failure: unknown) => failures.push(failure);

  // A stop that fails gets its pictures too: they mostly show why.
  await arrive(stop, guide, outcome).catch(note);
  const failed = failures.length + outcome.faults.length + errors.length > 0;
  for (const [index, theme] of (guide.pictures || failed ? guide.themes : []).entries()) {
    const picture = `${stop.title}.${theme}.png`;
    await page.emulateMedia({ colorScheme: theme });
    if (index > 0 && !outcome.busy) await guide.settle();
    await page.screenshot({ path: path.join(guide.folder, picture) }).then(() => outcome.pictures.push(picture), note);
  }
  outcome.faults.push(...errors.splice(0).filter((line) => !stop.expectedErrors?.test(line)));
  outcome.mayTryAgain = outcome.faults.length === 0 && failures.some(mayTryAgain);
  outcome.faults.unshift(...failures.map(String));
  return outcome;
}

/** Signs in on a new station, and makes stops of one role there. */
export async function* visitAll(stops: PlannedStop[], station: Station, options: TourOptions): AsyncGenerator<Outcome> {
  const { role } = stops[0]!;
  const { server, phone } = station;
  const { page } = phone;
  const settle = watchPage(page);
  try {
    await page.goto('/');
    await followThemeOfPhone(page);
    await (role ? enterApp(page, sceneOf(server, role).account) : untilStored(page));
    await settle();
  } catch (failure) {
    const faults = [`Tur terhenti: ${String(failure)}`, ...phone.errors];
    const outcome = { role, addresses: [], pictures: [], faults, busy: false, mayTryAgain: mayTryAgain(failure) };
    yield* stops.map(({ title }) => ({ ...outcome, title }));
    return;
  }
  for (const stop of stops) yield await visit(stop, { ...options, ...station, settle });
}
