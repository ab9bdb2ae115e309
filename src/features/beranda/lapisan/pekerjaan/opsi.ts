import { bolehBukaKotakTugas } from '@/features/work-order/tugas/aturan';
import { canAccessModule, type Role } from '@/shared/auth/roles';
import { NAMA_LAPORAN } from '@/shared/schemas/modul';

import { IDENTITAS, WARNA_PEKERJAAN } from '../../warna';
import type { LayerOption } from '../aset/opsi';

export const LAYER_WORK_ORDER = 'work-order';

/** In the order of the filter sheet. The key of each but the first is also the module's, by which its right is asked. */
export const PEKERJAAN_OPTIONS = [
  {
    key: LAYER_WORK_ORDER,
    label: 'Work Order',
    desc: 'Tugas berjalan: Delegasi · Progres · Pending',
    color: IDENTITAS.nila.color,
  },
  {
    key: 'temuan',
    label: 'Temuan',
    // With a place to break behind each slash.
    desc: 'OPEN/\u200BDELEGASI/\u200BON_PROGRESS selalu, lainnya per periode',
    color: WARNA_PEKERJAAN.temuan,
  },
  {
    key: 'pengukuran-gardu',
    label: NAMA_LAPORAN['pengukuran-gardu'],
    desc: 'Arus + tegangan gardu',
    color: IDENTITAS.toska.color,
  },
  {
    key: 'eksekusi-row',
    label: NAMA_LAPORAN['eksekusi-row'],
    desc: 'Tebang & pangkas rutin',
    color: IDENTITAS.hijau.color,
  },
  {
    key: 'eksekusi-p0',
    label: NAMA_LAPORAN['eksekusi-p0'],
    desc: 'Titik prioritas',
    color: IDENTITAS.merah.color,
  },
  {
    key: 'penebangan-ekstra',
    label: NAMA_LAPORAN['penebangan-ekstra'],
    desc: 'Tebang tambahan di luar rencana',
    color: IDENTITAS.cokelat.color,
  },
  {
    key: 'pemeliharaan-jtmr',
    label: NAMA_LAPORAN['pemeliharaan-jtmr'],
    desc: 'Jaringan tegangan menengah/rendah',
    color: WARNA_PEKERJAAN.jtmr,
  },
  {
    key: 'pemeliharaan-gardu',
    label: NAMA_LAPORAN['pemeliharaan-gardu'],
    desc: 'Perawatan gardu distribusi',
    color: WARNA_PEKERJAAN.gardu,
  },
  {
    key: 'penyeimbangan-gardu',
    label: NAMA_LAPORAN['penyeimbangan-gardu'],
    desc: 'Balancing beban trafo',
    color: IDENTITAS.unguMuda.color,
  },
] as const satisfies readonly LayerOption[];

/** The layers whose reports are about a substation. */
export const LAPORAN_DI_GARDU = ['pemeliharaan-gardu', 'pengukuran-gardu', 'penyeimbangan-gardu'] as const;

type Peran = Role | null | undefined;

/** Whether a role may see a layer of work. Those who lead others see their work orders as observers. */
export function bolehLayerPekerjaan(role: Peran, key: string): boolean {
  if (key !== LAYER_WORK_ORDER) return canAccessModule(role, key);
  return bolehBukaKotakTugas(role);
}

/** The layers that a role may switch. */
export const layerPekerjaanPeran = (role: Peran) =>
  PEKERJAAN_OPTIONS.filter(({ key }) => bolehLayerPekerjaan(role, key));

/** The layers that are on for a role that has never chosen. */
export const defaultPekerjaan = (role: Peran): Set<string> => new Set(layerPekerjaanPeran(role).map(({ key }) => key));
