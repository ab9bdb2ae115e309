/*
 * Paints a photo and, along its lower edge, a panel with a small map on the left and the stamp's
 * texts on the right. `lukisStempel` scales the canvas first, and the panel, map and texts then
 * count in the units of the reference photo. The texts are broken and measured before the panel is
 * drawn, because their height helps decide how tall it is and where it starts. The look of the map
 * follows the status of `Minimap`, whose pictures the caller has already opened.
 */
import type { Canvas, Picture, Rect, TextStyle } from '@/platform/drawing/types';
import type { ImageSize } from '@/platform/image-editor/types';
import { garisDasar, isiPenuh } from '@/shared/foto/melukis';
import { ATRIBUSI_TILE, UKURAN_TILE } from '@/shared/map/tile';
import { SISI_PENDEK } from '@/shared/media/rencana-foto';

import type { BarisStempel } from './isi';
import { pecahBaris } from './pecah-baris';
import { WARNA_STEMPEL as WARNA } from './warna';

// All measures are those of a photo whose short side is `SISI_PENDEK`, so that the stamp looks alike on any size.

export const SISI_PETA = 220;
const SUDUT_PETA = 20;
const PANEL = { kiri: 30, bawah: 32, lebar: 1140, sudut: 24, tepi: 14, sela: 16 };
const SELA_BARIS = 10;
/**
 * 1140 - 2 × 14 - 220 - 16 leaves 876, so a full line ends at the panel's inner edge.
 */
const LEBAR_TEKS = PANEL.lebar - 2 * PANEL.tepi - SISI_PETA - PANEL.sela;

/** The panel is too light to carry white text over sky or concrete. */
const shadow = { color: WARNA.bayangan, blur: 6 };

/**
 * In the order in which they stand on the photo, from top to bottom. `tinggi` is the height of one
 * broken line, so an address on two lines takes 88.
 */
const BARIS: { isi: keyof BarisStempel; tinggi: number; barisMaks: number; gaya: TextStyle }[] = [
  {
    isi: 'waktu',
    tinggi: 52,
    barisMaks: 1,
    gaya: { size: 44, weight: 700, letterSpacing: 0.2, color: WARNA.teks, shadow },
  },
  {
    isi: 'alamat',
    tinggi: 44,
    barisMaks: 2,
    gaya: { size: 36, weight: 400, letterSpacing: 0.3, color: WARNA.teks, shadow },
  },
  {
    isi: 'koordinat',
    tinggi: 42,
    barisMaks: 1,
    gaya: { size: 34, weight: 500, letterSpacing: 0.3, tabular: true, color: WARNA.koordinat, shadow },
  },
  {
    isi: 'merek',
    tinggi: 32,
    barisMaks: 1,
    gaya: { size: 26, weight: 600, letterSpacing: 0.4, color: WARNA.merek, shadow },
  },
];

/** A map pin in a square of 24. */
const PIN =
  'M20 10c0 5-5.5 10.2-7.4 11.8a1 1 0 0 1-1.2 0C9.5 20.2 4 15 4 10a8 8 0 0 1 16 0M15 10a3 3 0 0 1-6 0a3 3 0 0 1 6 0';
const SISI_PIN = 72;
const SISI_TITIK = 36;

export type Minimap =
  | { status: 'ada'; ubin: { gambar: Picture; kiri: number; atas: number }[] }
  /** The position is known, but not its map. */
  | { status: 'kosong' }
  | { status: 'tanpa-posisi' };

/**
 * A dot of 36 in a map of 220 starts 92 in from each edge.
 */
function diTengah(kotak: Rect, sisi: number): Rect {
  return { x: kotak.x + (kotak.width - sisi) / 2, y: kotak.y + (kotak.height - sisi) / 2, width: sisi, height: sisi };
}

function lukisAtribusi(kanvas: Canvas, peta: Rect): void {
  const gaya: TextStyle = { size: 12, weight: 600, color: WARNA.atribusi };
  const [tepi, height] = [6, 18];
  const width = kanvas.measure(ATRIBUSI_TILE, gaya) + 2 * tepi;
  const [x, y] = [peta.x + peta.width - 6 - width, peta.y + peta.height - 4 - height];
  kanvas.box({ x, y, width, height }, { radius: height / 2, fill: WARNA.latarAtribusi });
  kanvas.text(ATRIBUSI_TILE, { x: x + tepi, y: garisDasar(y, height, gaya) }, gaya);
}

