import type { Href } from 'expo-router';

import { kunciPenyulang } from '@/features/buku-penyulang/identitas';
import {
  AKSES_ASET_PENYULANG,
  AKSES_ASET_PERALATAN,
  AKSES_ASET_TIANG,
  MODULE_ROLES,
  type Role,
} from '@/shared/auth/roles';

import { langkahAlamat } from '../id-marker';
import type { HasilCariGlobal, ItemHasilCari, KelompokHasilCari } from './rekaman';

interface JenisHasil {
  /** The address of a record up to its id. */
  awal: string;
  /** The roles that are shown such hits. Without it, all roles are. */
  peran?: readonly Role[];
  /** What the address names the record by, when not by its id. */
  kunci?: (item: ItemHasilCari) => string;
}

/** The kinds of records that the server finds, by the server's names. */
const JENIS_HASIL_CARI: Readonly<Record<string, JenisHasil>> = {
  gardu: { awal: '/gardu/', peran: MODULE_ROLES.gardu },
  penyulang: { awal: '/aset-penyulang/detail?id=', peran: AKSES_ASET_PENYULANG, kunci: kunciPenyulang },
  tiang: { awal: '/aset-tiang/detail?id=', peran: AKSES_ASET_TIANG },
  peralatan: { awal: '/aset-peralatan/', peran: AKSES_ASET_PERALATAN },
  temuan: { awal: '/temuan/', peran: MODULE_ROLES.temuan },
  'temuan-gardu': { awal: '/temuan/', peran: MODULE_ROLES['inspeksi-gardu'] },
  'work-order-jaringan': { awal: '/work-order/' },
  'work-order-gardu': { awal: '/work-order/' },
  gangguan: { awal: '/gangguan/', peran: MODULE_ROLES.gangguan },
  'inspeksi-rutin': { awal: '/inspeksi-rutin/', peran: MODULE_ROLES['inspeksi-rutin'] },
  'inspeksi-gardu-laporan': { awal: '/inspeksi-gardu-laporan/', peran: MODULE_ROLES['inspeksi-gardu-laporan'] },
  row: { awal: '/eksekusi-row/', peran: MODULE_ROLES['eksekusi-row'] },
  p0: { awal: '/eksekusi-p0/', peran: MODULE_ROLES['eksekusi-p0'] },
  kms: { awal: '/kms-row/', peran: MODULE_ROLES['kms-row'] },
  'penebangan-ekstra': { awal: '/penebangan-ekstra/', peran: MODULE_ROLES['penebangan-ekstra'] },
  jtmr: { awal: '/pemeliharaan-jtmr/', peran: MODULE_ROLES['pemeliharaan-jtmr'] },
  'gardu-laporan': { awal: '/pemeliharaan-gardu/', peran: MODULE_ROLES['pemeliharaan-gardu'] },
  'pengukuran-gardu': { awal: '/pengukuran-gardu/', peran: MODULE_ROLES['pengukuran-gardu'] },
  'penyeimbangan-gardu': { awal: '/penyeimbangan-gardu/', peran: MODULE_ROLES['penyeimbangan-gardu'] },
};

/** Where a hit is shown in full. Null for one that this app can't open, or this role may not. */
export function ruteHasilCari(item: ItemHasilCari, role: Role | null | undefined): Href | null {
  const jenis = Object.hasOwn(JENIS_HASIL_CARI, item.jenis) ? JENIS_HASIL_CARI[item.jenis] : undefined;
  if (!jenis || item.id === '') return null;
  if (jenis.peran && !(role && jenis.peran.includes(role))) return null;
  const langkah = langkahAlamat(jenis.kunci?.(item) ?? item.id);
  return langkah === null ? null : (`${jenis.awal}${langkah}` as Href);
}

export interface HasilBerute extends ItemHasilCari {
  rute: Href;
}

/** The hits that this role may open, in the server's order. Groups without any are left out. */
export function susunHasilCari(
  data: HasilCariGlobal | undefined,
  role: Role | null | undefined,
): KelompokHasilCari<HasilBerute>[] {
  return (data?.kelompok ?? [])
    .map((kelompok) => ({
      ...kelompok,
      hasil: kelompok.hasil.flatMap((item) => {
        const rute = ruteHasilCari(item, role);
        return rute ? [{ ...item, rute }] : [];
      }),
    }))
    .filter(({ hasil }) => hasil.length > 0);
}
