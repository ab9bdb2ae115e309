import { createHash } from 'node:crypto';

import * as skema from './skema';

/**
 * The fingerprint of the schema at each version. Never change a line: phones that have that version would not get the
 * change. Raise `SCHEMA_VERSION` and add a line.
 */
const FINGERPRINTS: Record<number, string> = {
  5: '801a3c804f46',
  6: '3caf4b8e4afc',
  7: '52d668733b70',
  8: '44ed142e6b70',
  9: 'a1cfe3ff8b5c',
  10: 'd42842831fe9',
  11: 'ea549bf5e6a4',
  12: '7313dee6a62a',
  13: '2e254268fe3a',
  14: '054d0c83dbeb',
  15: 'a02d1babb4b6',
};

test('every change of tables, columns, indexes or triggers comes with a higher version', () => {
  const { SCHEMA_VERSION, ...definitions } = skema;
  const text = JSON.stringify(Object.entries(definitions).sort()).replace(/(\s|\\n)+/g, ' ');
  const fingerprint = createHash('sha256').update(text).digest('hex').slice(0, 12);
  expect(Object.entries(FINGERPRINTS).at(-1)).toEqual([String(SCHEMA_VERSION), fingerprint]);
});
