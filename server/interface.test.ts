import { readFileSync } from 'node:fs';

import { features } from './features';
import { describeInterface } from './interface';

test('docs/server.md shows the interface as it is; after a change, node scripts/server-page.mjs writes it anew', () => {
  expect(readFileSync('docs/server.md', 'utf8')).toBe(describeInterface(features));
});
