import { mkdtempSync, rmSync } from 'node:fs';
import { availableParallelism, loadavg, tmpdir } from 'node:os';
import path from 'node:path';

import { startServer } from '../../../server';
import { buildSite } from '../bundle';
import { ROOT, WEB_APP } from '../paths';
import { ALL_PERMISSIONS, openPhone } from '../phone';
import { watchPage } from '../settle';
import { accountOf, enterApp } from '../steps';
import type { Bench, Figure } from './bench';

const amount = (value: number, unit: string) => `${value.toFixed(value < 20 && value % 1 !== 0 ? 1 : 0)} ${unit}`;

function report({ what, value, unit = 'ms', goal }: Figure): void {
  const verdict = goal === undefined ? '' : `${value <= goal ? '✓' : '✗'} target ${amount(goal, unit)}`;
  console.log(`  ${what.padEnd(58)} ${amount(value, unit).padStart(10)}  ${verdict}`.trimEnd());
}

async function measure({ role = 'YANTEK', testPage, run, ...bench }: Bench): Promise<void> {
  const site = mkdtempSync(path.join(tmpdir(), 'dorirur-'));
  if (testPage) await buildSite(path.join(ROOT, testPage), site);
  const server = await startServer({ data: 'demo', webRoot: testPage ? site : WEB_APP, ...bench.server });
  const { context, page, errors, close } = await openPhone(server.url, {
    permissions: ALL_PERMISSIONS,
    optimise: true,
  });
  try {
    context.setDefaultTimeout(60_000);
    const account = accountOf(server, role ?? 'YANTEK');
    const settle = watchPage(page);
    await page.goto('/');
    if (role && !testPage) await enterApp(page, account);
    await settle();
    await run({ server, account, context, page, settle, report });
  } finally {
    for (const line of new Set(errors)) console.log(`  ! ${line}`);
    await close();
    await server.close();
    rmSync(site, { recursive: true });
  }
}

/** Runs the benches that the command line names, one at a time. A missed goal is printed, and is no failure. */
export async function main(files: Record<string, { benches: Bench[] }>): Promise<boolean> {
  const wishes = process.argv.slice(2);
  const chosen = Object.entries(files)
    .flatMap(([file, { benches }]) => benches.map((bench) => ({ ...bench, name: `${file}: ${bench.name}` })))
    .filter(({ name }) => wishes.length === 0 || wishes.some((wish) => name.includes(wish)));
  if (chosen.length === 0) throw new Error(`Tidak ada pengukuran untuk: ${wishes.join(', ')}`);

  let allRan = true;
  for (const bench of chosen) {
    console.log(`\n${bench.name}`);
    await measure(bench).catch((failure: unknown) => {
      console.log(`  ✗ Tidak selesai: ${String(failure)}`);
      allRan = false;
    });
  }
  console.log(`\nBeban mesin: ${loadavg()[0]!.toFixed(1)} pada ${availableParallelism()} inti.`);
  return allRan;
}
