/*
 * Prints the names gathered in the file that TRIED_AGAIN points to, then deletes it; without that
 * file it stays silent.
 */
import { existsSync, readFileSync, rmSync } from 'node:fs';

/** Runs once after all journeys. */
export default function teardown() {
  const file = process.env.TRIED_AGAIN;
  if (!existsSync(file)) return;
  process.stderr.write(`\n⚠ Tried twice, after a wait in vain:\n${readFileSync(file, 'utf8')}`);
  rmSync(file);
}
