import { runInThisContext } from 'node:vm';

const { getSync } = jest.requireActual<{ getSync: () => { fileName: string }[] }>('./stack-trace.cjs');

test.each(['/home/eko/dorirur (1)/a.js', 'C:\\Users\\eko\\dorirur (1)\\a.js'])('a caller in %s', (filename) => {
  const call = runInThisContext('(run) => run()', { filename }) as (run: typeof getSync) => ReturnType<typeof getSync>;
  expect(call(getSync)).toContainEqual({ fileName: filename });
});
