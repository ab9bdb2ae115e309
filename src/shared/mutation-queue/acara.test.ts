import { stopClock } from '@/testing/clock';

import { emitRecordChanged, followRecordChanges } from './acara';

test('whoever follows the changes reads once for those that come together, and once more for those that come meanwhile', async () => {
  stopClock();
  const read = jest.fn(() => new Promise((resolve) => setTimeout(resolve, 50)));
  const stop = followRecordChanges(({ resourceType }) => resourceType === 'temuan', read);
  const change = (resourceType = 'temuan') => emitRecordChanged({ resourceType, resourceId: 'a', where: 'server' });
  const timesAfter = async (ms: number) => {
    await jest.advanceTimersByTimeAsync(ms);
    return read.mock.calls.length;
  };

  change('gangguan');
  expect(await timesAfter(0)).toBe(0);
  for (let row = 0; row < 20; row++) change();
  expect(await timesAfter(0)).toBe(1);
  for (let row = 0; row < 20; row++) change();
  expect(await timesAfter(1000)).toBe(2);

  change();
  expect(await timesAfter(0)).toBe(3);
  change();
  stop();
  expect(await timesAfter(1000)).toBe(3);
  jest.useRealTimers();
});
