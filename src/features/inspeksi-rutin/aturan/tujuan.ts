import type { JtmKatalog } from '@/features/aset-jtm/rekaman';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';
import { gabungTeks } from '@/shared/util/teks';
import type { BarisMaster } from '@/shared/wilayah/segmen';

import { besar, pilihanUnik, segmenMasterWilayah } from './segmen';
import type { TujuanSesiTerencana } from './tujuan-terencana';

type Teks = string | null;

/** Where a patrol is planned. A zone only with a feeder, a segment only with a zone. */
export interface TempatTujuan {
  penyulang: Teks;
  zona: Teks;
  segmen: Teks;
}

/** The area and the planned target of a session. */
export interface TujuanSesi extends TempatTujuan {
  up3: Teks;
  ulp: Teks;
}

export const TUJUAN_KOSONG: TujuanSesi = { up3: null, ulp: null, penyulang: null, zona: null, segmen: null };

const nama = (teks: Teks) => teks?.trim() || null;
const sama = (a: Teks, b: Teks) => besar(a) === besar(b);

export const gantiPenyulang = <Nilai extends TempatTujuan>(nilai: Nilai, penyulang: Teks): Nilai => ({
  ...nilai,
  penyulang: nama(penyulang),
  zona: null,
  segmen: null,
});

export const gantiZona = <Nilai extends TempatTujuan>(nilai: Nilai, zona: Teks): Nilai => ({
  ...nilai,
  zona: nilai.penyulang ? nama(zona) : null,
  segmen: null,
});

export const gantiSegmen = <Nilai extends TempatTujuan>(nilai: Nilai, segmen: Teks): Nilai => ({
  ...nilai,
  segmen: nilai.penyulang && nilai.zona ? nama(segmen) : null,
});

export const opsiPenyulang = (baris: readonly TempatTujuan[]): string[] =>
  pilihanUnik(baris.map(({ penyulang }) => penyulang));

/** The rows of one feeder, so that zones and segments of others don't mix in. */
export const sumberPenyulang = (baris: readonly TempatTujuan[], penyulang: Teks): TempatTujuan[] =>
  nama(penyulang) ? baris.filter((satu) => sama(satu.penyulang, penyulang)) : [];

export const opsiZona = (baris: readonly TempatTujuan[]): string[] => pilihanUnik(baris.map(({ zona }) => zona));

export const opsiSegmen = (baris: readonly TempatTujuan[], zona: Teks): string[] =>
  nama(zona) ? pilihanUnik(baris.filter((satu) => sama(satu.zona, zona)).map(({ segmen }) => segmen)) : [];

type Wilayah = Pick<TujuanSesi, 'up3' | 'ulp'>;

/** What may be chosen in an area: the drawn segments, then those that only the master data knows. */
export function sumberTujuanJaringan(
  katalog: readonly JtmKatalog[],
  master: readonly BarisMaster[],
  wilayah: Wilayah | null,
  akun: Wilayah & { role?: Teks },
): TempatTujuan[] {
  const kunciUlp = kunciWilayah(wilayah?.ulp, 'ULP');
  const digambar = katalog.filter(({ ulp }) => !kunciUlp || kunciWilayah(ulp, 'ULP') === kunciUlp);
  const terdaftar = segmenMasterWilayah(master, wilayah?.ulp ? { up3: wilayah.up3, ulp: wilayah.ulp } : akun);
  return [...digambar, ...terdaftar].map(({ penyulang, zona, segmen }) => ({ penyulang, zona, segmen }));
}

/** "Mawar → Zona 1 → Segmen 2". Null without a feeder. */
export function labelTujuan({ penyulangTujuan, zonaTujuan, segmenTujuan }: TujuanSesiTerencana): string | null {
  if (!penyulangTujuan?.trim()) return null;
  return gabungTeks(
    ' → ',
    [penyulangTujuan, zonaTujuan, segmenTujuan].map((satu) => satu?.trim()),
  );
}
