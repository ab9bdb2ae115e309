import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';

import type { BrowserContext, Page } from 'playwright-core';

import { startServer, type StandIn } from '../../server';
import type { Feature } from '../../server/core/feature';
import { openBrowser } from './browser';

const ROOT = path.join(__dirname, '../..');
const RECORDS = path.join(ROOT, '.cache/journeys');

export const WEB_APP = path.join(ROOT, 'dist');

/**
 * What the browser says of every request while a journey has pulled the network, and of those that a server refuses. The
 * app calls one of them an error itself: that which opens the sync.
 */
const WITHOUT_NETWORK = /net::ERR_INTERNET_DISCONNECTED|PowerSync token fetch failed/;
const REFUSED = /server responded with a status of 4\d\d/;

export interface Journey {
  server: StandIn;
  /** Whose phone it is, signed in or not. */
  officer: StandIn['accounts'][number];
  /** The phone: what it stores outlives its pages. */
  context: BrowserContext;
  /** Shows the app's first screen. */
  page: Page;
}

interface Options {
  webRoot?: string;
  refusals?: boolean;
  /** What the server can do for this journey alone. */
  extra?: Feature;
}

/** Collects what the pages write to their console, and of that the errors. */
function listen(context: BrowserContext, expected: readonly RegExp[]): { lines: string[]; errors: string[] } {
  const lines: string[] = [];
  const errors: string[] = [];
  const note = (line: string, isError: boolean) => {
    lines.push(line);
    if (isError && !expected.some((pattern) => pattern.test(line))) errors.push(line);
  };
  context.on('console', (message) => {
    note(`${message.type()}: ${message.text()} (${message.location().url})`, message.type() === 'error');
  });
  context.on('weberror', (failure) => note(`uncaught: ${failure.error().stack}`, true));
  return { lines, errors };
}

/** Ends a journey before Jest does, which would leave its browser open and its picture untaken. */
async function timeLimit(): Promise<never> {
  await setTimeout(50_000, undefined, { ref: false });
  throw new Error('The journey took more than 50 s');
}

/**
 * A test in which a person uses the built app on a phone, with a server of its own. It also fails when a page reports an
 * error, a refusal by the server included unless the journey is about `refusals`. A failed one leaves a picture and the
 * console's text in .cache/journeys.
 */
export function journey(
  title: string,
  walk: (journey: Journey) => Promise<void>,
  { webRoot = WEB_APP, refusals = false, extra }: Options = {},
): void {
  test(title, async () => {
    const record = path.join(RECORDS, title.replace(/\W+/g, '-'));
    for (const kind of ['png', 'log']) rmSync(`${record}.${kind}`, { force: true });

    const server = await startServer({ data: 'demo', webRoot, extra });
    const officer = server.accounts.find(({ role }) => role === 'YANTEK')!;
    const browser = await openBrowser();
    try {
      const context = await browser.newContext({
        baseURL: server.url,
        viewport: { width: 412, height: 915 },
        hasTouch: true,
        isMobile: true,
        locale: 'id-ID',
        timezoneId: 'Asia/Makassar',
      });
      context.setDefaultTimeout(15_000);
      const { lines, errors } = listen(context, refusals ? [WITHOUT_NETWORK, REFUSED] : [WITHOUT_NETWORK]);
      const page = await context.newPage();
      try {
        await page.goto('/');
        await Promise.race([walk({ server, officer, context, page }), timeLimit()]);
        expect(errors).toEqual([]);
      } catch (failure) {
        mkdirSync(RECORDS, { recursive: true });
        writeFileSync(`${record}.log`, lines.join('\n'));
        await page.screenshot({ path: `${record}.png` }).catch(() => {});
        throw failure;
      }
    } finally {
      await browser.close();
      await server.close();
    }
  });
}
