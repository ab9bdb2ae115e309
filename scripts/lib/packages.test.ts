import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, existsSync, mkdirSync, mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

const project = mkdtempSync(path.join(tmpdir(), 'dorirur-packages-'));
const inProject = (name: string) => path.join(project, name);
const INSTALLING = inProject('.cache/installing');
const PART = inProject('node_modules/tool/part.json');

/** Begins as in a shell where NODE_ENV is "production", and answers with the first thing that is said. */
async function install(folderOfNpm = path.dirname(process.execPath)) {
  const code = `import { installPackages } from './scripts/lib/packages.mjs'; await installPackages();`;
  const command = spawn(process.execPath, ['--input-type=module', '-e', code], {
    cwd: project,
    env: { ...process.env, NODE_ENV: 'production', PATH: `${folderOfNpm}${path.delimiter}${process.env.PATH}` },
  });
  const ended = once(command, 'close');
  const [said] = (await once(command.stdout, 'data')) as [Buffer];
  return { said: said.toString(), command, ended };
}

beforeAll(() => {
  for (const folder of ['tool', '.cache']) mkdirSync(inProject(folder));
  cpSync(__dirname, inProject('scripts/lib'), { recursive: true });
  writeFileSync(inProject('package.json'), '{}');
  writeFileSync(inProject('tool/package.json'), '{ "name": "tool", "version": "1.0.0" }');
  writeFileSync(inProject('tool/part.json'), '{}');
  for (const command of ['pack ./tool', 'install --save-dev --offline ./tool-1.0.0.tgz']) {
    spawnSync(`npm ${command}`, { cwd: project, shell: true });
  }
});
afterAll(() => rmSync(project, { recursive: true }));

test('an installation waits for that in another terminal', async () => {
  rmSync(inProject('node_modules'), { recursive: true });
  writeFileSync(INSTALLING, '');
  const { said, ended } = await install();
  expect(said).toContain('other terminal');
  rmSync(INSTALLING);
  await ended;
  expect(existsSync(PART)).toBe(true);
});

test('what an interrupted installation has left half written is written anew', async () => {
  // As after a pull.
  utimesSync(inProject('node_modules/.package-lock.json'), 1, 1);
  // This npm is always still at work.
  writeFileSync(inProject('tool/npm'), '#!/bin/sh\nexec sleep 3600', { mode: 0o755 });
  const { command, ended } = await install(inProject('tool'));
  command.kill('SIGINT');
  await ended;
  rmSync(PART);
  const again = await install();
  await again.ended;
  expect(existsSync(PART)).toBe(true);
});

test('where npm has left out the database of the tests, they say what helps', () => {
  const code = `require('./scripts/lib/needs-database.cjs')();`;
  const { status, stderr } = spawnSync(process.execPath, ['-e', code], { cwd: project });
  expect([status, stderr.toString()]).toEqual([1, expect.stringContaining('Run npm ci')]);
});

test('with an older Node nothing is installed, and it says which one is needed', () => {
  const code = `Object.defineProperty(process, 'versions', { value: { node: '22.12.0' } });
    const { installPackages } = await import('./scripts/lib/packages.mjs');
    await installPackages();`;
  const { status, stderr } = spawnSync(process.execPath, ['--input-type=module', '-e', code], { cwd: project });
  expect([status, stderr.toString()]).toEqual([1, expect.stringContaining('Install 22.13 or newer')]);
});
