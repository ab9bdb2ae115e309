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

test('files are read in the order in which they are asked for, whatever their size', async () => {
  const [large, small] = [`${files.cache}large.jpg`, `${files.cache}small.jpg`];
  await files.writeBytes(large, new Uint8Array(30_000_000));
  await files.writeBytes(small, new Uint8Array(1));
  const done: string[] = [];
  await Promise.all(
    [large, small].map(async (uri) => {
      await files.info(uri);
      await files.readBytes(uri);
      done.push(uri);
    }),
  );
  expect(done).toEqual([large, small]);
});

test('a removal takes along nothing that is put into its folder after it', async () => {
  const folder = `${files.documents}draft/`;
  await files.writeText(`${folder}lama.jpg`, 'lama');
  await Promise.all([files.remove(folder), files.writeText(`${folder}baru.jpg`, 'baru')]);
  expect(await files.list(folder)).toEqual(['baru.jpg']);
});
