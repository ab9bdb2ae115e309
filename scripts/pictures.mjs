// Makes the pictures of docs/pictures/ anew from the demo data: one for each file of e2e/pictures/.
import { runCollection } from './lib/collection.mjs';

process.exitCode = await runCollection('pictures');
