import { spawnSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

test('a new folder takes the place of the old one, though Windows refuses that at first', () => {
  const folder = mkdtempSync(path.join(tmpdir(), 'dorirur-files-'));
  for (const name of ['old', 'new']) {
    mkdirSync(path.join(folder, name));
    writeFileSync(path.join(folder, name, `${name}.js`), '');
  }
  const code = `
    import fs from 'node:fs';
    import { syncBuiltinESMExports } from 'node:module';
    const { renameSync } = fs;
    fs.renameSync = () => {
      fs.renameSync = renameSync;
      syncBuiltinESMExports();
      throw Object.assign(new Error('EPERM'), { code: 'EPERM' });
    };
    syncBuiltinESMExports();
    const { replaceFolder } = await import('./files.mjs');
    const [old, fresh] = process.argv.slice(1);
    await replaceFolder(old, fresh);`;
  const names = ['old', 'new'].map((name) => path.join(folder, name));
  const { status } = spawnSync(process.execPath, ['--input-type=module', '-e', code, ...names], { cwd: __dirname });
  expect(status).toBe(0);
  expect(readdirSync(folder)).toEqual(['old']);
  expect(readdirSync(path.join(folder, 'old'))).toEqual(['new.js']);
  rmSync(folder, { recursive: true });
});
