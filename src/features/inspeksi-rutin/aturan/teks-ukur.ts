import { formatDateTime } from '@/shared/util/wita';

import type { InfoAmbang } from '../data/ambang';
import type { TingkatAlat } from './nilai-ukur';
import { LABEL_TINGKAT, type TingkatUkur } from './ukur';

/** Says where the thresholds come from, unless it is the server just now. */
export function catatanAmbang(info: InfoAmbang | undefined): string | null {
  if (!info || info.sumber === 'server') return null;
  if (info.sumber === 'bawaan') return 'Ambang bawaan — tingkat final dihitung server';
  const disimpan = formatDateTime(info.disimpanAt);
  return `Ambang terakhir dari server${disimpan ? ` ${disimpan}` : ''} — tingkat final dihitung server`;
}

interface KeadaanUkur {
  /** Null while the number can't be read. */
  tingkat: TingkatAlat | null;
  tingkatManual: TingkatUkur | '';
  /** What today's thresholds make of the same number. */
  hitungan: TingkatUkur | null;
}

/** What follows from an instrument's level, in one line. */
export function statusUkur({ tingkat, tingkatManual, hitungan }: KeadaanUkur): string {
  if (!tingkat) {
    return tingkatManual
      ? `Isi angka — koreksi ke ${LABEL_TINGKAT[tingkatManual]} berlaku sesudahnya.`
      : 'Isi angka — tingkat menyala otomatis.';
  }
  const { otomatis, berlaku } = tingkat;
  const temuan = berlaku !== 'NORMAL';
  const akibat = temuan ? 'jadi temuan' : 'hasil Baik';
  if (berlaku !== otomatis) return `Dikoreksi dari ${LABEL_TINGKAT[otomatis]} · ${akibat}`;
  if (otomatis !== hitungan) return `Tingkat tersimpan (ambang saat itu) · ${akibat}`;
  return temuan ? 'Jadi temuan' : 'Hasil Baik';
}
