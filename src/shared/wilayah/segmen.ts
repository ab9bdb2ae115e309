import { kunciWilayah } from '@/shared/util/kunci-wilayah';
import { urutkan } from '@/shared/util/urutan';

/** One segment of a feeder, with the units it belongs to. */
export interface SegmenWilayah {
  up3: string;
  ulp: string;
  /** May be empty. */
  penyulang: string;
  zona: string;
  segmen: string;
}

/** A row of the master data, as far as it names a segment. */
export type BarisMaster = { readonly [kolom in keyof SegmenWilayah]?: string | null };

/** The distinct segments of the master data, of one ULP when it is named. Rows without a full place are left out. */
export function daftarSegmen(baris: readonly BarisMaster[], ulp?: string | null): SegmenWilayah[] {
  const ulpDicari = kunciWilayah(ulp, 'ULP');
  const unik = new Map<string, SegmenWilayah>();
  for (const satu of baris) {
    if (ulpDicari && kunciWilayah(satu.ulp, 'ULP') !== ulpDicari) continue;
    const isi: SegmenWilayah = {
      up3: satu.up3?.trim() ?? '',
      ulp: satu.ulp?.trim() ?? '',
      penyulang: satu.penyulang?.trim() ?? '',
      zona: satu.zona?.trim() ?? '',
      segmen: satu.segmen?.trim() ?? '',
    };
    if (!isi.segmen || !isi.up3 || !isi.ulp || !isi.zona) continue;
    const kunci = `${isi.up3}|${isi.ulp}|${isi.penyulang}|${isi.zona}|${isi.segmen}`.toUpperCase();
    if (!unik.has(kunci)) unik.set(kunci, isi);
  }
  return urutkan([...unik.values()], ['segmen', 'penyulang', 'zona']);
}

const samaNama = (a: string, b?: string | null) => a.trim().toUpperCase() === b?.trim().toUpperCase();

/** Whether the master data have a segment, in whatever letter case. A level that it leaves empty may be any. */
export function segmenTerdaftar(baris: readonly BarisMaster[], { up3, ulp, ...jaringan }: SegmenWilayah): boolean {
  const kunciUp3 = kunciWilayah(up3, 'UP3');
  const kunciUlp = kunciWilayah(ulp, 'ULP');
  const terisi = (['segmen', 'zona', 'penyulang'] as const).filter((tingkat) => jaringan[tingkat].trim() !== '');
  return baris.some(
    (satu) =>
      terisi.every((tingkat) => samaNama(jaringan[tingkat], satu[tingkat])) &&
      kunciWilayah(satu.ulp, 'ULP') === kunciUlp &&
      kunciWilayah(satu.up3, 'UP3') === kunciUp3,
  );
}

/** A row of this unit, with its names as the master data write them. Without a ULP, a row of the whole UP3. */
export function barisUnit<Baris extends BarisMaster>(
  baris: readonly Baris[],
  { up3, ulp }: Pick<BarisMaster, 'up3' | 'ulp'>,
): Baris | undefined {
  const [kunciUp3, kunciUlp] = [kunciWilayah(up3, 'UP3'), kunciWilayah(ulp, 'ULP')];
  return baris.find(
    (satu) => kunciWilayah(satu.up3, 'UP3') === kunciUp3 && (!kunciUlp || kunciWilayah(satu.ulp, 'ULP') === kunciUlp),
  );
}

/** "ULP Kota → Penyulang Mawar → Zona 1". */
export function jalurSegmen({ ulp, penyulang, zona }: SegmenWilayah): string {
  return [ulp, penyulang, zona].filter(Boolean).join(' → ');
}

/** Equal for the same segment. Case and blanks count. */
export const identitasSegmen = ({ up3, ulp, penyulang, zona, segmen }: SegmenWilayah): string =>
  [up3, ulp, penyulang, zona, segmen].join('|');
