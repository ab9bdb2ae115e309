import { paramText, type RouteParams } from '@/shared/form/opening';
import { gabungTeks } from '@/shared/util/teks';

import type { HasilInspeksi } from '../rekaman';
import { ringkasSesi, type ringkasPatroliBulan } from './cakupan';
import { TUJUAN_KOSONG, type TujuanSesi } from './tujuan';
import { rapikanTujuan } from './tujuan-terencana';

export const SALINAN_TERAKHIR = 'Salinan terakhir — belum tersambung ke server.';
export const TEKS_MEMERIKSA_SESI = 'Memeriksa sesi aktif…';

/** The target of a link that starts a patrol, or null for any other link. A ULP counts only with a feeder. */
export function tujuanDariTautan(params: RouteParams): TujuanSesi | null {
  if (paramText(params.mulai) !== '1') return null;
  const { penyulangTujuan, zonaTujuan, segmenTujuan } = rapikanTujuan({
    penyulangTujuan: paramText(params.penyulang),
    zonaTujuan: paramText(params.zona),
    segmenTujuan: paramText(params.segmen),
  });
  if (!penyulangTujuan) return TUJUAN_KOSONG;
  const ulp = paramText(params.ulp) || null;
  return { up3: null, ulp, penyulang: penyulangTujuan, zona: zonaTujuan, segmen: segmenTujuan };
}

/** What the patrol home has done by itself since it was opened. */
export interface SudahDilakukan {
  /** It has once looked for a running session. */
  diperiksa: boolean;
  /** It has once offered to start a patrol. */
  ditawarkan: boolean;
}

interface KeadaanBeranda extends SudahDilakukan {
  /** The phone's sessions are known, and the server isn't being asked for others. */
  pasti: boolean;
  adaSesi: boolean;
  /** A link asks for a new patrol, and the user may start one. */
  diminta: boolean;
}

/** What the patrol home does next by itself: each thing once, and only when it's certain what runs. */
export function langkahBeranda(keadaan: KeadaanBeranda): 'ke-sesi' | 'tawarkan' | 'diam' {
  const { pasti, adaSesi, diminta, diperiksa, ditawarkan } = keadaan;
  if (!pasti) return 'diam';
  if (adaSesi) return diperiksa ? 'diam' : 'ke-sesi';
  return diminta && !ditawarkan ? 'tawarkan' : 'diam';
}

interface IsiSubjudul {
  aktif: { hasil: readonly HasilInspeksi[] } | null;
  melanjutkan: boolean;
  wilayah: boolean;
  /** Null while nobody knows them, since no list was ever read. */
  jumlah: ReturnType<typeof ringkasPatroliBulan> | null;
}

/** The line under the title of the patrol home. */
export function subjudulBeranda({ aktif, melanjutkan, wilayah, jumlah }: IsiSubjudul): string | undefined {
  if (aktif) {
    const { hasil, segmen } = ringkasSesi(aktif.hasil);
    return `Sesi aktif · ${hasil} hasil · ${segmen} segmen`;
  }
  if (melanjutkan) return TEKS_MEMERIKSA_SESI;
  if (!jumlah) return undefined;
  const { sesi, petugas, temuan } = jumlah;
  return gabungTeks(' · ', [`${sesi} sesi`, wilayah && `${petugas} petugas`, `${temuan} temuan`]);
}
