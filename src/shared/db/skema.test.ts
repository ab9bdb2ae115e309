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
  16: 'b6690962a3b3',
  17: '71a7ebd94afb',
  18: 'fcf1c74b8fed',
  19: 'df50c33d2091',
  20: '7f2c81e207b7',
  21: 'a9e28c6c7838',
};

/**
 * The fingerprint of each table as it was first made. Never change a line: phones that have the table would not get its new
 * column, which belongs into `EXPECTED_COLS` alone. Add a line for a new table.
 */
const TABLES: Record<string, string> = {
  digest_notifications: '0113dbe55129',
  foto_cache: 'd69097a82b35',
  foto_cache_urls: '8a860cb49047',
  foto_upload_queue: 'ae2e77be5fd5',
  gardu_local: 'fd41352c349b',
  inspeksi_tiang_segmen: 'd8c680975f51',
  inspeksi_tiang_unduhan: '392f69690619',
  laporan_terkirim: '99d56bc896f4',
  mutation_queue: '9e6b178af5c5',
  offline_downloads: 'cfa6badafddf',
  simpanan_teks: '6b7b4d442cc2',
  sync_activity: 'bf0a85c089cc',
  sync_status: '067e6b03b632',
};

function fingerprintOf(value: unknown): string {
  const text = JSON.stringify(value).replace(/(\s|\\n)+/g, ' ');
  return createHash('sha256').update(text).digest('hex').slice(0, 12);
}

test('every change of tables, columns, indexes or triggers comes with a higher version', () => {
  const { SCHEMA_VERSION, ...definitions } = skema;
  const fingerprint = fingerprintOf(Object.entries(definitions).sort());
  expect(Object.entries(FINGERPRINTS).at(-1)).toEqual([String(SCHEMA_VERSION), fingerprint]);
});

test('a column that a table gains is added to the tables that phones have', () => {
  const made = skema.DDL.flatMap((statement) => {
    const table = /^CREATE TABLE IF NOT EXISTS (\w+)/.exec(statement)?.[1];
    return table ? [[table, fingerprintOf(statement)]] : [];
  });
  expect(Object.fromEntries(made)).toEqual(TABLES);
});
