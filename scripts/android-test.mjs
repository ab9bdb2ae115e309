// Exports the bundle that the phone gets, compiles it to bytecode, and runs the tests of e2e/android: all, or those whose
// file names contain one of the given words. With --reuse it takes the last export, for work on the tests themselves, and
// with --only-export it runs no tests.
import { readdirSync } from 'node:fs';
import path from 'node:path';
import { parseArgs } from 'node:util';

import { installPackages } from './lib/packages.mjs';
import { CACHE, expo, fail, ROOT, run } from './lib/run.mjs';
import { runSteps } from './lib/steps.mjs';

const OUTPUT = path.join(CACHE, 'android');

async function exportBundle() {
  // A release isn't minified either: its compiler does that.
  const options = ['--no-bytecode', '--no-minify', '--source-maps', '--output-dir', OUTPUT];
  const { env, ...command } = expo('export', '-p', 'android', ...options);
  // The tests' network leads this address to their own stand-in.
  const settings = { EXPO_PUBLIC_API_URL: 'https://lapangan.test' };
  const [failed] = await runSteps([{ title: 'Android bundle', quiet: true, ...command, env: { ...env, ...settings } }]);
  if (failed) fail("The Android bundle couldn't be built.");
}

/** Hermes refuses some syntax that Node runs. The bytecode is thrown away, so it needn't be optimised. */
async function compileBytecode() {
  const compiler =
    { darwin: 'osx-bin/hermesc', win32: 'win64-bin/hermesc.exe' }[process.platform] ?? 'linux64-bin/hermesc';
  const folder = path.join(OUTPUT, '_expo/static/js/android');
  const bundle = readdirSync(folder).find((name) => name.endsWith('.js'));
  const args = ['-emit-binary', '-O0', '-w', '-out', path.join(OUTPUT, 'index.hbc'), path.join(folder, bundle)];
  const code = await run(path.join(ROOT, 'node_modules/hermes-compiler/hermesc', compiler), ...args);
  if (code !== 0) fail('Hermes refuses the Android bundle.');
  console.log('✓ Hermes bytecode');
}

async function runTests(words) {
  const args = ['--config', 'e2e/android/jest.config.js', ...words];
  const step = { title: 'Journeys of the Android bundle', script: 'node_modules/jest/bin/jest.js', args };
  if ((await runSteps([step])).length > 0) process.exitCode = 1;
}

const { values, positionals } = parseArgs({
  options: { reuse: { type: 'boolean' }, 'only-export': { type: 'boolean' } },
  allowPositionals: true,
});

await installPackages();
if (!values.reuse) await exportBundle();
await Promise.all([!values['only-export'] && runTests(positionals), !values.reuse && compileBytecode()]);
