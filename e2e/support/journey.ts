import { appendFileSync, mkdirSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import type { BrowserContext, Page } from 'playwright-core';

import { startServer, type StandIn } from '../../server';
import type { Role } from '../../server/accounts/roles';
import type { Feature } from '../../server/core/feature';
import { mayTryAgain } from './browser';
import { CACHE, WEB_APP } from './paths';
import { openPhone, type PhoneOptions } from './phone';
import { preparedProfile } from './prepared';
import { accountOf, untilInApp } from './steps';
import { LONGEST_S, timeLimit } from './time-limit';

const RECORDS = path.join(CACHE, 'journeys');

const REFUSED = /server responded with a status of 4\d\d|net::ERR_EMPTY_RESPONSE/;

export interface Journey {
  server: StandIn;
  /** Whose phone it is: an executor's, unless the journey's `as` names another role. */
  officer: StandIn['accounts'][number];
  /** The phone: what it stores outlives its pages. */
  context: BrowserContext;
  /** Shows the login, or the first screen when somebody is signed in. */
  page: Page;
  /** Opens the app on another person's phone, on which somebody of this role has signed in. */
  secondPhone: (as: Role) => Promise<Page>;
}

interface Options extends PhoneOptions {
  /** Whether the phone can draw maps, which most journeys only pass. By default it can't. */
  map?: boolean;
  /** Whether things move as on most phones. By default they don't: only journeys about moving things need that. */
  motion?: boolean;
  /**
   * Begins on a phone on which somebody of this role has signed in and synced. It is a copy of a phone on which a person
   * did so, which takes half the time of doing it again.
   */
  as?: Role;
  /**
   * The address at which the app is opened, for a journey that doesn't need the first screen. Null when the journey opens the
   * app itself: it may change the server before, or need an address that only the server tells.
   */
  at?: string | null;
  webRoot?: string;
  refusals?: boolean;
  /**
   * Fails at the first time-out, also in `npm test`. Journeys of the queues have no second try: what goes wrong every other time
   * there loses somebody's report.
   */
  firstTry?: boolean;
  /** What the server can do for this journey alone. */
  extra?: Feature;
}

type Walk = (journey: Journey) => Promise<void>;

async function walkOnce(title: string, walk: Walk, options: Options): Promise<void> {
  const {
    webRoot = WEB_APP,
    refusals = false,
    firstTry: _,
    extra,
    as,
    at = '/',
    map = false,
    motion = false,
    ...phoneOptions
  } = options;
  const record = path.join(RECORDS, title.replace(/\W+/g, '-'));
  for (const kind of ['png', 'log']) rmSync(`${record}.${kind}`, { force: true });

  const serverLines: string[] = [];
  const log = (line: string) => serverLines.push(`server: ${line}`);
  const server = await startServer({ data: 'demo', webRoot, extra, log });
  // The settings ask for the offline map, which takes the server seconds to draw. A journey that needs it switches it on.
  server.state.petaOffline = null;
  const officer = accountOf(server, as ?? 'YANTEK');
  const openAs = async (role?: Role) => {
    const profile = role && (await preparedProfile(server, accountOf(server, role)));
    return openPhone(server.url, { ...phoneOptions, map, motion, profile });
  };
  const first = await openAs(as);
  const { context, page } = first;
  const phones = [first];
  const secondPhone = async (role: Role) => {
    const phone = await openAs(role);
    phones.push(phone);
    return phone.page;
  };
  try {
    if (at !== null) {
      await page.goto(at);
      if (as) await untilInApp(page);
    }
    await walk({ server, officer, context, page, secondPhone });
    const reported = phones.flatMap((phone) => phone.errors);
    expect(reported.filter((line) => !(refusals && REFUSED.test(line)))).toEqual([]);
  } catch (failure) {
    mkdirSync(RECORDS, { recursive: true });
    writeFileSync(`${record}.log`, [...phones.flatMap((phone) => phone.lines), ...serverLines].join('\n'));
    const pages = phones.flatMap((phone) => phone.context.pages());
    for (const [at, open] of pages.entries())
      await open.screenshot({ path: `${record}${at || ''}.png`, timeout: 30_000 }).catch(() => {});
    throw failure;
  } finally {
    await Promise.all(phones.map((phone) => phone.close()));
    await server.close();
  }
}

/**
 * A test in which a person uses the built app on a phone, with a server of its own. It also fails when a page reports an
 * error, a refusal by the server or a lost answer included unless the journey is about `refusals`. A failed one leaves a
 * picture and the texts of console and server in .cache/journeys.
 */
export function journey(title: string, walk: Walk, options: Options = {}): void {
  test(title, async () => {
    const startedAt = performance.now();
    // Ends both tries before Jest does, which would leave the browser open and the picture untaken.
    const walkInTime: Walk = (scene) => {
      const left = LONGEST_S - (performance.now() - startedAt) / 1000;
      return Promise.race([walk(scene), timeLimit(left, `The journey took more than ${LONGEST_S / 60} minutes`)]);
    };
    try {
      await walkOnce(title, walkInTime, options);
    } catch (failure) {
      if (options.firstTry || !mayTryAgain(failure)) throw failure;
      process.stderr.write(`⚠ Tried once more: ${title}\n${String(failure)}\n`);
      appendFileSync(String(process.env.TRIED_AGAIN), `  ${title}\n`);
      await walkOnce(title, walkInTime, options);
    }
  });
}
