import { mkdtempSync, rmSync } from 'node:fs';
import { availableParallelism, loadavg, tmpdir } from 'node:os';
import path from 'node:path';

import type { BrowserContext } from 'playwright-core';

import { startServer } from '../../../server';
import { buildSite } from '../bundle';
import { ROOT, WEB_APP } from '../paths';
import { ALL_PERMISSIONS, openPhone } from '../phone';
import { watchPage } from '../settle';
import { accountOf, enterApp } from '../steps';
import { timeLimit } from '../time-limit';
import type { Bench, Figure } from './bench';

const amount = (value: number, unit: string) => `${value.toFixed(value < 20 && value % 1 !== 0 ? 1 : 0)} ${unit}`;

function report({ what, value, unit = 'ms', goal }: Figure, longestTask?: number): void {
  const verdict = goal === undefined ? '' : `${value <= goal ? '✓' : '✗'} goal ${amount(goal, unit)}`;
  const task = longestTask === undefined ? '' : `longest task ${amount(longestTask, 'ms').padStart(7)}  `;
  console.log(`  ${what.padEnd(58)} ${amount(value, unit).padStart(10)}  ${task}${verdict}`.trimEnd());
}

/** Follows the tasks of all pages. Returns a function that gives the longest one since it was last asked. */
async function watchTasks(context: BrowserContext): Promise<() => number> {
  let longest = 0;
  await context.exposeFunction('noteTask', (ms: number) => void (longest = Math.max(longest, ms)));
  await context.addInitScript(() => {
    const { noteTask } = globalThis as unknown as { noteTask: (ms: number) => void };
    new PerformanceObserver((list) => list.getEntries().forEach(({ duration }) => noteTask(duration))).observe({
      type: 'longtask',
    });
  });
  return () => {
    const found = longest;
    longest = 0;
    return found;
  };
}

/** What went wrong, without the browser's own log of many pages. */
function reason(failure: unknown): string {
  const [message = ''] = String(failure).split('\nBrowser logs:');
  return message.split('\n').slice(0, 3).join('\n    ');
}

async function measure({ role = 'YANTEK', testPage, run, ...bench }: Bench, interpret: boolean): Promise<void> {
  const site = mkdtempSync(path.join(tmpdir(), 'dorirur-'));
  if (testPage) await buildSite(path.join(ROOT, testPage), site);
  const server = await startServer({ data: 'demo', webRoot: testPage ? site : WEB_APP, ...bench.server });
  const { context, page, errors, close } = await openPhone(server.url, {
    permissions: ALL_PERMISSIONS,
    optimise: true,
    interpret,
  });
  const account = accountOf(server, role ?? 'YANTEK');
  const settle = watchPage(page);

  async function signInAndRun(): Promise<void> {
    context.setDefaultTimeout(60_000);
    // The phone's stack doesn't freeze the screen right under the shown one.
    if (interpret) await context.addInitScript(() => Object.assign(globalThis, { leavesNextScreenLive: true }));
    const longestTask = interpret ? await watchTasks(context) : undefined;
    await page.goto('/');
    if (role && !testPage) await enterApp(page, account);
    await settle();
    longestTask?.();
    await run({ server, account, context, page, settle, report: (figure) => report(figure, longestTask?.()) });
  }
  try {
    await Promise.race([signInAndRun(), timeLimit(600, 'It took more than 10 minutes')]);
  } finally {
    for (const line of new Set(errors)) console.log(`  ! ${line}`);
    await close();
    await server.close();
    rmSync(site, { recursive: true });
  }
}

/**
 * Runs the benches that the command line names, one at a time. A missed goal is printed, and is no failure. With
 * --interpreter the browser works like the phone: it compiles no script and leaves a covered screen live. Each figure then
 * comes with the longest task since the figure before it, preparations included: a cheap phone takes about five times as long.
 */
export async function main(files: Record<string, { benches: Bench[] }>): Promise<boolean> {
  const interpret = process.argv.includes('--interpreter');
  const wishes = process.argv.slice(2).filter((word) => !word.startsWith('--'));
  const chosen = Object.entries(files)
    .flatMap(([file, { benches }]) => benches.map((bench) => ({ ...bench, name: `${file}: ${bench.name}` })))
    .filter(({ name }) => wishes.length === 0 || wishes.some((wish) => name.includes(wish)));
  if (chosen.length === 0) throw new Error(`There is no bench for ${wishes.join(', ')}`);

  let allRan = true;
  for (const bench of chosen) {
    console.log(`\n${bench.name}`);
    await measure(bench, interpret).catch((failure: unknown) => {
      console.log(`  ✗ Not finished: ${reason(failure)}`);
      allRan = false;
    });
  }
  console.log(`\nLoad of the machine: ${loadavg()[0]!.toFixed(1)} on ${availableParallelism()} cores.`);
  return allRan;
}
