// The end of a story: all has arrived, the phone has been left alone, and everybody looks at it.
import { QK_INSPEKSI } from '@/features/inspeksi-rutin/data/kunci';
import { setAppState } from '@/platform/app-state/index.node';
import { revalidateSessionNow } from '@/shared/auth/revalidation';
import { sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { GIVEN_UP } from '@/shared/mutation-queue/row';
import { MINUTE_MS, SECOND_MS } from '@/shared/util/durasi';
import { queryClient } from '@/start/query-client';
import { startServices } from '@/start/services';

import { colleagueActs } from './colleagues';
import { repairRefused } from './decisions';
import { differences } from './differences';
import { openScreens, visit, type Screens } from './look';
import { moveClock, pass } from './time';
import { deliverEverything, random, setSignal, signInAs, tell } from './world';

/** What goes by itself within seconds isn't a fault. The photos of findings are read again after ten. */
const SOON_MS = 12 * SECOND_MS;
/** Without a signal, the phone only reads what it has. */
const SOON_WITHOUT_SIGNAL_MS = 4 * SECOND_MS;
/** Large lists are read again only after five minutes, and the queues of tasks after ten. */
const LISTS_STAY_MS = 11 * MINUTE_MS;

/** A list of theirs holds what was done at them until it is read again, even if that was cancelled or returned since. */
const DUE_SUBSTATIONS = /Antrean inspeksi( lacks |\.)(gardu|ukur):/;

/** A running patrol asks each minute what has become of its results. */
const RUNNING_PATROL = /Patroli berjalan\./;

/** The other inspections of the same substation are read again when their reader comes back to the page. */
const OTHER_INSPECTIONS = /Inspeksi Gardu [\w-]+\.detail\.riwayat/;

/** Tells what somebody sees with a signal, and after a restart without one. */
async function tellSeen(username: string, screens: Screens): Promise<void> {
  // The manager may have changed the role. The app asks for that by itself, but on a busy machine perhaps only after the look.
  await revalidateSessionNow();
  await pass(SOON_MS);
  tell({ username, seen: await screens.see() });
  screens.close();

  setSignal(false);
  queryClient.clear();
  const screensWithout = openScreens();
  await pass(SOON_WITHOUT_SIGNAL_MS);
  tell({ username: `${username} tanpa sinyal`, seen: await screensWithout.see() });
  screensWithout.close();
  setSignal(true);
}

/** What somebody does while he watches must soon stand on the screens, as if all had just been read. */
async function tellStale(username: string, screens: Screens): Promise<void> {
  await pass(SOON_MS);
  const seen = await screens.see();
  await queryClient.invalidateQueries();
  await pass(SECOND_MS);
  const stale = differences({ [username]: seen }, { [username]: await screens.see() }).filter(
    (one) => ![DUE_SUBSTATIONS, RUNNING_PATROL, OTHER_INSPECTIONS].some((place) => place.test(one)),
  );
  if (stale.length > 0) tell({ wrong: `not read again after the own work: ${stale.join(', ')}` });
}

/** Tells what each user sees who signs in now. A new phone gets the time of the old one. */
export async function lookAround(users: readonly string[], clock: number): Promise<void> {
  moveClock(clock - Date.now());
  startServices();
  for (const username of users) {
    await signInAs(username);
    await tellSeen(username, openScreens());
  }
}

interface Ending {
  /** In the end the phone's clock is right, and later than all that was recorded with a wrong one. */
  rightTime: number;
  users: readonly string[];
  waiting: () => Promise<unknown[]>;
  /** What the signed-in user does before he opens the screens. */
  workWithoutScreens: () => Promise<void>;
  /** What the signed-in user does while he has the screens open, one thing after the other. */
  lastWork: readonly (() => Promise<void>)[];
}

/**
 * Delivers everything while one user has the screens open and works, and tells what that one sees when the app returns to the
 * front some minutes later. Then the others look.
 */
export async function comeToRest({ rightTime, users, waiting, workWithoutScreens, lastWork }: Ending): Promise<void> {
  moveClock(rightTime - Date.now());
  startServices();
  const watching = random.pick(users);
  const others = users.filter((username) => username !== watching);
  for (const username of [...others, watching]) {
    await deliverEverything(username, waiting);
    while (await repairRefused()) await deliverEverything(username, waiting);
  }
  // What one of them has taken out, or has kept waiting with an edit that was refused, is up to its author again.
  for (const username of [...others, watching]) await deliverEverything(username, waiting);
  await workWithoutScreens();
  const screens = openScreens();
  await pass(SOON_MS);
  for (const work of lastWork) {
    await work();
    await deliverEverything(watching, waiting);
    await tellStale(watching, screens);
  }
  // A result is refused when its patrol has ended on the officer's other phone. Until he decides, only this phone shows it.
  while (await repairRefused()) await deliverEverything(watching, waiting);
  for (let deeds = 0; deeds < 8; deeds++) {
    await colleagueActs();
    await pass(random.pick([SECOND_MS, 10 * SECOND_MS]));
  }

  // In the background, a phone holds the timers.
  setAppState('background');
  moveClock(LISTS_STAY_MS);
  setAppState('active');
  // The history of patrols isn't read on the return to the app, but when its screen is opened.
  void queryClient.invalidateQueries({ queryKey: QK_INSPEKSI.daftar });
  // So is a patrol that goes on after the officer has continued it on his other phone.
  await visit('Patroli berjalan');
  const clock = Date.now();
  await tellSeen(watching, screens);
  await lookAround(others, clock);
  const refused = await getDb().all<{ resource_id: string }>(
    `SELECT resource_id FROM mutation_queue WHERE status IN ${sqlList(GIVEN_UP)}`,
  );
  tell({ clock, refused: refused.map((row) => row.resource_id) });
}
