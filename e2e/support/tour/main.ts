/*
 * Visits the app's stops on several phones side by side, either for pictures to look at or as a
 * plain test. The command line chooses the stops, role and screen; the stops are split into lists,
 * one per phone, and workers empty that shared queue. An outcome is printed once it is final. The
 * answer is true only if no stop had a fault and no route is without a stop.
 */
import { mkdirSync, rmSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import path from 'node:path';
import { parseArgs } from 'node:util';

import { startServer } from '../../../server';
import { ROLES } from '../../../server/accounts/roles';
import { CACHE } from '../paths';
import { SCREEN, SMALL_SCREEN } from '../phone';
import { isPatient } from '../time-limit';
import { allStops, divideAmongPhones, plannedAddress, routesWithoutStop, stopsFor } from './plan';
import { writeContactSheets } from './sheet';
import type { Outcome, PlannedStop, Stop } from './stop';
import { visitAll, type TourOptions } from './visit';

const FOLDER = path.join(CACHE, 'tour');

const LOOK: TourOptions = {
  folder: FOLDER,
  screen: SCREEN,
  themes: ['dark', 'light'],
  scale: 1.5,
  motion: true,
  pictures: true,
};
const TEST: TourOptions = {
  folder: FOLDER,
  screen: SCREEN,
  themes: ['dark'],
  scale: 1,
  motion: false,
  pictures: false,
};

/** In `npm test` the journeys run beside the tour. With this share of the cores, both end at about the same time. */
const PHONES_AT_ONCE = Math.max(2, Math.floor(availableParallelism() * 0.5));

function report({ title, faults }: Outcome): void {
  console.log(`${faults.length > 0 ? '✗' : '✓'} ${title}`);
  // Equal faults are told once, and the pattern indents every line of a fault that has several.
  for (const fault of new Set(faults)) console.log(fault.replace(/^/gm, '    '));
}

/** One more ends the tour of `npm test`: a hundred stops that wait for what never comes would take hours. */
const MOST_IN_VAIN = 2;

async function visitSideBySide(stops: PlannedStop[], options: TourOptions): Promise<Outcome[]> {
  const waiting = divideAmongPhones(stops);
  const outcomes: Outcome[] = [];
  const retried = new Set<string>();
  const inVain: string[] = [];
  let giveUp: (failure: Error) => void;
  // This promise can only reject, which ends the race below while other phones are still at work.
  const givenUp = new Promise<never>((_, reject) => (giveUp = reject));

  function receive(outcome: Outcome): void {
    const { title, faults } = outcome;
    if (outcome.inVain) inVain.push(title);
    // Second tries count too: one stop that waits in vain twice and another that does so once make
    // three, which is over the limit.
    if (isPatient && inVain.length > MOST_IN_VAIN)
      giveUp(new Error(`The tour ends here. In vain waited: ${inVain.join(', ')}`));
    if (outcome.mayTryAgain && !retried.has(title)) {
      console.log(`⚠ Tried once more: ${title}\n${faults.join('\n')}`);
      retried.add(title);
      // The first outcome is dropped, and the stop queues again as a list of its own. The worker
      // that adds it looks at the queue once more before it ends, so the list is taken even if the
      // others have finished.
      waiting.push(stops.filter((stop) => stop.title === title));
    } else {
      report(outcome);
      outcomes.push(outcome);
    }
  }

  async function work(): Promise<void> {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      for await (const outcome of visitAll(next, options)) receive(outcome);
    }
  }

  await Promise.race([Promise.all(Array.from({ length: PHONES_AT_ONCE }, work)), givenUp]);
  if (retried.size > 0) console.log(`\n⚠ Tried twice, after a wait in vain:\n  ${[...retried].join('\n  ')}`);
  const place = (outcome: Outcome) => stops.findIndex(({ title }) => title === outcome.title);
  // Outcomes arrive as phones finish, so they are put back in the order of the stops.
  return outcomes.sort((a, b) => place(a) - place(b));
}

/** Runs the tour that the command line asks for, and tells whether all went well. */
export async function main(files: Record<string, { stops: Stop[] }>): Promise<boolean> {
  const { values, positionals: wishes } = parseArgs({
    options: { role: { type: 'string' }, small: { type: 'boolean' }, test: { type: 'boolean' } },
    allowPositionals: true,
  });
  const role = ROLES.find((name) => name === values.role?.toUpperCase());
  if (values.role && !role) throw new Error(`The roles are ${ROLES.join(', ')}`);

  const all = allStops(files);
  const server = await startServer({ data: 'demo' });
  const planned = all.map((stop) => plannedAddress(stop, server));
  // A planned stop that two wishes match is the same object in both results, so the set keeps it
  // once.
  const chosen = wishes.length > 0 ? [...new Set(wishes.flatMap((wish) => stopsFor(wish, all, server)))] : all;
  await server.close();
  if (chosen.length === 0) throw new Error(`There is no stop for ${wishes.join(', ')}`);

  // Comes after the checks, so that a wrong role or wish leaves the last pictures in place.
  rmSync(FOLDER, { recursive: true, force: true });
  mkdirSync(FOLDER, { recursive: true });
  // A stop whose role is null keeps it, whatever role was asked for.
  const stops = chosen.map((stop) => ({ ...stop, role: stop.role && (role ?? stop.role) }));
  const options = { ...(values.test ? TEST : LOOK), ...(values.small && { screen: SMALL_SCREEN }) };
  const outcomes = await visitSideBySide(stops, options);

  // On a full tour, the visited addresses also cover stops whose planned address was empty.
  const reached = wishes.length > 0 ? [] : outcomes.flatMap(({ addresses }) => addresses);
  const without = routesWithoutStop([...planned, ...reached]);
  if (without.length > 0) console.log(`\n✗ Routes without a stop in e2e/tour/:\n  ${without.join('\n  ')}`);
  const sheets = values.test ? [] : await writeContactSheets(outcomes, options);
  console.log([`\nPictures: ${FOLDER}`, ...sheets].join('\n  '));
  return without.length === 0 && outcomes.every(({ faults }) => faults.length === 0);
}
