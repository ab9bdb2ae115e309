import { createQueueWorker } from './queue-worker';

test('the background task ends only after the turn that it has asked for, when another one was still running', async () => {
  const ends: (() => void)[] = [];
  const deliver = () => new Promise<void>((resolve) => ends.push(resolve));
  const worker = createQueueWorker({ foregroundMs: 60_000, backgroundMs: 60_000, deliver });
  const stop = worker.start();
  worker.kick();
  const ended = jest.fn();
  const task = worker.tickSekali().then(ended);

  ends[0]!();
  await new Promise((resolve) => setImmediate(resolve));
  expect([ends.length, ended.mock.calls.length]).toEqual([2, 0]);
  ends[1]!();
  await task;
  stop();
});
