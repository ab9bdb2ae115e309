import { index, integer, real, sqliteTable, text } from 'drizzle-orm/sqlite-core';
import { drizzle, type SqliteRemoteDatabase } from 'drizzle-orm/sqlite-proxy';

import type { SqlValue, Statements } from '@/platform/database/types';

import { getDb } from './sqlite';

/** The fallback table of substations, used while the replica has none. */
export const garduLocal = sqliteTable(
  'gardu_local',
  {
    id: text().primaryKey().notNull(),
    kodeGardu: text('kode_gardu').notNull(),
    ssotNumber: real('ssot_number'),
    up3: text(),
    ulp: text(),
    subUlp: text('sub_ulp'),
    penyulang: text(),
    zona: text(),
    segmen: text(),
    alamat: text(),
    latitude: real(),
    longitude: real(),
    jenis: text(),
    merk: text(),
    kapasitas: real(),
    fasa: real(),
    tap: text(),
    tahun: text(),
    noSeriTrafo: text('no_seri_trafo'),
    arahSequence: text('arah_sequence'),
    owner: text(),
    statusGardu: text('status_gardu'),
    statusOperasi: text('status_operasi'),
    evidenJson: text('eviden_json'),
    lastSyncAt: integer('last_sync_at').notNull(),
    createdAt: integer('created_at').notNull(),
    updatedAt: integer('updated_at').notNull(),
  },
  (table) => [
    index('gardu_local_kode_idx').on(table.kodeGardu),
    index('gardu_local_ssot_idx').on(table.ssotNumber),
    index('gardu_local_up3_idx').on(table.up3),
    index('gardu_local_ulp_idx').on(table.ulp),
  ],
);

/** Rows come by column name: two selected columns of one name need an alias. */
type TypedQueries = Omit<SqliteRemoteDatabase, 'transaction' | 'batch'>;

function typedQueries(statements: () => Statements): TypedQueries {
  return drizzle(async (sql, params, method) => {
    const rows = await statements().all<Record<string, SqlValue>>(sql, params as SqlValue[]);
    const values: unknown[] = rows.map((row) => Object.values(row));
    // For a single row the library wants its values, or nothing at all.
    return { rows: (method === 'get' ? values[0] : values) as unknown[] };
  });
}

interface TypedDatabase extends TypedQueries {
  /** Follows the rules of the connection's own transactions: inside, only `tx` may be used. */
  transaction<Result>(work: (tx: TypedQueries) => Promise<Result>): Promise<Result>;
}

/** Typed queries on the app's connection. */
export const localDb: TypedDatabase = Object.assign(typedQueries(getDb), {
  // The library's own one would let statements of others into the transaction, to be lost with it.
  transaction: <Result>(work: (tx: TypedQueries) => Promise<Result>) =>
    getDb().transaction((tx) => work(typedQueries(() => tx))),
});
