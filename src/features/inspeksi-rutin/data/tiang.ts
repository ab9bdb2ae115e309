import type { Statements } from '@/platform/database/types';
import { files } from '@/platform/files';
import { createQueue } from '@/platform/queue';
import { inChunks } from '@/shared/db/sql';
import { getDb, initDatabase } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { DAY_MS } from '@/shared/util/durasi';
import { ingat } from '@/shared/util/ingat';
import { isPlainObject, parseJson } from '@/shared/util/json';

import { ringkasTiang, type TiangRingkas, type TiangSumber } from '../rekaman-tiang';

const DISIMPAN_MS = 30 * DAY_MS;

/** The last download of a whole ULP. */
export interface UnduhanTiang {
  ulp: string;
  /** Epoch milliseconds. */
  waktu: number;
  segmen: number;
  tiang: number;
}

interface BarisTiang {
  lineId: string;
  disimpan: number;
  tiang: readonly TiangRingkas[];
}

type UserId = string | null | undefined;

const bergiliran = createQueue();

async function tulisSegmen(tx: Statements, userId: string, semua: readonly BarisTiang[]): Promise<void> {
  for (const baris of inChunks(semua)) {
    await tx.run(
      `INSERT OR REPLACE INTO inspeksi_tiang_segmen (user_id, line_id, disimpan, tiang)
       VALUES ${baris.map(() => '(?, ?, ?, ?)').join()}`,
      baris.flatMap(({ lineId, disimpan, tiang }) => [userId, lineId, disimpan, JSON.stringify(tiang)]),
    );
  }
}

async function tulisUnduhan(
  tx: Statements,
  userId: string,
  { ulp, waktu, segmen, tiang }: UnduhanTiang,
): Promise<void> {
  await tx.run(
    'INSERT OR REPLACE INTO inspeksi_tiang_unduhan (user_id, ulp, waktu, segmen, tiang) VALUES (?, ?, ?, ?, ?)',
    [userId, ulp, waktu, segmen, tiang],
  );
}

const berkasLama = (userId: string) =>
  `${files.documents}inspeksi-rutin/tiang-${userId.replace(/[^A-Za-z0-9_-]/g, '_')}.json`;

/** Earlier versions kept the poles in a file. */
async function pindahkanBerkasLama(userId: string): Promise<void> {
  const berkas = berkasLama(userId);
  if (!(await files.info(berkas))) return;
  const isi = parseJson(await files.readText(berkas));
  if (isPlainObject(isi) && isi.v === 1 && isPlainObject(isi.segmen)) {
    const segmen = Object.entries(isi.segmen as Record<string, Omit<BarisTiang, 'lineId'>>);
    const penuh = isi.penuh as UnduhanTiang | undefined;
    await getDb().transaction(async (tx) => {
      await tulisSegmen(
        tx,
        userId,
        segmen.map(([lineId, satu]) => ({ lineId, ...satu })),
      );
      if (penuh) await tulisUnduhan(tx, userId, penuh);
    });
  }
  await files.remove(berkas);
}

/** Once for each user and run of the app, because it never fails. */
const pindahkanSekali = ingat((userId: string) =>
  pindahkanBerkasLama(userId).catch((failure: unknown) =>
    log.warn('[inspeksi-rutin] salinan tiang lama gagal dipindahkan', { err: failureText(failure) }),
  ),
);

/** Every read and write waits for this. */
async function siapkan(userId: string): Promise<void> {
  await initDatabase();
  await pindahkanSekali(userId);
}

/** The poles that this phone keeps for each user, for work without a signal. */
export const tiangCache = {
  /** The poles of one line. Null when they were never stored. */
  async baca(userId: UserId, lineId: string | null | undefined) {
    if (!userId || !lineId) return null;
    await siapkan(userId);
    const baris = await getDb().first<{ disimpan: number; tiang: string }>(
      'SELECT disimpan, tiang FROM inspeksi_tiang_segmen WHERE user_id = ? AND line_id = ?',
      [userId, lineId],
    );
    const tiang = baris && parseJson(baris.tiang);
    return baris && Array.isArray(tiang) ? { disimpan: baris.disimpan, tiang: tiang as TiangRingkas[] } : null;
  },

  /** The lines that were stored no longer ago than this. */
  async segar(userId: UserId, umurMs: number): Promise<Set<string>> {
    if (!userId) return new Set();
    await siapkan(userId);
    const sql = 'SELECT line_id FROM inspeksi_tiang_segmen WHERE user_id = ? AND disimpan >= ?';
    const baris = await getDb().all<{ line_id: string }>(sql, [userId, Date.now() - umurMs]);
    return new Set(baris.map(({ line_id }) => line_id));
  },

  async jumlah(userId: UserId): Promise<number> {
    if (!userId) return 0;
    await siapkan(userId);
    const sql = 'SELECT COUNT(*) AS jumlah FROM inspeksi_tiang_segmen WHERE user_id = ?';
    return (await getDb().first<{ jumlah: number }>(sql, [userId]))?.jumlah ?? 0;
  },

  simpan: (userId: UserId, lineId: string, tiang: readonly TiangSumber[]): Promise<void> =>
    tiangCache.simpanBanyak(userId, [{ lineId, tiang }]),

  /** Never fails: these poles were only seen in passing. */
  async simpanBanyak(
    userId: UserId,
    semua: readonly { lineId: string; tiang: readonly TiangSumber[] }[],
  ): Promise<void> {
    if (!userId || semua.length === 0) return;
    const simpan = bergiliran(async () => {
      await siapkan(userId);
      const disimpan = Date.now();
      const baris = semua.filter(({ lineId }) => lineId);
      await getDb().transaction((tx) =>
        tulisSegmen(
          tx,
          userId,
          baris.map(({ lineId, tiang }) => ({ lineId, disimpan, tiang: ringkasTiang(tiang) })),
        ),
      );
    });
    await simpan.catch((failure: unknown) =>
      log.warn('[inspeksi-rutin] salinan tiang gagal ditulis', { err: failureText(failure) }),
    );
  },

  /** The last download of a whole ULP. */
  async penuh(userId: UserId): Promise<UnduhanTiang | null> {
    if (!userId) return null;
    await siapkan(userId);
    return getDb().first<UnduhanTiang>(
      'SELECT ulp, waktu, segmen, tiang FROM inspeksi_tiang_unduhan WHERE user_id = ?',
      [userId],
    );
  },

  /** Stores all poles of a ULP, or nothing. Rejects when they can't be stored: the officer relies on them. */
  async simpanSemua(userId: UserId, ulp: string, segmen: ReadonlyMap<string, readonly TiangRingkas[]>): Promise<void> {
    if (!userId) return;
    await bergiliran(async () => {
      await siapkan(userId);
      const waktu = Date.now();
      const baris = [...segmen].map(([lineId, tiang]) => ({ lineId, disimpan: waktu, tiang }));
      const jumlah = baris.reduce((total, { tiang }) => total + tiang.length, 0);
      await getDb().transaction(async (tx) => {
        await tulisSegmen(tx, userId, baris);
        await tx.run('DELETE FROM inspeksi_tiang_segmen WHERE user_id = ? AND disimpan < ?', [
          userId,
          waktu - DISIMPAN_MS,
        ]);
        await tulisUnduhan(tx, userId, { ulp, waktu, segmen: baris.length, tiang: jumlah });
      });
    });
  },
};
