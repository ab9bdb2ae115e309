import { readFile } from '../files/index.web';
import { createQueue } from '../queue';
import { STORE } from './store';
import type { IsAtHand, Recognize } from './types';
import type { Answer, Question } from './worker';

/** The worker holds far more memory than the rest of the app, so it ends when it has nothing to do. */
const IDLE_MS = 3 * 60_000;
/** Includes fetching its 30 MB on a slow network. */
const LIMIT_MS = 3 * 60_000;

const inTurn = createQueue();
let worker: Worker | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;

function stop(): void {
  worker?.terminate();
  worker = undefined;
}

function ask(question: Question): Promise<Answer> {
  const asked = (worker ??= new Worker('/@ocr/worker.js', { type: 'module' }));
  clearTimeout(timer);
  return new Promise((resolve) => {
    timer = setTimeout(() => resolve({ failure: 'The recogniser did not answer.' }), LIMIT_MS);
    asked.onmessage = ({ data }: MessageEvent<Answer>) => resolve(data);
    asked.onerror = () => resolve({ failure: 'The recogniser could not be started.' });
    asked.postMessage(question);
  });
}

export const isRecogniserAtHand: IsAtHand = () => caches.has(STORE);

export const recognize: Recognize = (uri, subject) =>
  inTurn(async () => {
    const answer = await ask({ picture: await readFile(uri), subject });
    clearTimeout(timer);
    if ('failure' in answer) {
      // The next question starts afresh: the network may be back by then.
      stop();
      throw new Error(answer.failure);
    }
    timer = setTimeout(stop, IDLE_MS);
    return answer;
  });
