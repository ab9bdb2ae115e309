import Building2 from 'lucide-react-native/icons/building-2';
import List from 'lucide-react-native/icons/list';
import MapPin from 'lucide-react-native/icons/map-pin';
import Package from 'lucide-react-native/icons/package';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import TreePine from 'lucide-react-native/icons/tree-pine';
import Wrench from 'lucide-react-native/icons/wrench';

import type { SqlValue } from '@/platform/database/types';
import { failureText } from '@/shared/monitoring/log';
import { getPowerSync } from '@/shared/replica/powersync';
import type { Ikon } from '@/shared/ui/ikon';

import type { WARNA_MASTER } from '../warna';

export type NamaMaster = keyof typeof WARNA_MASTER;

export interface TabelMaster {
  table: NamaMaster;
  title: string;
  icon: Ikon;
  /** Like `bucket` and `priority`, it only describes the sync service's rule for the table. */
  scope: string;
  bucket: string;
  priority: number;
  /** The column that names a row. */
  labelColumn: 'nama' | 'ulp' | 'penyulang' | 'item';
  /** Shown while the table is empty. */
  hint?: string;
}

function tabel(
  table: NamaMaster,
  isi: Pick<TabelMaster, 'title' | 'icon' | 'labelColumn'> & Partial<TabelMaster>,
): TabelMaster {
  return { table, scope: 'Global', bucket: `${table}_all`, priority: 0, ...isi };
}

export const MASTER_TABLES: readonly TabelMaster[] = [
  tabel('master_jenis_pohon', { title: 'Jenis Pohon', icon: TreePine, labelColumn: 'nama' }),
  tabel('master_dropdown', { title: 'Dropdown Values', icon: List, labelColumn: 'nama' }),
  tabel('master_unit', { title: 'Unit UP3/ULP', icon: Building2, labelColumn: 'ulp' }),
  tabel('master_penyulang', {
    title: 'Penyulang',
    icon: MapPin,
    labelColumn: 'penyulang',
    scope: 'Scope UP3',
    bucket: 'master_penyulang_by_up3',
  }),
  tabel('master_pekerjaan_jtm', {
    title: 'Pekerjaan JTMR',
    icon: Wrench,
    labelColumn: 'item',
    hint: 'Data kosong — admin perlu seed katalog pekerjaan JTMR.',
  }),
  tabel('master_pekerjaan_gardu', {
    title: 'Pekerjaan Gardu',
    icon: Wrench,
    labelColumn: 'item',
    hint: 'Data kosong — admin perlu seed katalog pekerjaan Gardu.',
  }),
  tabel('master_material', {
    title: 'Material',
    icon: Package,
    labelColumn: 'item',
    hint: 'Data kosong — admin perlu seed katalog material.',
  }),
  tabel('master_eviden_gardu', {
    title: 'Eviden Gardu',
    icon: ShieldCheck,
    labelColumn: 'nama',
    hint: 'Data kosong — admin perlu seed jenis eviden opsional.',
  }),
];

export interface StatusMaster {
  count: number;
  /** The labels of the first rows. */
  sample: string[];
  error: string | null;
}

export type SemuaStatusMaster = Partial<Record<NamaMaster, StatusMaster>>;
export type BarisMaster = Record<string, SqlValue>;

export const teksNilai = (nilai: SqlValue | undefined): string => String(nilai ?? '—');

const gagal = (error: string): StatusMaster => ({ count: 0, sample: [], error });

async function bacaTabel({ table, labelColumn }: TabelMaster): Promise<StatusMaster> {
  try {
    const [jumlah] = await getPowerSync().all<{ n: number }>(`SELECT COUNT(*) as n FROM ${table}`);
    const contoh = await getPowerSync().all<BarisMaster>(`SELECT ${labelColumn} FROM ${table} LIMIT 3`);
    const sample = contoh.map((baris) => teksNilai(baris[labelColumn])).filter(Boolean);
    return { count: jumlah?.n ?? 0, sample, error: null };
  } catch (failure) {
    return gagal(failureText(failure));
  }
}

/** Counts the rows of each master table. Never fails. */
export async function bacaStatusMaster(): Promise<SemuaStatusMaster> {
  const terbuka = await getPowerSync()
    .ready()
    .then(
      () => true,
      () => false,
    );
  const baca = async (satu: TabelMaster) =>
    [satu.table, terbuka ? await bacaTabel(satu) : gagal('Sinkron belum siap')] as const;
  return Object.fromEntries(await Promise.all(MASTER_TABLES.map(baca)));
}

export const BATAS_PRATINJAU = 500;

export function ambilBarisMaster(table: NamaMaster): Promise<BarisMaster[]> {
  return getPowerSync().all<BarisMaster>(`SELECT * FROM ${table} LIMIT ${BATAS_PRATINJAU}`);
}
