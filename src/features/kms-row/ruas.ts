import { v7 as uuidv7 } from 'uuid';

import type { KmsRow } from '@/shared/schemas/kms-row';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { teksAtauKosong } from '@/shared/util/nilai';
import type { SegmenWilayah } from '@/shared/wilayah/segmen';

export const MAKS_RUAS_KMS = 30;

/** One segment of a report. A level that isn't chosen yet is empty. */
export type Ruas = Pick<SegmenWilayah, 'penyulang' | 'zona' | 'segmen'>;

export interface RuasForm extends Ruas {
  /** Tells the rows of a form apart. It is never sent or stored. */
  key: string;
}

export interface RuasKirim extends Omit<Ruas, 'zona'> {
  zona: string | null;
}

type Tersimpan = Partial<Record<keyof Ruas, unknown>>;

/** The form in which names are compared. */
export const samakan = (nama: string): string => nama.trim().toUpperCase().replace(/\s+/g, ' ');

export const ruasDari = ({ penyulang, zona, segmen }: Tersimpan): Ruas => ({
  penyulang: teksAtauKosong(penyulang),
  zona: teksAtauKosong(zona),
  segmen: teksAtauKosong(segmen),
});

export const ruasKosong = (isi: Tersimpan = {}): RuasForm => ({ key: uuidv7(), ...ruasDari(isi) });

export const adaSegmen = ({ segmen }: Pick<Ruas, 'segmen'>): boolean => segmen.trim() !== '';

const kunciDuplikatRuas = ({ penyulang, zona, segmen }: Ruas) => [penyulang, zona, segmen].map(samakan).join('|');

/** The rows that repeat an earlier one, in their order. */
export function indeksDuplikat(ruas: readonly Ruas[]): Set<number> {
  const kunci = ruas.map((baris) => adaSegmen(baris) && kunciDuplikatRuas(baris));
  return new Set(kunci.flatMap((satu, index) => (satu && kunci.indexOf(satu) < index ? [index] : [])));
}

const TINGKAT_RUAS = [
  ['penyulang', 'Penyulang'],
  ['zona', 'Zona'],
  ['segmen', 'Segmen'],
] as const;

export function alasanRuasKurang(ruas: readonly Ruas[]): string | null {
  if (ruas.length === 0) return 'Belum ada segmen';
  if (ruas.length > MAKS_RUAS_KMS) return `Paling banyak ${MAKS_RUAS_KMS} segmen per laporan`;
  for (const [index, baris] of ruas.entries()) {
    const kosong = TINGKAT_RUAS.find(([tingkat]) => baris[tingkat].trim() === '');
    if (kosong) return `${ruas.length > 1 ? `Segmen ${index + 1}: ` : ''}${kosong[1]} belum dipilih`;
  }
  const [kembar] = indeksDuplikat(ruas);
  return kembar === undefined ? null : `Segmen ${ruas[kembar]!.segmen.trim()} tercantum dua kali`;
}

type HasilTambah = 'kembar' | 'diisi' | 'penuh' | 'ditambah';

/** A picked segment takes the first empty row, or else a new one. */
export function tambahkanSegmen(ruas: readonly RuasForm[], pilihan: Ruas): { ruas: RuasForm[]; hasil: HasilTambah } {
  if (indeksDuplikat([...ruas, pilihan]).has(ruas.length)) return { ruas: [...ruas], hasil: 'kembar' };
  const kosong = ruas.find((baris) => !adaSegmen(baris));
  if (kosong)
    return {
      ruas: ruas.map((baris) => (baris === kosong ? { ...baris, ...ruasDari(pilihan) } : baris)),
      hasil: 'diisi',
    };
  if (ruas.length >= MAKS_RUAS_KMS) return { ruas: [...ruas], hasil: 'penuh' };
  return { ruas: [...ruas, ruasKosong(pilihan)], hasil: 'ditambah' };
}

export function susunRuasKirim(ruas: readonly Tersimpan[]): RuasKirim[] {
  return ruas.map(ruasDari).map(({ penyulang, zona, segmen }) => ({
    penyulang: penyulang.trim(),
    zona: zona.trim() || null,
    segmen: segmen.trim(),
  }));
}

/** A report also names its first segment in fields of its own. */
export function ringkasDariRuas([pertama]: readonly RuasKirim[]): Record<keyof Ruas, string | null> {
  return { penyulang: pertama?.penyulang ?? null, zona: pertama?.zona ?? null, segmen: pertama?.segmen ?? null };
}

export function ruasSama(a: readonly RuasKirim[], b: readonly RuasKirim[]): boolean {
  return (
    a.length === b.length &&
    a.every((baris, index) => TINGKAT_RUAS.every(([tingkat]) => baris[tingkat] === b[index]![tingkat]))
  );
}

/** The entries of a stored list that are objects. */
export const entriRuas = (ruas: unknown) => (Array.isArray(ruas) ? ruas.filter(isPlainObject) : []);

type DenganRuas = Partial<Pick<KmsRow, 'ruas' | keyof Ruas>>;

/** The segments of a stored report. An older one has no list, and names its one segment in its own fields. */
export function ruasLaporan(laporan: DenganRuas): RuasKirim[] {
  const daftar = entriRuas(laporan.ruas);
  return daftar.length > 0 ? susunRuasKirim(daftar) : susunRuasKirim([laporan]).filter(adaSegmen);
}

export function ruasFormDariLaporan(laporan: DenganRuas): RuasForm[] {
  const ruas = ruasLaporan(laporan);
  return (ruas.length > 0 ? ruas : susunRuasKirim([laporan])).map(ruasKosong);
}

export const ruasUntukDraft = (ruas: readonly RuasForm[]): Ruas[] => ruas.map(ruasDari);

/** The rows of a draft. One of an earlier version names its only segment in its own fields. */
export function ruasFormDariDraft(data: PlainObject): RuasForm[] {
  const ruas = entriRuas(data.ruas);
  return (ruas.length > 0 ? ruas : [data]).map(ruasKosong);
}

/** What the server is asked about. */
export const ruasUntukCek = (ruas: readonly Pick<Ruas, 'penyulang' | 'segmen'>[]) =>
  ruas.map(({ penyulang, segmen }) => ({ penyulang: penyulang.trim(), segmen: segmen.trim() }));

/** The different feeders of these segments, in their order. */
export const penyulangRuas = (ruas: readonly RuasKirim[]): string[] => [
  ...new Set(ruas.map(({ penyulang }) => penyulang).filter(Boolean)),
];

export function judulBarisKms(laporan: DenganRuas): string {
  const ruas = ruasLaporan(laporan);
  if (ruas.length <= 1) return laporan.segmen?.trim() || ruas[0]?.segmen || laporan.zona?.trim() || '—';
  const penyulang = penyulangRuas(ruas);
  const nama = penyulang.slice(0, 2).join(', ') + (penyulang.length > 2 ? ` +${penyulang.length - 2}` : '');
  return [nama, `${ruas.length} segmen`].filter(Boolean).join(' · ');
}
