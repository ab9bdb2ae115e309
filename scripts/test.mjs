// Everything that has to hold before a change is handed in. Also on a fresh clone, and on machines without a browser.
import { installPackages } from './lib/packages.mjs';
import { fail } from './lib/run.mjs';
import { runSteps } from './lib/steps.mjs';

async function stage(...steps) {
  const [failed] = await runSteps(steps, { stopAtFailure: true });
  if (failed) fail(`npm test stopped at: ${failed}`);
}

const jest = 'node_modules/jest/bin/jest.js';

console.log(
  'This takes about 15 minutes on eight free cores, and longer on a slow or busy machine. No test fails for being slow.',
);
// Those of the journeys and the tour who wait for something on a screen then wait as long as it takes.
process.env.PATIENT = '1';
await installPackages();
// Whoever has broken a rule or a type reads it first. The builds go on meanwhile, and beside the unit tests.
const builds = stage(
  { title: 'Browser app', quiet: true, script: 'scripts/build-web.mjs' },
  { title: 'Browser for the tests', quiet: true, script: 'scripts/browser.mjs' },
  { title: 'Android bundle', quiet: true, script: 'scripts/android-test.mjs', args: ['--only-export'] },
);
// On a fresh clone each of Jest's workers would turn React Native into what it can run, all at the same time.
const first = ['src/components/form/layar/layar.test.tsx'];
const firstScreen = stage({ title: 'First test of a screen', quiet: true, script: jest, args: first });
await stage({ title: 'Code', script: 'scripts/check.mjs', args: ['--no-tests'] });
// These take all cores. Beside the browsers they would run out of time.
await stage({ title: 'Tests', script: jest, args: ['--maxWorkers', '90%'] });
await Promise.all([builds, firstScreen]);
await stage(
  { title: 'Android', script: 'scripts/android-test.mjs', args: ['--reuse'] },
  { title: 'Journeys in a browser', script: jest, args: ['--config', 'e2e/jest.config.js'] },
  { title: 'Tour of all screens', script: 'scripts/tour.mjs', args: ['--test'] },
);
