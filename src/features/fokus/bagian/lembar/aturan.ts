/** How far the sheet is open, from the highest stop to the lowest. */
const TITIK_LEMBAR = ['penuh', 'sedang', 'ringkas'] as const;
export type TitikLembar = (typeof TITIK_LEMBAR)[number];

/** The spring of every move to a stop. */
export const PEGAS = { damping: 30, stiffness: 320, mass: 0.9, overshootClamping: false };
/** A finger that leaves faster than this, in pixels per second, throws the sheet to the next stop. */
const LEMPAR = 550;
/** No sheet is thrown faster. A phone that was held up reports whole moves at once, at speeds beyond any finger's. */
const LAJU_MAKS = 3000;
/** How far a finger moves up or down before it drags the sheet, and sideways before it can't any more. */
export const AMBANG = 10;
export const BATAS_SAMPING = 24;
/** Over the upper part of the screen, what floats above the sheet fades. */
const PUDAR_MULAI = 140;
const PUDAR_HABIS = 40;

const TINGGI_TERKECIL = 240;
const INTIP_BAWAAN = 64;
const JARAK_RINGKAS = 12;
const BEDA_SEDANG = 150;
const BAGIAN_SEDANG = 0.5;
const HAMBATAN = 0.25;
const JARAK_BAWAH_TERKECIL = 10;

export const jarakBawahLembar = (tepiBawah: number): number => Math.max(tepiBawah, JARAK_BAWAH_TERKECIL);

export interface BahanUkuran {
  tinggiJendela: number;
  /** The highest place of the sheet's upper edge. */
  atasMinimal: number;
  jarakBawah: number;
  /** The height of the handle and the head together, and that of the handle alone. */
  tinggiKepala: number;
  tinggiPegangan: number;
  /** Where the lowest stop ends in the head, once the head has told. */
  batasRingkas: number | null;
  /** Where the first row ends in the list, once it has told. */
  batasIntip: number | null;
  adaDaftar: boolean;
  /** From the top of the window, what the middle stop leaves free whenever the lowest one does. */
  bebasAtas?: number;
}

export interface UkuranLembar {
  tinggi: number;
  /** How far each stop lies below the highest one. */
  offset: Readonly<Record<TitikLembar, number>>;
}

export function ukurLembar(bahan: BahanUkuran): UkuranLembar {
  const {
    tinggiJendela,
    atasMinimal,
    jarakBawah,
    tinggiKepala,
    tinggiPegangan,
    batasRingkas,
    batasIntip,
    bebasAtas = 0,
  } = bahan;
  const tinggi = Math.max(TINGGI_TERKECIL, tinggiJendela - atasMinimal);
  const intip = bahan.adaDaftar ? (batasIntip ?? INTIP_BAWAAN) : 0;
  const isiRingkas = batasRingkas === null ? tinggiKepala + intip : tinggiPegangan + batasRingkas + JARAK_RINGKAS;
  const ringkas = Math.min(tinggi, isiRingkas + jarakBawah);
  const biasa = Math.min(tinggi, Math.max(ringkas + BEDA_SEDANG, Math.round(BAGIAN_SEDANG * tinggiJendela)));
  const sedang = Math.max(ringkas, Math.min(biasa, tinggiJendela - bebasAtas));
  return { tinggi, offset: { penuh: 0, sedang: tinggi - sedang, ringkas: tinggi - ringkas } };
}

/** The stop that a tap on the handle leads to. */
export function titikBerikutnya(titik: TitikLembar): TitikLembar {
  return titik === 'ringkas' ? 'sedang' : titik === 'sedang' ? 'penuh' : 'sedang';
}

/** Whether a finger that has moved this far drags the sheet, or can't any more. */
export function awalTarikan(geserX: number, geserY: number): 'mulai' | 'gagal' | 'tunggu' {
  'worklet';
  if (Math.abs(geserX) > BATAS_SAMPING) return 'gagal';
  return Math.abs(geserY) >= AMBANG && Math.abs(geserY) > Math.abs(geserX) ? 'mulai' : 'tunggu';
}

/** One drag: where the sheet stood when it began, and how much of the finger's way the list has taken. */
export interface Tarikan {
  awal: number;
  dasar: number;
  /** The finger came down on the head, so the list takes nothing. */
  dariKepala: boolean;
  /** The list can scroll: at the lowest stop it can't. */
  bisaGulir: boolean;
  /** How far it is scrolled. */
  gulirY: number;
}

const daftarMengambil = ({ bisaGulir, gulirY, dariKepala }: Tarikan): boolean => {
  'worklet';
  return bisaGulir && gulirY > 0 && !dariKepala;
};

/** What the list has taken when a drag begins. */
export function dasarAwal(tarikan: Tarikan, geser: number): number {
  'worklet';
  return daftarMengambil(tarikan) ? geser : 0;
}

/** Where the sheet stands when the finger has come this far. A null leaves it where it is. */
export function ikutiTarikan(tarikan: Tarikan, geser: number, terendah: number): { y: number | null; dasar: number } {
  'worklet';
  const { awal, dasar, dariKepala, bisaGulir } = tarikan;
  if (daftarMengambil(tarikan)) return { y: null, dasar: geser };
  const y = awal + geser - dasar;
  // From the list the sheet can be pulled down, but not pushed up: that scrolls.
  if (bisaGulir && !dariKepala && y < awal && awal > 0) return { y: awal, dasar: geser };
  if (y < 0 && bisaGulir) return { y: 0, dasar: awal + geser };
  if (y < 0) return { y: y * HAMBATAN, dasar };
  return { y: y > terendah ? terendah + (y - terendah) * HAMBATAN : y, dasar };
}

/** The finger's speed as far as it was meant for the sheet. */
export function lajuLepas(tarikan: Tarikan, laju: number): number {
  'worklet';
  const keDaftar = tarikan.bisaGulir && !tarikan.dariKepala && (tarikan.gulirY > 0 || (laju < 0 && tarikan.awal > 0));
  return keDaftar ? 0 : Math.max(-LAJU_MAKS, Math.min(LAJU_MAKS, laju));
}

/** Where the sheet comes to rest after the finger has left it. */
export function titikSetelahLepas(y: number, laju: number, offset: UkuranLembar['offset']): TitikLembar {
  'worklet';
  const { penuh, sedang, ringkas } = offset;
  if (laju > LEMPAR) return penuh - y > 1 ? 'penuh' : sedang - y > 1 ? 'sedang' : 'ringkas';
  if (laju < -LEMPAR) return y - ringkas > 1 ? 'ringkas' : y - sedang > 1 ? 'sedang' : 'penuh';
  const [kePenuh, keSedang, keRingkas] = [Math.abs(y - penuh), Math.abs(y - sedang), Math.abs(y - ringkas)];
  if (kePenuh <= keSedang && kePenuh <= keRingkas) return 'penuh';
  return keSedang <= keRingkas ? 'sedang' : 'ringkas';
}

/** How clearly shows what floats above the sheet. */
export function kejelasanAksesori(y: number): number {
  'worklet';
  return Math.min(1, Math.max(0, (y - PUDAR_HABIS) / (PUDAR_MULAI - PUDAR_HABIS)));
}
