import { normalizeError } from '@/shared/api/client';
import { isServersVerdict } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { failureText, log } from '@/shared/monitoring/log';
import { downloadForOffline } from '@/shared/offline/download';
import { savedIds } from '@/shared/offline/service';

import { temuanApi } from './api';
import type { RantaiLaporan } from './rekaman';

/** What the phone calls the reports of a finding's chain. */
export const CHAIN_KIND: Readonly<Record<keyof RantaiLaporan, string>> = {
  row: 'eksekusi_row',
  p0: 'eksekusi_p0',
  jtmr: 'pemeliharaan_jtmr',
};

/** "ditolak" means that the server has no such finding for this user, so that another try is useless. */
export type HasilUnduhTemuan = 'tersimpan' | 'ditolak' | 'gagal';

export interface KemajuanUnduh {
  running: boolean;
  total: number;
  done: number;
}

export const TIDAK_MENGUNDUH: KemajuanUnduh = { running: false, total: 0, done: 0 };

interface PilihanUnduh {
  temuanIdsUnduh: readonly string[];
  /**
   * The keys to pass over, each the kind, ":" and the id. The run adds what it tries, and passes over what is saved already.
   * Without it, everything is downloaded anew.
   */
  lewati?: Set<string>;
  /** Asked before each record; once it answers true, the run ends. */
  batal?: () => boolean;
  onKemajuan?: (kemajuan: KemajuanUnduh) => void;
}

const kunci = (kind: string, id: string) => `${kind}:${id}`;

async function kunciTersimpan(): Promise<string[]> {
  const kinds = ['temuan', ...Object.values(CHAIN_KIND)];
  try {
    const perKind = await Promise.all(
      kinds.map(async (kind) => [...(await savedIds(kind))].map((id) => kunci(kind, id))),
    );
    return perKind.flat();
  } catch (failure) {
    log.warn('[work-order] query pinned gagal', { err: failureText(failure) });
    return [];
  }
}

/** The reports that were started from a finding. */
async function rantai(temuanId: string): Promise<{ kind: string; id: string }[]> {
  try {
    const laporan = await temuanApi.getLaporanChain(temuanId);
    return (Object.keys(CHAIN_KIND) as (keyof RantaiLaporan)[]).flatMap((jenis) =>
      laporan[jenis].flatMap(({ id }) => (id ? [{ kind: CHAIN_KIND[jenis], id }] : [])),
    );
  } catch (failure) {
    log.warn('[work-order] fetch chain gagal', { temuanId, err: normalizeError(failure).message });
    return [];
  }
}

/**
 * Saves findings for offline use, with their photos and the reports that were started from them, one after another. Tells of
 * each finding that it has tried how that went. It never fails, and ends when another user signs in.
 */
export async function jalankanAutoUnduh(pilihan: PilihanUnduh): Promise<Map<string, HasilUnduhTemuan>> {
  const { temuanIdsUnduh, lewati, batal = () => false, onKemajuan = () => {} } = pilihan;
  const userId = useAuth.getState().user?.id;
  const berhenti = () => batal() || useAuth.getState().user?.id !== userId;
  const hasil = new Map<string, HasilUnduhTemuan>();
  const tersimpan = new Set(lewati && (await kunciTersimpan()));
  const dicoba = lewati ?? new Set<string>();
  const dilewati = (kind: string, id: string) => tersimpan.has(kunci(kind, id)) || dicoba.has(kunci(kind, id));

  async function unduhTemuan(id: string): Promise<HasilUnduhTemuan> {
    try {
      await downloadForOffline('temuan', id);
    } catch (failure) {
      log.warn('[work-order] auto-download temuan gagal', { id, err: normalizeError(failure).message });
      return isServersVerdict(failure, 403, 404) ? 'ditolak' : 'gagal';
    }
    for (const laporan of await rantai(id)) {
      if (berhenti()) break;
      if (dilewati(laporan.kind, laporan.id)) continue;
      dicoba.add(kunci(laporan.kind, laporan.id));
      await downloadForOffline(laporan.kind, laporan.id).catch((failure: unknown) =>
        log.warn('[work-order] auto-download laporan gagal', { ...laporan, err: normalizeError(failure).message }),
      );
    }
    return 'tersimpan';
  }

  const daftar = [...new Set(temuanIdsUnduh)].filter((id) => !dilewati('temuan', id));
  if (daftar.length === 0 || berhenti()) return hasil;
  onKemajuan({ running: true, total: daftar.length, done: 0 });
  for (const id of daftar) {
    if (berhenti()) break;
    dicoba.add(kunci('temuan', id));
    hasil.set(id, await unduhTemuan(id));
    if (!berhenti()) onKemajuan({ running: true, total: daftar.length, done: hasil.size });
  }
  onKemajuan(TIDAK_MENGUNDUH);
  return hasil;
}
