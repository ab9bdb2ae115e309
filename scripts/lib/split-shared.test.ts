import { spawnSync } from 'node:child_process';

/** How many files the shared modules of a small app come in, built on a system with this separator. */
const code = `
  const { splitShared } = await import('./split-shared.mjs');
  const modules = (...all) => all.map(([id, ...needs]) => '__d(function(){},' + id + ',' + JSON.stringify(needs) + ');').join('\\n');
  const artifact = (name, source, isAsync = true) => ({
    type: 'js',
    filename: name + '-1.js',
    originFilename: name.replaceAll('/', process.argv[1]),
    source,
    metadata: { isAsync, requires: [] },
  });
  const artifacts = splitShared([
    artifact('index.ts', modules([1]), false),
    artifact('web/__common', modules([10], [11], [12]), false),
    artifact('src/routes/(auth)/login.tsx', modules([2, 10])),
    artifact('src/start/AppLayout.tsx', modules([3, 11])),
    artifact('src/features/a/BerandaLengkap.tsx', modules([4, 12])),
    artifact('src/features/b/FokusInspeksi.tsx', modules([5])),
  ]);
  process.stdout.write(String(artifacts.filter(({ filename }) => filename.includes('shared-')).length));`;

test.each(['/', '\\'])(
  'what each screen needs comes in files of its own, with "%s" in the names of its parts',
  (separator) => {
    const { stdout } = spawnSync(process.execPath, ['--input-type=module', '-e', code, separator], { cwd: __dirname });
    expect(stdout.toString()).toBe('2');
  },
);
