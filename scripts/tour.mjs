// Opens the stops of e2e/tour/ on demo data and leaves their pictures in .cache/tour. It takes addresses or words of
// the stops' names to open only those, --role to open them as somebody else, --small for the smallest phone, and --test for
// one theme and no pictures but of failures.
import { runCollection } from './lib/collection.mjs';
import runOnce from './lib/run-once.cjs';

process.exitCode = await runCollection('tour', runOnce);
