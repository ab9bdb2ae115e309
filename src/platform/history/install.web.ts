/*
 * Keeps the browser's history and the app in order.
 *
 * The router gives the browser 100 ms for a step back. Then it writes the new address, and takes the step, when that
 * comes, for the user's own: it rebuilds all screens from the old address. So on a slow browser, changes to the history
 * wait here until the step is done, and the router isn't told of that late step.
 *
 * The user's own step back belongs to what lies over the screen, as on a phone. Where the browser doesn't let the page
 * hold that step, it is taken back, and the router isn't told of it either.
 */

/** The Navigation API, which older browsers lack. */
interface PageNavigation extends EventTarget {
  currentEntry: { index: number };
}

interface NavigateEvent extends Event {
  navigationType: string;
  /** False for the router's own steps through the history. */
  userInitiated: boolean;
  destination: { index: number };
}

const { navigation } = globalThis as unknown as { navigation?: PageNavigation };

const holders: (() => void)[] = [];

/** Has the user's steps back call `onBack` instead of leaving the screen. Returns the function that ends it. */
export function holdBack(onBack: () => void): () => void {
  holders.push(onBack);
  return () => void holders.splice(holders.indexOf(onBack), 1);
}

/** React Native's modals: sheets, dialogs, the camera. The Escape key closes the uppermost. */
function closeTopLayer(): void {
  document.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape' }));
}

/** What the user's next step back does instead of leaving the screen. */
function takerOfBack(): (() => void) | undefined {
  // A layer that is still appearing or fading out counts too: the screen under it must not answer.
  return document.querySelector('[aria-modal="true"]') ? closeTopLayer : holders.at(-1);
}

/** A step that leads nowhere is never reported. */
const PATIENCE_MS = 5000;

const waiting: (() => void)[] = [];
/** Is set while a step is under way. */
let stepTimer: ReturnType<typeof setTimeout> | undefined;

function finishStep(): void {
  clearTimeout(stepTimer);
  stepTimer = undefined;
  // One of the waiting changes may be another step, and the rest then waits again.
  for (const change of waiting.splice(0)) whenStill(change);
}

function whenStill(change: () => void): void {
  if (stepTimer === undefined) change();
  else waiting.push(change);
}

const go = history.go.bind(history);
history.go = (steps) =>
  whenStill(() => {
    stepTimer = setTimeout(finishStep, PATIENCE_MS);
    go(steps);
  });

for (const name of ['pushState', 'replaceState'] as const) {
  const write = history[name].bind(history);
  history[name] = (...entry) => whenStill(() => write(...entry));
}

navigation?.addEventListener('navigate', (event) => {
  const { navigationType, userInitiated, destination, cancelable } = event as NavigateEvent;
  if (navigationType !== 'traverse' || !userInitiated || !cancelable) return;
  const taker = destination.index < navigation.currentEntry.index ? takerOfBack() : undefined;
  if (!taker) return;
  event.preventDefault();
  // Until this event is over, the browser would count a step that the taker makes from where the held one led.
  setTimeout(taker);
});

let cameFrom: number | undefined;
navigation?.addEventListener('currententrychange', (event) => {
  cameFrom = (event as Event & { from: { index: number } }).from.index;
});

/** How many entries the step that was just made went back. */
const stepsBack = () => (navigation && cameFrom !== undefined ? cameFrom - navigation.currentEntry.index : 1);

let takingBack = false;

addEventListener('popstate', (event) => {
  const steps = stepTimer === undefined ? stepsBack() : 0;
  const taker = steps > 0 ? takerOfBack() : undefined;
  if (taker) {
    event.stopImmediatePropagation();
    takingBack = true;
    history.go(steps);
    taker();
    return;
  }
  if (waiting.length > 0 || takingBack) event.stopImmediatePropagation();
  takingBack = false;
  finishStep();
});
