import { bolehBukaKotakTugas } from '@/features/work-order/tugas/aturan';
import { canAccessModule, type Role } from '@/shared/auth/roles';
import { NAMA_LAPORAN } from '@/shared/schemas/modul';

import type { JenisMarker } from '../../id-marker';
import { IDENTITAS, WARNA_PEKERJAAN } from '../../warna';
import type { LayerOption } from '../aset/opsi';

export const LAYER_WORK_ORDER = 'work-order';

/** A layer of work: what its switch says, and what the ids of its markers begin with. */
interface LapisanPekerjaan extends LayerOption {
  color: string;
  jenis: JenisMarker;
}

/** In the order of the filter sheet. The key of each but the first is also the module's, by which its right is asked. */
export const PEKERJAAN_OPTIONS = [
  {
    key: LAYER_WORK_ORDER,
    label: 'Work Order',
    desc: 'Tugas berjalan: Delegasi · Progres · Pending',
    color: IDENTITAS.nila.color,
    jenis: 'wo',
  },
  {
    key: 'temuan',
    label: 'Temuan',
    // With a place to break behind each slash.
    desc: 'OPEN/\u200BDELEGASI/\u200BON_PROGRESS selalu, lainnya per periode',
    color: WARNA_PEKERJAAN.temuan,
    jenis: 'temuan',
  },
  {
    key: 'pengukuran-gardu',
    label: NAMA_LAPORAN['pengukuran-gardu'],
    desc: 'Arus + tegangan gardu',
    color: IDENTITAS.toska.color,
    jenis: 'pengukuran',
  },
  {
    key: 'eksekusi-row',
    label: NAMA_LAPORAN['eksekusi-row'],
    desc: 'Tebang & pangkas rutin',
    color: IDENTITAS.hijau.color,
    jenis: 'row',
  },
  {
    key: 'eksekusi-p0',
    label: NAMA_LAPORAN['eksekusi-p0'],
    desc: 'Titik prioritas',
    color: IDENTITAS.merah.color,
    jenis: 'p0',
  },
  {
    key: 'penebangan-ekstra',
    label: NAMA_LAPORAN['penebangan-ekstra'],
    desc: 'Tebang tambahan di luar rencana',
    color: IDENTITAS.cokelat.color,
    jenis: 'ekstra',
  },
  {
    key: 'pemeliharaan-jtmr',
    label: NAMA_LAPORAN['pemeliharaan-jtmr'],
    desc: 'Jaringan tegangan menengah/rendah',
    color: WARNA_PEKERJAAN.jtmr,
    jenis: 'pem-jtmr',
  },
  {
    key: 'pemeliharaan-gardu',
    label: NAMA_LAPORAN['pemeliharaan-gardu'],
    desc: 'Perawatan gardu distribusi',
    color: WARNA_PEKERJAAN.gardu,
    jenis: 'pem-gardu',
  },
  {
    key: 'penyeimbangan-gardu',
    label: NAMA_LAPORAN['penyeimbangan-gardu'],
    desc: 'Balancing beban trafo',
    color: IDENTITAS.unguMuda.color,
    jenis: 'penyeimbangan',
  },
] as const satisfies readonly LapisanPekerjaan[];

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
