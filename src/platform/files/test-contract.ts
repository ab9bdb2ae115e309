import { reasonOf, type ContractCase } from '../test-case';
import type { Files } from './types';

/** A case with a folder of its own. */
function inFolder(
  title: string,
  run: (files: Files, folder: string) => Promise<unknown>,
  expected: unknown,
): ContractCase<Files> {
  return {
    title,
    expected,
    async run(files) {
      const folder = `${files.documents}kontrak/`;
      await files.remove(folder);
      return run(files, folder);
    },
  };
}

export const filesContract: ContractCase<Files>[] = [
  inFolder(
    'a file is written with the folders above it and replaced as a whole',
    async (files, folder) => {
      const uri = `${folder}u1/foto 1.jpg`;
      await files.writeBytes(uri, Uint8Array.of(0, 128, 255, 10));
      const bytes = [...(await files.readBytes(uri))];
      await files.writeText(uri, 'Gardu «B02» ✓');
      const info = await files.info(uri);
      return [
        bytes,
        await files.readText(uri),
        { ...info, modifiedAt: Math.abs(Date.now() - (info?.modifiedAt ?? 0)) < 60_000 },
        await files.list(`${folder}u1/`),
        await files.list(folder),
        await files.info(folder),
      ];
    },
    [
      [0, 128, 255, 10],
      'Gardu «B02» ✓',
      { size: 17, modifiedAt: true, isDirectory: false },
      ['foto 1.jpg'],
      ['u1'],
      { size: 0, modifiedAt: 0, isDirectory: true },
    ],
  ),
  inFolder(
    'a file can be written and read as Base64',
    async (files, folder) => {
      await files.writeBase64(`${folder}a.jpg`, 'AID/Cg==');
      return [[...(await files.readBytes(`${folder}a.jpg`))], await files.readBase64(`${folder}a.jpg`)];
    },
    [[0, 128, 255, 10], 'AID/Cg=='],
  ),
  inFolder(
    'copying and moving replace what stands at the new address',
    async (files, folder) => {
      await files.writeText(`${folder}a`, 'isi a');
      await files.writeText(`${folder}b`, 'isi b');
      await files.writeText(`${folder}c`, 'isi c');
      await files.copy(`${folder}a`, `${folder}b`);
      await files.move(`${folder}a`, `${folder}c`);
      await files.move(`${folder}c`, `${files.cache}kontrak/baru/c`);
      return [
        await files.list(folder),
        await files.readText(`${folder}b`),
        await files.readText(`${files.cache}kontrak/baru/c`),
      ];
    },
    [['b'], 'isi a', 'isi a'],
  ),
  inFolder(
    'a folder moves with everything in it and nothing beside it',
    async (files, folder) => {
      await files.writeText(`${folder}baru/5/1.png`, 'satu');
      await files.writeText(`${folder}baru/6/2.png`, 'dua');
      await files.writeText(`${folder}baru-lain/3.png`, 'tiga');
      await files.move(`${folder}baru/`, `${folder}peta/jadi/`);
      return [
        await files.list(folder),
        await files.list(`${folder}peta/jadi/`),
        await files.readText(`${folder}peta/jadi/6/2.png`),
      ];
    },
    [['baru-lain', 'peta'], ['5', '6'], 'dua'],
  ),
  inFolder(
    'a part of a file ends where the file does',
    async (files, folder) => {
      await files.writeBytes(`${folder}a`, Uint8Array.of(1, 2, 3, 4, 5));
      return [[...(await files.readPart(`${folder}a`, 1, 2))], [...(await files.readPart(`${folder}a`, 3, 9))]];
    },
    [
      [2, 3],
      [4, 5],
    ],
  ),
  inFolder(
    'removing takes a folder with everything in it and nothing beside it',
    async (files, folder) => {
      await files.writeText(`${folder}foto/1/a.jpg`, 'a');
      await files.writeText(`${folder}foto-lain/b.jpg`, 'b');
      await files.writeText(`${folder}c.jpg`, 'c');
      await files.remove(`${folder}foto/`);
      await files.remove(`${folder}c.jpg`);
      await files.remove(`${folder}tidak ada/`);
      return files.list(folder);
    },
    ['foto-lain'],
  ),
  inFolder(
    'what is missing is told as missing, and fails to be read',
    async (files, folder) => [
      await files.info(`${folder}x`),
      await files.list(`${folder}x/`),
      (await reasonOf(files.readText(`${folder}x`))) !== 'nothing failed',
      (await reasonOf(files.copy(`${folder}x`, `${folder}y`))) !== 'nothing failed',
      (await reasonOf(files.move(`${folder}x`, `${folder}y`))) !== 'nothing failed',
      await files.info(`${folder}y`),
    ],
    [null, [], true, true, true, null],
  ),
  inFolder(
    'an address that leads elsewhere is refused',
    async (files, folder) => {
      const outside = [`${folder}../../x`, `${folder}%2e%2e/%2e%2e/x`, 'file:///etc/passwd', '/etc/passwd', ''];
      const refused = await Promise.all(
        outside.flatMap((uri) => [
          reasonOf(files.readText(uri)),
          reasonOf(files.writeText(uri, 'x')),
          reasonOf(files.remove(uri)),
        ]),
      );
      return refused.filter((reason) => !reason.startsWith("Not one of the app's own files"));
    },
    [],
  ),
];
