import { readdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

import { fileFaults, files } from './index.node';
import { filesContract } from './test-contract';

afterEach(() => fileFaults.clear());

test.each(filesContract)('$title', async ({ run, expected }) => {
  expect(await run(files)).toEqual(expected);
});

test('a write that breaks off leaves the old file and no trace of its own', async () => {
  const folder = `${files.documents}putus/`;
  await files.writeText(`${folder}a.json`, 'lama');
  fileFaults.add(/^rename /, new Error('disk penuh'));
  await expect(files.writeText(`${folder}a.json`, 'baru')).rejects.toThrow('disk penuh');
  // As when the app is killed: nobody clears up.
  fileFaults.add(/^remove /);
  await expect(files.copy(`${folder}a.json`, `${folder}b.json`)).rejects.toThrow('disk penuh');
  expect(await files.list(folder)).toEqual(['a.json']);
  expect(await files.readText(`${folder}a.json`)).toBe('lama');

  // What a killed app left behind is used up by the next try, also by two at once.
  fileFaults.clear();
  await Promise.all([1, 2].map(() => files.copy(`${folder}a.json`, `${folder}b.json`)));
  expect(readdirSync(fileURLToPath(folder))).toEqual(['a.json', 'b.json']);
});
