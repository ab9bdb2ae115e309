import {
  alasanUkurBelum,
  fotoBaruTerpilih,
  pengukuranLokal,
  tingkatNilai,
  titikUkurEfektif,
  type NilaiUkur,
  type UkurIsian,
} from '@/features/inspeksi-rutin/aturan/nilai-ukur';
import {
  alatDari,
  ALAT_TIER2,
  bacaPengukuran,
  GRUP_FOTO_ALAT,
  rapikanAlat,
  TINGKAT_UKUR,
  tingkatTerburuk,
  type AlatTier2,
  type AmbangTier2,
  type TingkatUkur,
  type UkurKirim,
} from '@/features/inspeksi-rutin/aturan/ukur';

import type { TemuanRecord } from './rekaman';

// A finding of tier 2 was measured with instruments, one of tier 1 was seen.

export const ALAT_TEMUAN = ALAT_TIER2;

export const PESAN_TINGKAT_NORMAL =
  'Tingkat ukur Normal — bukan temuan. Catat sebagai hasil Baik di menu Inspeksi Tier 2, atau koreksi tingkatnya dengan alasan.';

interface FotoBertempat {
  uri: string;
  group: string;
  index: number;
}

/** The fields of tier 2 as screens show them until the server has graded the measurements. */
export function snapshotUkurTemuan(daftar: readonly UkurKirim[], ambang: AmbangTier2, foto: readonly FotoBertempat[]) {
  const pengukuran = pengukuranLokal(daftar, ambang).map((entri) => {
    const milikAlat = foto.filter(({ group }) => group === GRUP_FOTO_ALAT[entri.alat]);
    return { ...entri, fotoUrls: milikAlat.sort((a, b) => a.index - b.index).map(({ uri }) => uri) };
  });
  return {
    tier: 2,
    pengukuran,
    tingkatUkur: tingkatTerburuk(pengukuran.map(({ tingkat }) => tingkat)),
    alatUkur: pengukuran.map(({ alat }) => alat),
  };
}

/** A text that is the same for two forms exactly when their measurements and new photos are. */
export function sidikUkur(tier: 1 | 2, nilai: NilaiUkur): string {
  if (tier !== 2) return '1';
  const alat = rapikanAlat(nilai.alat);
  const bila = (dipakai: AlatTier2, teks: string) => (alat.includes(dipakai) ? teks.trim() : '');
  return JSON.stringify({
    alat,
    titik: titikUkurEfektif(nilai),
    suhu: bila('THERMOVISION', nilai.suhuTitik),
    db: bila('PD', nilai.nilaiDb),
    koreksi: alat.map((satu) => {
      const { tingkatManual, alasanKoreksi } = nilai.koreksi[satu];
      return [tingkatManual, tingkatManual ? alasanKoreksi.trim() : ''];
    }),
    foto: Object.entries(fotoBaruTerpilih(nilai)).map(([satu, foto]) => [satu, foto.map(({ uri }) => uri)]),
  });
}

/** Why the measurement can't be sent yet. One that is normal everywhere is no finding. */
export function alasanTier2Belum(nilai: NilaiUkur, ambang: AmbangTier2): string | null {
  const alasan = alasanUkurBelum(nilai, ALAT_TEMUAN, ambang);
  if (alasan) return `Pengukuran: ${alasan}`;
  return tingkatNilai(nilai, ambang)?.terburuk === 'NORMAL' ? PESAN_TINGKAT_NORMAL : null;
}

/** Whether the measurement shows that there is anything wrong. */
export function tampilItemTier2(nilai: UkurIsian, ambang: AmbangTier2): boolean {
  const tingkat = tingkatNilai(nilai, ambang);
  return tingkat !== null && tingkat.terburuk !== 'NORMAL';
}

/** The level and the instruments of a finding in a list. Null for one of tier 1. */
export function ringkasTierBaris(
  row: Pick<TemuanRecord, 'tingkatUkur' | 'alatUkur' | 'pengukuran'>,
): { tingkat: TingkatUkur; alat: AlatTier2[] } | null {
  const tingkat = TINGKAT_UKUR.find((satu) => satu === row.tingkatUkur);
  if (tingkat) return { tingkat, alat: alatDari(row.alatUkur) };
  const pengukuran = row.pengukuran ? bacaPengukuran(row.pengukuran) : null;
  return (
    pengukuran && {
      tingkat: tingkatTerburuk(pengukuran.map((entri) => entri.tingkat)),
      alat: pengukuran.map(({ alat }) => alat),
    }
  );
}
