import type { CDPSession, Page } from 'playwright-core';

import { timeLimit } from '../time-limit';

/**
 * Waits for what a page will tell once it shows something, but not for ever. A tap has a shorter limit, so that a missing
 * button is named as the reason.
 */
export const untilShown = <T>(shown: Promise<T>, what: string): Promise<T> =>
  Promise.race([shown, timeLimit(70, `Never shown: ${what}`)]);

/** Runs in the page: the page's clock at the first frame that shows a text. */
function frameWith(text: string): Promise<number> {
  return new Promise((resolve) => {
    // A timer set inside a frame runs once that frame is painted. `innerText` would force a layout of its own.
    const look = () =>
      document.body.textContent.includes(text)
        ? setTimeout(() => resolve(performance.now()))
        : requestAnimationFrame(look);
    requestAnimationFrame(look);
  });
}

/** Milliseconds from the start of loading an address until it shows a text. */
export async function timeToOpen(page: Page, address: string, text: string): Promise<number> {
  await page.goto(address, { waitUntil: 'commit' });
  await page.waitForFunction(() => document.body);
  return untilShown(page.evaluate(frameWith, text), text);
}

/**
 * Milliseconds from the last tap or key of an action until the page shows a text that it did not have before. It is
 * measured inside the page, so the time that the action takes to find its button does not count.
 */
export const timeToAnswer = (page: Page, action: () => Promise<unknown>, text: string): Promise<number> =>
  untilShown(inputToFrame(page, action, text), text);

async function inputToFrame(page: Page, action: () => Promise<unknown>, text: string): Promise<number> {
  const lastInput = await page.evaluateHandle((awaited) => {
    if (document.body.textContent.includes(awaited)) throw new Error(`Shown before the action: ${awaited}`);
    const input = { at: performance.now() };
    for (const type of ['pointerup', 'keydown', 'input']) addEventListener(type, (e) => (input.at = e.timeStamp), true);
    return input;
  }, text);
  const [shownAt] = await Promise.all([page.evaluate(frameWith, text), action()]);
  return shownAt - (await lastInput.evaluate(({ at }) => at));
}

/** Milliseconds from the last answer to any of these paths until the page shows a text. */
export function sinceAnswer(page: Page, paths: readonly string[], text: string): Promise<number> {
  const shown = page.evaluate(
    async ([asked, awaited]) => {
      while (!document.body.textContent.includes(awaited)) await new Promise(requestAnimationFrame);
      const shownAt = performance.now();
      const answers = performance
        .getEntriesByType('resource')
        .filter(({ name }) => asked.some((path) => name.includes(path)));
      return shownAt - Math.max(...answers.map((one) => (one as PerformanceResourceTiming).responseEnd));
    },
    [paths, text] as const,
  );
  return untilShown(shown, text);
}

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  /** When it began, in microseconds. */
  ts: number;
  dur?: number;
  /** Microseconds of processor time. */
  tdur?: number;
  args: { name?: string };
}

/** What runs script. They stand within one another, and in a task. */
const SCRIPT = ['FunctionCall', 'EvaluateScript', 'RunMicrotasks', 'v8.callFunction'];
const TASK = 'RunTask';

/** The processor time of the script in each task of a thread. */
function scriptOfTasks(events: readonly TraceEvent[]): number[] {
  const tasks: number[] = [];
  let scriptEnd = 0;
  for (const { name, ts, dur = 0, tdur = 0 } of [...events].sort((a, b) => a.ts - b.ts)) {
    if (name === TASK) tasks.push(0);
    else if (tasks.length > 0 && ts >= scriptEnd) {
      tasks[tasks.length - 1]! += tdur / 1000;
      scriptEnd = ts + dur;
    }
  }
  return tasks;
}

/**
 * Milliseconds of script in the page's longest task during an action and shortly after it, as processor time: other programs
 * on the machine hardly change that.
 */
export async function longestTask(page: Page, action: () => Promise<unknown>): Promise<number> {
  const session = await page.context().newCDPSession(page);
  const events: TraceEvent[] = [];
  session.on('Tracing.dataCollected', ({ value }) => void events.push(...(value as unknown as TraceEvent[])));
  await session.send('Tracing.start', {
    transferMode: 'ReportEvents',
    traceConfig: {
      excludedCategories: ['*'],
      includedCategories: ['devtools.timeline', 'disabled-by-default-devtools.timeline'],
    },
  });
  await action();
  await page.waitForTimeout(200);
  const complete = new Promise((resolve) => session.once('Tracing.tracingComplete', resolve));
  await session.send('Tracing.end');
  await complete;
  await session.detach();

  const threads = events.filter(({ args }) => args.name === 'CrRendererMain');
  return threads
    .flatMap(({ pid, tid }) =>
      scriptOfTasks(
        events.filter((one) => one.pid === pid && one.tid === tid && (one.name === TASK || SCRIPT.includes(one.name))),
      ),
    )
    .reduce((longest, one) => Math.max(longest, one), 0);
}

/** Milliseconds of script that the page runs during an action. */
export async function scriptTime(page: Page, action: () => Promise<unknown>): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  const seconds = async () =>
    (await session.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'ScriptDuration')!.value;
  const before = await seconds();
  await action();
  const spent = (await seconds()) - before;
  await session.detach();
  return spent * 1000;
}

/** The part of Playwright's inside that `unrecorded` needs. It has no public way to do this. */
interface PageInside {
  _connection: { toImpl: (page: Page) => { delegate: { _mainFrameSession: { _client: CDPSession } } } };
}

/**
 * Runs an action while Playwright doesn't record the page's requests. For that record the page's own thread copies and
 * decodes each answer a second time, which no user's browser does, and which counts for an answer of many megabytes.
 */
export async function unrecorded<T>(page: Page, action: () => Promise<T>): Promise<T> {
  const session = (page as unknown as PageInside)._connection.toImpl(page).delegate._mainFrameSession._client;
  await session.send('Network.disable');
  try {
    return await action();
  } finally {
    await session.send('Network.enable');
  }
}

/** Megabytes that the page's scripts hold on to, after the garbage is collected. */
export async function heapMb(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  await session.detach();
  return usedSize / 1e6;
}

/** The middle one of several measurements. Other programs can hold up the browser once, but hardly every time. */
export async function median(rounds: number, measure: (round: number) => Promise<number>): Promise<number> {
  const values: number[] = [];
  for (let round = 0; round < rounds; round++) values.push(await measure(round));
  return values.sort((a, b) => a - b)[Math.floor(rounds / 2)]!;
}
