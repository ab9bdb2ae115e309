import { and, asc, eq, getTableColumns, like, or, sql, type SQL } from 'drizzle-orm';

import { garduLocal, localDb } from '@/shared/db/typed';
import { log } from '@/shared/monitoring/log';
import type { Gardu } from '@/shared/schemas/gardu';
import { buatAcara } from '@/shared/util/acara';

import { BATAS_DAFTAR_GARDU, evidenJson, type LocalGardu } from '../rekaman';

/** One statement per row would keep the database from the queues for many seconds. */
const BARIS_PER_PERINTAH = 200;

type GarduLocalRow = typeof garduLocal.$inferSelect;

function toLocalGardu({ evidenJson: json, createdAt: _dibuat, updatedAt: _diubah, ...gardu }: GarduLocalRow) {
  return Object.assign(gardu, { eviden: evidenJson(json) }) satisfies LocalGardu;
}

/**
 * The table's row for a record. A field that the record lacks is written as null, and one that the table lacks is
 * dropped.
 */
function toRow(gardu: Gardu): typeof garduLocal.$inferInsert {
  const now = Date.now();
  return { ...gardu, evidenJson: JSON.stringify(gardu.eviden), lastSyncAt: now, createdAt: now, updatedAt: now };
}

const NILAI_BARU = Object.fromEntries(
  Object.entries(getTableColumns(garduLocal))
    .filter(([nama]) => nama !== 'createdAt')
    .map(([nama, kolom]) => [nama, sql`excluded.${sql.identifier(kolom.name)}`]),
);

async function baca(syarat: SQL | undefined, limit: number): Promise<LocalGardu[]> {
  const rows = await localDb.select().from(garduLocal).where(syarat).orderBy(asc(garduLocal.kodeGardu)).limit(limit);
  return rows.map(toLocalGardu);
}

const bacaSatu = async (syarat: SQL) => (await baca(syarat, 1))[0] ?? null;

const perubahan = buatAcara<void>();

/** The phone's own copy of the register, for the time in which the replica has none. */
export const garduRepo = {
  list({ ulp, search, limit = BATAS_DAFTAR_GARDU }: { ulp?: string; search?: string; limit?: number } = {}) {
    const dicari = [garduLocal.kodeGardu, garduLocal.alamat, garduLocal.penyulang];
    const cocok = search ? or(...dicari.map((kolom) => like(kolom, `%${search}%`))) : undefined;
    return baca(and(ulp ? eq(garduLocal.ulp, ulp) : undefined, cocok), limit);
  },

  getById: (id: string) => bacaSatu(eq(garduLocal.id, id)),

  getByKode: (kode: string) => bacaSatu(eq(garduLocal.kodeGardu, kode)),

  count: async (): Promise<number> => localDb.$count(garduLocal),

  /** Writes all of them or none. A known substation keeps only the time at which it was first stored. */
  async upsertMany(daftar: readonly Gardu[]): Promise<void> {
    if (daftar.length === 0) return;
    await localDb.transaction(async (tx) => {
      for (let awal = 0; awal < daftar.length; awal += BARIS_PER_PERINTAH) {
        const rows = daftar.slice(awal, awal + BARIS_PER_PERINTAH).map(toRow);
        await tx.insert(garduLocal).values(rows).onConflictDoUpdate({ target: garduLocal.id, set: NILAI_BARU });
      }
    });
    log.info('gardu upsert batch', { count: daftar.length });
    perubahan.umumkan();
  },

  async purge(): Promise<void> {
    await localDb.delete(garduLocal);
    log.info('gardu local purged');
    perubahan.umumkan();
  },

  /** Calls back after each write. Returns the function that stops it. */
  onChange: perubahan.dengarkan,
};
