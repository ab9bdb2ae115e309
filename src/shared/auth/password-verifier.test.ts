import { iterationsFor } from './password-verifier';

test.each([
  [0, 600_000],
  [2, 600_000],
  [3, 400_000],
  [7, 171_000],
  [57, 21_000],
  [58, 20_000],
  [2999, 20_000],
  [3000, 20_000],
])('a phone that takes %d ms for the probe gets %d iterations', (probeMs, iterations) => {
  expect(iterationsFor(probeMs)).toBe(iterations);
});
