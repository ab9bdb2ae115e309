import type { JtmKatalog } from '@/features/aset-jtm/rekaman';
import { UP3_LEVEL_ROLES } from '@/shared/auth/roles';
import { ingatPerObjek } from '@/shared/util/ingat';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';
import { urutkan } from '@/shared/util/urutan';
import { daftarSegmen, type BarisMaster, type SegmenWilayah } from '@/shared/wilayah/segmen';

type Teks = string | null | undefined;

export interface TempatSegmen {
  penyulang?: Teks;
  zona?: Teks;
  segmen?: Teks;
}

/** A name by which feeders, zones and segments are compared. */
export const besar = (teks: Teks): string => (teks ?? '').trim().toUpperCase();

/**
 * The identity of a result's segment. The segment's own name keeps its letter case, so "Seg A" and "SEG A" are two; to
 * compare a segment with lines or with the master data, take `kunciBandingSegmen`.
 */
export const kunciSegmen = ({ penyulang, zona, segmen }: TempatSegmen & { segmen: string }): string =>
  `${besar(penyulang)}|${besar(zona)}|${segmen.trim()}`;

/** The identity under which a line's results are found. Each result of a patrol asks it of thousands of lines again. */
export const kunciSegmenGaris = ingatPerObjek(
  ({ penyulang, penyulangKey, zona, segmen }: Pick<JtmKatalog, 'penyulang' | 'penyulangKey' | 'zona' | 'segmen'>) =>
    kunciSegmen({ penyulang: penyulangKey || penyulang, zona, segmen: segmen ?? '' }),
);

/** Equal for names that differ only in letter case. */
export const kunciBandingSegmen = ({ penyulang, zona, segmen }: TempatSegmen): string =>
  `${besar(penyulang)}|${besar(zona)}|${besar(segmen)}`;

type Jalur = Pick<JtmKatalog, 'id' | 'penyulang' | 'penyulangKey' | 'zona' | 'segmen'>;
export type JalurBerUlp = Jalur & { ulp?: Teks };

/** All comparison keys of a line: its feeder has a name and may have a key. */
export function kunciJalur(jalur: Jalur): string[] {
  const { penyulangKey } = jalur;
  const kunci = [kunciBandingSegmen(jalur)];
  if (penyulangKey) kunci.push(kunciBandingSegmen({ ...jalur, penyulang: penyulangKey }));
  return kunci;
}

/** A segment of a user's area, whether or not it is drawn on the map. */
export interface SegmenSemesta {
  /** The line's id, or the `kunciSegmen` of a segment without a line. */
  id: string;
  penyulang: string;
  zona: string;
  segmen: string;
  ulp: string | null;
  tergambar: boolean;
}

interface Akun {
  role?: Teks;
  up3: Teks;
  ulp: Teks;
}

/** The master data's segments of the user's area. */
export function segmenMasterWilayah(baris: readonly BarisMaster[], { role, up3, ulp }: Akun): SegmenWilayah[] {
  const peran = besar(role);
  const seluruhUlp = UP3_LEVEL_ROLES.includes(peran) || besar(ulp) === 'ALL';
  const kunciUp3 = peran === 'ADMIN' ? '' : kunciWilayah(up3, 'UP3');
  return daftarSegmen(baris, seluruhUlp ? null : ulp).filter(
    (segmen) => segmen.penyulang !== '' && (!kunciUp3 || kunciWilayah(segmen.up3, 'UP3') === kunciUp3),
  );
}

/** Every segment of an area once: the drawn ones, then those that only the master data knows. */
export function semestaSegmen(jalur: readonly JalurBerUlp[], master: readonly SegmenWilayah[]): SegmenSemesta[] {
  const terpakai = new Set<string>();
  const ambil = (kunci: readonly string[]) => {
    if (kunci.some((satu) => terpakai.has(satu))) return false;
    for (const satu of kunci) terpakai.add(satu);
    return true;
  };
  const digambar = jalur.filter((satu) => ambil(kunciJalur(satu)));
  const sisa = master.filter((satu) => ambil([kunciBandingSegmen(satu)]));
  return [
    ...digambar.map(({ id, penyulang, zona, segmen, ulp = null }) => ({
      id,
      penyulang: penyulang ?? '',
      zona: zona ?? '',
      segmen: segmen ?? '',
      ulp,
      tergambar: true,
    })),
    ...sisa.map(({ penyulang, zona, segmen, ulp }) => ({
      id: kunciSegmen({ penyulang, zona, segmen }),
      penyulang,
      zona,
      segmen,
      ulp,
      tergambar: false,
    })),
  ];
}

/** The list of lines stays the same for hours, and has thousands of them. */
const kunciDigambar = ingatPerObjek((jalur: readonly Jalur[]) => new Set(jalur.flatMap(kunciJalur)));

export function segmenBelumDigambar<Segmen extends TempatSegmen>(
  master: readonly Segmen[],
  jalur: readonly Jalur[],
): Segmen[] {
  const digambar = kunciDigambar(jalur);
  return master.filter((satu) => !digambar.has(kunciBandingSegmen(satu)));
}

/** The line of a segment. Without a feeder, the first one of that zone and name. */
export function jalurUntukSegmen<Satu extends Jalur>(jalur: readonly Satu[], dicari: TempatSegmen): Satu | null {
  const penyulang = besar(dicari.penyulang);
  const cocok = (satu: Satu) =>
    besar(satu.segmen) === besar(dicari.segmen) &&
    besar(satu.zona) === besar(dicari.zona) &&
    (!penyulang || besar(satu.penyulangKey) === penyulang || besar(satu.penyulang) === penyulang);
  return jalur.find(cocok) ?? null;
}

/** The texts as options: each once, whatever its letter case, in alphabetical order. */
export function pilihanUnik(teks: readonly Teks[]): string[] {
  const unik = new Map<string, string>();
  for (const satu of teks) {
    const kunci = besar(satu);
    if (kunci && !unik.has(kunci)) unik.set(kunci, satu!.trim());
  }
  const opsi = [...unik.values()].map((nama) => ({ nama }));
  return urutkan(opsi, ['nama']).map(({ nama }) => nama);
}