/**
 * The order of painting matters: the tiles cover the background, and the dot and the thin border
 * go over the tiles. An empty map returns early, so its translucent fill lies on the panel and not
 * on `WARNA.peta`.
 */
function lukisPeta(kanvas: Canvas, peta: Minimap, kotak: Rect): void {
  const radius = SUDUT_PETA;
  if (peta.status === 'kosong') {
    kanvas.box(kotak, { radius, fill: WARNA.petaKosong, border: { width: 1, color: WARNA.tepiPetaKosong } });
    return;
  }
  kanvas.box(kotak, { radius, fill: WARNA.peta });
  if (peta.status === 'tanpa-posisi') {
    const { x, y } = diTengah(kotak, SISI_PIN);
    kanvas.transformed({ x, y, scale: SISI_PIN / 24 }, () => kanvas.outline(PIN, { width: 1.5, color: WARNA.pin }));
  } else {
    kanvas.clipped(kotak, radius, () => {
      for (const { gambar, kiri, atas } of peta.ubin) {
        kanvas.picture(gambar, { x: kotak.x + kiri, y: kotak.y + atas, width: UKURAN_TILE, height: UKURAN_TILE });
      }
      lukisAtribusi(kanvas, kotak);
    });
    const border = { width: 5, color: WARNA.tepiTitik };
    kanvas.box(diTengah(kotak, SISI_TITIK), { radius: SISI_TITIK / 2, fill: WARNA.titik, border });
  }
  kanvas.box(kotak, { radius, border: { width: 1, color: WARNA.tepiPeta } });
}

/** The lines as they break, each with its baseline from the top of the text, and the height of all. */
function susunTeks(kanvas: Canvas, isi: BarisStempel) {
  const baris: { teks: string; dasar: number; gaya: TextStyle }[] = [];
  let atas = 0;
  for (const { isi: nama, tinggi, barisMaks, gaya } of BARIS) {
    const ukur = (teks: string) => kanvas.measure(teks, gaya);
    // Line breaks in an address become single spaces, because `pecahBaris` looks only for spaces
    // when it seeks a place between words.
    const pecahan = pecahBaris(isi[nama].replace(/\s*\n\s*/g, ' ').trim(), { lebar: LEBAR_TEKS, barisMaks, ukur });
    for (const teks of pecahan) {
      baris.push({ teks, dasar: garisDasar(atas, tinggi, gaya), gaya });
      atas += tinggi;
    }
    // A text without lines takes no gap either, so a missing address leaves no hole: 52 + 10 + 42
    // + 10 + 32 = 146 in all.
    if (pecahan.length > 0) atas += SELA_BARIS;
  }
  return { baris, tinggi: atas - SELA_BARIS };
}

interface Lukisan {
  ukuran: ImageSize;
  foto: Picture;
  isi: BarisStempel;
  peta: Minimap;
}

/** Paints the photo with its stamp along the lower edge. */
export function lukisStempel(kanvas: Canvas, { ukuran, foto, isi, peta }: Lukisan): void {
  const seluruh = { x: 0, y: 0, ...ukuran };
  kanvas.box(seluruh, { fill: WARNA.latar });
  isiPenuh(kanvas, foto, seluruh);

  const scale = Math.min(ukuran.width, ukuran.height) / SISI_PENDEK;
  kanvas.transformed({ scale }, () => {
    const teks = susunTeks(kanvas, isi);
    // The map sets the least height, 220 + 28 = 248. Texts with an address on two lines come to
    // 244 and stretch the panel to 272.
    const height = Math.max(SISI_PETA, teks.tinggi) + 2 * PANEL.tepi;
    // Dividing the photo's height by `scale` brings it into the units of the stamp. For 1600 at
    // scale 1 and a panel of 248, `y` is 1320.
    const panel = {
      x: PANEL.kiri,
      y: Math.round(ukuran.height / scale) - PANEL.bawah - height,
      width: PANEL.lebar,
      height,
    };
    kanvas.box(panel, { radius: PANEL.sudut, fill: WARNA.panel });

    // Only the vertical centring is used here; the `x` after the spread replaces the centred one.
    const kotakPeta = { ...diTengah(panel, SISI_PETA), x: panel.x + PANEL.tepi };
    lukisPeta(kanvas, peta, kotakPeta);

    const [x, atas] = [kotakPeta.x + SISI_PETA + PANEL.sela, panel.y + (height - teks.tinggi) / 2];
    for (const { teks: baris, dasar, gaya } of teks.baris) kanvas.text(baris, { x, y: atas + dasar }, gaya);
  });
}
