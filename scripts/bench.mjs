// Runs the measurements of e2e/bench/, all or those with one of the given words in their name.
import { runCollection } from './lib/collection.mjs';

process.exitCode = await runCollection('bench');
