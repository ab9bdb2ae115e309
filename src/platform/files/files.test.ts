import { filesContract } from './test-contract';
import { fileFaults, files } from './index.node';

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
});
