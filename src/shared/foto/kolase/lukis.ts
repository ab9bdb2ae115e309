import type { Canvas, Picture, TextStyle } from '@/platform/drawing/types';
import type { ImageSize } from '@/platform/image-editor/types';
import { garisDasar, isiPenuh } from '@/shared/foto/melukis';

import { WARNA_KOLASE as WARNA } from './warna';

// The collage is laid out at this height, and then enlarged as a whole.
const PANEL_HEIGHT = 1600;
const SELA = 12;
const RASIO = { min: 0.5, maks: 4 / 3 };

const SKALA_TANGKAP = 1.6;
const LEBAR_TANGKAP_MAKS = 3840;

const LABEL = { jarak: 32, sudut: 12, tepiDatar: 28, tinggi: 52 + 2 * 14 };
const GAYA_LABEL: TextStyle = { size: 40, weight: 800, letterSpacing: 2, color: WARNA.teks };

export type JenisPanel = 'sebelum' | 'sesudah' | 'batang';

export interface Panel {
  jenis: JenisPanel;
  foto: Picture;
}

function lebarPanel({ width, height }: ImageSize): number {
  return Math.round(PANEL_HEIGHT * Math.min(RASIO.maks, Math.max(RASIO.min, width / height)));
}

function lebarKanvas(foto: readonly ImageSize[]): number {
  return foto.reduce((jumlah, satu) => jumlah + lebarPanel(satu) + SELA, -SELA);
}

/** The size in pixels of the collage of these photos. */
export function ukuranTangkap(foto: readonly ImageSize[]): ImageSize {
  const lebar = lebarKanvas(foto);
  const skala = Math.min(SKALA_TANGKAP, LEBAR_TANGKAP_MAKS / lebar);
  return { width: Math.round(lebar * skala), height: Math.round(PANEL_HEIGHT * skala) };
}

function lukisLabel(kanvas: Canvas, jenis: JenisPanel, kiri: number): void {
  const teks = jenis.toUpperCase();
  const width = kanvas.measure(teks, GAYA_LABEL) + 2 * LABEL.tepiDatar;
  const pil = { x: kiri + LABEL.jarak, y: LABEL.jarak, width, height: LABEL.tinggi };
  kanvas.box(pil, { radius: LABEL.sudut, fill: WARNA[jenis] });
  kanvas.text(teks, { x: pil.x + LABEL.tepiDatar, y: garisDasar(pil.y, pil.height, GAYA_LABEL) }, GAYA_LABEL);
}

/** Paints the photos side by side, each under its label, on a picture of the size that `ukuranTangkap` gives. */
export function lukisKolase(kanvas: Canvas, panel: readonly Panel[], ukuran: ImageSize): void {
  const scale = ukuran.width / lebarKanvas(panel.map(({ foto }) => foto));
  const height = ukuran.height / scale;
  kanvas.transformed({ scale }, () => {
    let x = 0;
    for (const { jenis, foto } of panel) {
      const kotak = { x, y: 0, width: lebarPanel(foto), height };
      kanvas.box(kotak, { fill: WARNA.latar });
      isiPenuh(kanvas, foto, kotak);
      kanvas.box({ x: x + kotak.width, y: 0, width: SELA, height }, { fill: WARNA.sela });
      lukisLabel(kanvas, jenis, x);
      x += kotak.width + SELA;
    }
  });
}
