import { useState } from 'react';

import { usePolling } from '@/shared/network/polling';

import { getPowerSync } from './powersync';
import { samaBaris } from './sama-baris';
import type { AppSchema } from './skema-replika';
import { pesanGalat } from './status';

export type PsTableName = keyof typeof AppSchema;
export type PsTableCategory = 'aset' | 'sub_aset' | 'master';

export interface PsTableMeta {
  name: PsTableName;
  label: string;
  category: PsTableCategory;
  /** Holds when a row last changed. */
  updatedAtColumn?: 'updated_at' | 'created_at';
}

export interface PsTableStat {
  meta: PsTableMeta;
  count: number;
  lastUpdatedAt: string | null;
  /** Why the table couldn't be read. */
  error: string | null;
}

export const CATEGORY_LABEL: Record<PsTableCategory, string> = {
  aset: 'Aset',
  sub_aset: 'Aset — Sub tabel',
  master: 'Master Data',
};

export const PS_TABLES: readonly PsTableMeta[] = [
  { name: 'aset_gardu', label: 'Aset Gardu', category: 'aset', updatedAtColumn: 'updated_at' },
  { name: 'aset_gardu_eviden', label: 'Aset Gardu — Eviden', category: 'sub_aset' },
  { name: 'aset_gardu_history', label: 'Aset Gardu — History', category: 'sub_aset', updatedAtColumn: 'created_at' },
  { name: 'aset_gardu_history_eviden', label: 'Aset Gardu — History Eviden', category: 'sub_aset' },
  { name: 'master_unit', label: 'Master Unit', category: 'master' },
  { name: 'master_penyulang', label: 'Master Penyulang', category: 'master' },
  { name: 'master_jenis_pohon', label: 'Master Jenis Pohon', category: 'master' },
  { name: 'master_dropdown', label: 'Master Dropdown', category: 'master' },
  { name: 'master_pekerjaan_jtm', label: 'Master Pekerjaan JTM', category: 'master' },
  { name: 'master_pekerjaan_gardu', label: 'Master Pekerjaan Gardu', category: 'master' },
  { name: 'master_material', label: 'Master Material', category: 'master' },
  { name: 'master_eviden_gardu', label: 'Master Eviden Gardu', category: 'master' },
  { name: 'master_temuan', label: 'Master Temuan', category: 'master' },
  { name: 'master_formula_gardu', label: 'Master Formula Gardu', category: 'master' },
];

async function bacaTabel(meta: PsTableMeta): Promise<PsTableStat> {
  const { name, updatedAtColumn } = meta;
  try {
    const newest = updatedAtColumn ? `MAX(${updatedAtColumn})` : 'NULL';
    const [row] = await getPowerSync().all<{ n: number; ts: string | null }>(
      `SELECT COUNT(*) AS n, ${newest} AS ts FROM ${name}`,
    );
    return { meta, count: row?.n ?? 0, lastUpdatedAt: row?.ts ?? null, error: null };
  } catch (failure) {
    return { meta, count: 0, lastUpdatedAt: null, error: pesanGalat(failure as Error) };
  }
}

const BELUM_DIBACA: readonly PsTableStat[] = [];

/** Polls the row count of each replica table. Each pass redraws the caller, whose "5 menit lalu" must not stand still. */
export function usePSTableStats(intervalMs = 5000): { stats: readonly PsTableStat[]; isLoading: boolean } {
  const [{ stats }, setHasil] = useState({ stats: BELUM_DIBACA });

  const hitung = async () => {
    // Fails when there is no replica at all: then the last figures stay.
    await getPowerSync().ready();
    const baru: PsTableStat[] = [];
    for (const meta of PS_TABLES) baru.push(await bacaTabel(meta));
    setHasil((lama) => ({ stats: samaBaris(lama.stats, baru) ? lama.stats : baru }));
  };
  usePolling(hitung, intervalMs);

  return { stats, isLoading: stats === BELUM_DIBACA };
}

export const sumRowCounts = (stats: readonly PsTableStat[]) => stats.reduce((sum, { count }) => sum + count, 0);
