import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { parseJson } from '@/shared/util/json';
import { toInstant } from '@/shared/util/wita';

import type { OfflineDownloadRow } from './row';
import { cacheId } from './write-cache';

/** What a list, or the task box, tells of a record. */
export interface Kabar {
  id: string;
  updatedAt?: string | number | null;
  /** The record has a photo. */
  berfoto?: boolean;
}

/** What a copy was already found to lack. It may be so for ever, as a time that the record itself never reaches. */
interface Terdengar {
  saat: number;
  berfoto: boolean;
}

const BELUM: Terdengar = { saat: 0, berfoto: false };

type Salinan = Pick<OfflineDownloadRow, 'id' | 'resource_id' | 'foto_local_paths' | 'heard'> & {
  updated_at: string | number | null;
};

const saatDari = (waktu: string | number | null | undefined) => toInstant(waktu ?? '').getTime() || 0;

const gagal = (kind: string, failure: unknown) =>
  log.warn('[offline-cache] kabar rekaman gagal dicatat', { kind, err: failureText(failure) });

/** What is known of a copy with this news. The same object when it tells of nothing more than the copy has. */
function dengar(lama: Terdengar, { updatedAt, berfoto = false }: Kabar, salinan: Salinan): Terdengar {
  const saat = saatDari(updatedAt);
  const lebihBaru = saat > lama.saat && saat > saatDari(salinan.updated_at);
  const fotoBaru = berfoto && !lama.berfoto && salinan.foto_local_paths === null;
  if (!lebihBaru && !fotoBaru) return lama;
  return { saat: Math.max(saat, lama.saat), berfoto: berfoto || lama.berfoto };
}

/**
 * Compares what was heard of records with the signed-in user's copies of them. A copy that has less doesn't count as saved any
 * more, until it has been read again. The same news makes it due only once. Never fails.
 */
export async function kabarkan(kind: string, semua: readonly Kabar[]): Promise<void> {
  const userId = useAuth.getState().user?.id;
  if (!userId || semua.length === 0) return;
  try {
    const salinan = await getDb().all<Salinan>(
      `SELECT id, resource_id, foto_local_paths, heard,
         CASE WHEN json_valid(data)
           THEN COALESCE(json_extract(data, '$.laporan.updatedAt'), json_extract(data, '$.updatedAt')) END AS updated_at
       FROM offline_downloads WHERE kind = ? AND user_id = ?`,
      [kind, userId],
    );
    const perId = new Map(salinan.map((satu) => [satu.resource_id, satu]));
    for (const kabar of semua) {
      const satu = perId.get(kabar.id);
      if (!satu) continue;
      const lama = (parseJson(satu.heard ?? '') as Terdengar | undefined) ?? BELUM;
      const baru = dengar(lama, kabar, satu);
      if (baru === lama) continue;
      satu.heard = JSON.stringify(baru);
      const sql = 'UPDATE offline_downloads SET heard = ?, outdated_at = ? WHERE id = ? AND user_id = ?';
      await getDb().run(sql, [satu.heard, Date.now(), satu.id, userId]);
    }
  } catch (failure) {
    gagal(kind, failure);
  }
}

/** Makes a copy due because the phone knows that it lacks something, such as the reports of a finding. Never fails. */
export async function usangkan(kind: string, resourceId: string): Promise<void> {
  const sql = 'UPDATE offline_downloads SET outdated_at = ? WHERE id = ?';
  await getDb()
    .run(sql, [Date.now(), cacheId(kind, resourceId)])
    .catch((failure: unknown) => gagal(kind, failure));
}
