import { normalizeError } from '@/shared/api/client';
import { cobaDuaKali } from '@/shared/api/coba-dua-kali';
import { isServersVerdict } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { statusLaporan } from '@/shared/laporan/rekaman';
import { failureText, log } from '@/shared/monitoring/log';
import { downloadForOffline } from '@/shared/offline/download';
import { usangkan } from '@/shared/offline/kabar';
import { savedIds } from '@/shared/offline/service';
import { HOUR_MS } from '@/shared/util/durasi';

import { temuanApi } from './api';
import type { RantaiLaporan } from './rekaman';

/** What the phone calls the reports of a finding's chain. */
export const CHAIN_KIND: Readonly<Record<keyof RantaiLaporan, string>> = {
  row: 'eksekusi_row',
  p0: 'eksekusi_p0',
  jtmr: 'pemeliharaan_jtmr',
};

/** "ditolak" means that the server has no such record for this user, so that another try is useless. */
export type HasilUnduh = 'tersimpan' | 'ditolak' | 'gagal';

export interface KemajuanUnduh {
  running: boolean;
  total: number;
  done: number;
}

export const TIDAK_MENGUNDUH: KemajuanUnduh = { running: false, total: 0, done: 0 };

interface PilihanUnduh {
  temuanIdsUnduh: readonly string[];
  /**
   * The keys to pass over, each the kind, ":" and the id. The run adds what it tries in vain, and passes over what was saved
   * lately. Without it, everything is downloaded anew.
   */
  lewati?: Set<string>;
  /** Asked before each record; once it answers true, the run ends. */
  batal?: () => boolean;
  onKemajuan?: (kemajuan: KemajuanUnduh) => void;
}

/** Not every change of a record is heard of. So a saved one is read again after this time. */
const SEGAR_MS = HOUR_MS;

const kunci = (kind: string, id: string) => `${kind}:${id}`;

async function kunciSegar(): Promise<string[]> {
  const kinds = ['temuan', ...Object.values(CHAIN_KIND)];
  try {
    const perKind = await Promise.all(
      kinds.map(async (kind) => [...(await savedIds(kind, SEGAR_MS))].map((id) => kunci(kind, id))),
    );
    return perKind.flat();
  } catch (failure) {
    log.warn('[work-order] query pinned gagal', { err: failureText(failure) });
    return [];
  }
}

interface LaporanRantai {
  kind: string;
  id: string;
  /** The team lead has sent the report back to be corrected. */
  dikembalikan: boolean;
}

/** The reports that were started from a finding. Null when they can't be read. */
async function rantai(temuanId: string): Promise<LaporanRantai[] | null> {
  try {
    const laporan = await cobaDuaKali(() => temuanApi.getLaporanChain(temuanId));
    return (Object.keys(CHAIN_KIND) as (keyof RantaiLaporan)[]).flatMap((jenis) =>
      laporan[jenis].map((satu) => ({
        kind: CHAIN_KIND[jenis],
        id: satu.id,
        dikembalikan: statusLaporan(satu) === 'REJECT',
      })),
    );
  } catch (failure) {
    log.warn('[work-order] fetch chain gagal', { temuanId, err: normalizeError(failure).message });
    return null;
  }
}

/** Saves a record with its photos, and tells how that went. Never fails. */
export async function unduhRekaman(kind: string, id: string): Promise<HasilUnduh> {
  try {
    await cobaDuaKali(() => downloadForOffline(kind, id));
    return 'tersimpan';
  } catch (failure) {
    log.warn('[work-order] auto-download gagal', { kind, id, err: normalizeError(failure).message });
    return isServersVerdict(failure, 403, 404) ? 'ditolak' : 'gagal';
  }
}

/**
 * Saves findings for offline use, with their photos and the reports that were started from them, one after another. Tells of
 * each finding that it has tried how that went. It never fails, and ends when another user signs in.
 */
export async function jalankanAutoUnduh(pilihan: PilihanUnduh): Promise<Map<string, HasilUnduh>> {
  const { temuanIdsUnduh, lewati, batal = () => false, onKemajuan = () => {} } = pilihan;
  const userId = useAuth.getState().user?.id;
  const berhenti = () => batal() || useAuth.getState().user?.id !== userId;
  const hasil = new Map<string, HasilUnduh>();
  const segar = new Set(lewati && (await kunciSegar()));
  const dicoba = lewati ?? new Set<string>();
  const dilewati = (kind: string, id: string) => segar.has(kunci(kind, id)) || dicoba.has(kunci(kind, id));

  async function unduh(kind: string, id: string): Promise<HasilUnduh> {
    const satu = kunci(kind, id);
    dicoba.add(satu);
    const akhir = await unduhRekaman(kind, id);
    if (akhir !== 'tersimpan') return akhir;
    segar.add(satu);
    // What changes during the same visit of the screen must be fetched again.
    dicoba.delete(satu);
    return akhir;
  }

  /** Tells whether the reports that were sent back are here. */
  async function unduhRantai(temuanId: string): Promise<boolean> {
    const semua = await rantai(temuanId);
    let lengkap = semua !== null;
    for (const { kind, id, dikembalikan } of semua ?? []) {
      if (berhenti()) return false;
      if (!dikembalikan && dilewati(kind, id)) continue;
      const akhir = await unduh(kind, id);
      if (dikembalikan && akhir === 'gagal') lengkap = false;
    }
    return lengkap;
  }

  async function unduhTemuan(id: string): Promise<HasilUnduh> {
    const akhir = await unduh('temuan', id);
    // The finding becomes due again, or the next run would pass over its reports with it.
    if (akhir === 'tersimpan' && !(await unduhRantai(id))) await usangkan('temuan', id);
    return akhir;
  }

  const daftar = [...new Set(temuanIdsUnduh)].filter((id) => !dilewati('temuan', id));
  if (daftar.length === 0 || berhenti()) return hasil;
  onKemajuan({ running: true, total: daftar.length, done: 0 });
  for (const id of daftar) {
    if (berhenti()) break;
    hasil.set(id, await unduhTemuan(id));
    if (!berhenti()) onKemajuan({ running: true, total: daftar.length, done: hasil.size });
  }
  onKemajuan(TIDAK_MENGUNDUH);
  return hasil;
}
