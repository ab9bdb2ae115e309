// Everything that has to hold before a change is handed in. Also on a fresh clone, and on machines without a browser.
import { installPackages } from './lib/packages.mjs';
import { fail } from './lib/run.mjs';
import { runSteps } from './lib/steps.mjs';

async function stage(...steps) {
  const [failed] = await runSteps(steps, { stopAtFailure: true });
  if (failed) fail(`npm test berhenti di tahap: ${failed}`);
}

await installPackages();
await stage(
  { title: 'Pemeriksaan kode', script: 'scripts/check.mjs', args: ['--no-tests'] },
  // On two workers, as in a check, they alone would take most of the time.
  { title: 'Tes', script: 'node_modules/jest/bin/jest.js', args: ['--maxWorkers', '75%'] },
  { title: 'Android', script: 'scripts/android-test.mjs' },
  { title: 'Aplikasi peramban', quiet: true, script: 'scripts/build-web.mjs' },
  { title: 'Peramban untuk tes', quiet: true, script: 'scripts/browser.mjs' },
);
await stage(
  {
    title: 'Perjalanan di peramban',
    script: 'node_modules/jest/bin/jest.js',
    args: ['--config', 'e2e/jest.config.js'],
  },
  { title: 'Tur semua layar', script: 'scripts/tour.mjs', args: ['--test'] },
);
