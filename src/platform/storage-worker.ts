import { whenKept } from './kept-page';

/** Starts a worker in which a database runs. */
export function startStorageWorker(): Worker {
  const worker = new Worker('/@powersync/worker.js', { type: 'module' });
  whenKept(() => worker.terminate());
  return worker;
}
