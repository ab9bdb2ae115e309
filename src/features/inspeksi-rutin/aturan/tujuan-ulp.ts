import { kunciWilayah } from '@/shared/util/kunci-wilayah';

import { akunTingkatUp3, namaWilayah, type AkunWilayah } from './susulan';
import { TUJUAN_KOSONG, type TujuanSesi } from './tujuan';

type Teks = string | null | undefined;

/** By label, the areas in which a patrol may be planned. */
export type OpsiUlp = ReadonlyMap<string, { up3: string; ulp: string }>;

/** The ULPs of the account's UP3; for an account above them, those of all UP3s. */
export function opsiUlpTujuan(master: readonly { up3?: Teks; ulp?: Teks }[], akun: AkunWilayah): OpsiUlp {
  const up3Akun = namaWilayah(akun.up3, 'UP3').toUpperCase();
  const opsi = new Map<string, { up3: string; ulp: string }>();
  for (const baris of master) {
    const up3 = namaWilayah(baris.up3, 'UP3');
    const ulp = namaWilayah(baris.ulp, 'ULP');
    if (!up3 || !ulp || (up3Akun && up3.toUpperCase() !== up3Akun)) continue;
    const label = up3Akun ? ulp : `${ulp} (${up3})`;
    if (!opsi.has(label)) opsi.set(label, { up3, ulp });
  }
  return opsi;
}

/** The label of a ULP's option. */
export function labelUlpTujuan(opsi: OpsiUlp, ulp: Teks): string | null {
  const kunci = kunciWilayah(ulp, 'ULP');
  return [...opsi].find(([, satu]) => kunci !== '' && kunciWilayah(satu.ulp, 'ULP') === kunci)?.[0] ?? null;
}

/** The target in the area of an option. A target without a feeder begins anew there. */
export const diUlp = (nilai: TujuanSesi, { up3, ulp }: { up3: string; ulp: string }): TujuanSesi => ({
  ...(nilai.penyulang ? nilai : TUJUAN_KOSONG),
  up3,
  ulp,
});

/** The target with the area that follows from the account or the options alone. Null when there is nothing to set. */
export function denganWilayahPasti(nilai: TujuanSesi, akun: AkunWilayah, opsi: OpsiUlp): TujuanSesi | null {
  if (!akunTingkatUp3(akun)) {
    const ulp = namaWilayah(akun.ulp, 'ULP');
    const lain = kunciWilayah(nilai.ulp, 'ULP') !== kunciWilayah(ulp, 'ULP');
    return ulp && (lain || !nilai.up3) ? { ...nilai, up3: namaWilayah(akun.up3, 'UP3') || null, ulp } : null;
  }
  if (!nilai.ulp) {
    const [satu, kedua] = opsi.values();
    return satu && !kedua ? diUlp(nilai, satu) : null;
  }
  const cocok = nilai.up3 ? undefined : opsi.get(labelUlpTujuan(opsi, nilai.ulp) ?? '');
  return cocok ? { ...nilai, ...cocok } : null;
}
