import type { Canvas, Image, Paint } from 'canvaskit-wasm/full';

import { bentukRgba, type Skia } from './skia';

export type Titik = readonly [x: number, y: number];
export type Bidang = readonly [x: number, y: number, lebar: number, tinggi: number];

interface Gradien {
  dari: Titik;
  ke: Titik;
  warna: readonly string[];
}

/** A colour ("#rrggbb" or "#rrggbbaa"), a gradient between two points, or a colour with a soft edge. */
export type Cat = string | Gradien | { warna: string; kabur: number };

/** So many that no eye sees them one by one. */
const JUMLAH_LAJUR = 256;
const LUAS = 5000;

export type Kuas = ReturnType<typeof buatKuas>;

/** The few strokes that photos and maps are drawn with. It frees each of the library's objects after use. */
export function buatKuas({ kit, huruf }: Skia, canvas: Canvas) {
  function dengan(cat: Cat, gambar: (paint: Paint) => void) {
    const paint = new kit.Paint();
    paint.setAntiAlias(true);
    if (typeof cat === 'string') {
      paint.setColor(kit.parseColorString(cat));
    } else if ('kabur' in cat) {
      const filter = kit.MaskFilter.MakeBlur(kit.BlurStyle.Normal, cat.kabur, true);
      paint.setColor(kit.parseColorString(cat.warna));
      paint.setMaskFilter(filter);
      filter.delete();
    } else {
      const warna = cat.warna.map((satu) => kit.parseColorString(satu));
      const shader = kit.Shader.MakeLinearGradient([...cat.dari], [...cat.ke], warna, null, kit.TileMode.Clamp);
      paint.setShader(shader);
      shader.delete();
    }
    gambar(paint);
    paint.delete();
  }

  function jadikanGaris(paint: Paint, tebal: number) {
    paint.setStyle(kit.PaintStyle.Stroke);
    paint.setStrokeWidth(tebal);
    paint.setStrokeCap(kit.StrokeCap.Round);
    paint.setStrokeJoin(kit.StrokeJoin.Round);
  }

  function jalur(svg: string, cat: Cat, tebal?: number) {
    const path = kit.Path.MakeFromSVGString(svg);
    if (!path) return;
    dengan(cat, (paint) => {
      if (tebal) jadikanGaris(paint, tebal);
      canvas.drawPath(path, paint);
    });
    path.delete();
  }

  /**
   * Fills a rectangle with stripes of one colour each. The library works out a gradient anew for each pixel, which in a
   * whole photo takes ten times longer.
   */
  function kotakGradien([x, y, lebar, tinggi]: Bidang, { dari, ke, warna }: Gradien, sudut: number) {
    const rgba = warna.map((satu) => kit.parseColorString(satu));
    const [dx, dy] = [ke[0] - dari[0], ke[1] - dari[1]];
    const [lajur, jauh] = [Math.hypot(dx, dy) / JUMLAH_LAJUR, 2 * (lebar + tinggi)];
    const paint = new kit.Paint();
    canvas.save();
    canvas.clipRRect(kit.RRectXY(kit.XYWHRect(x, y, lebar, tinggi), sudut, sudut), kit.ClipOp.Intersect, true);
    canvas.translate(...dari);
    canvas.rotate((Math.atan2(dy, dx) * 180) / Math.PI, 0, 0);
    for (let nomor = 0; nomor < JUMLAH_LAJUR; nomor++) {
      const letak = ((nomor + 0.5) / JUMLAH_LAJUR) * (rgba.length - 1);
      const [sebelum, sesudah] = [rgba[Math.floor(letak)]!, rgba[Math.ceil(letak)]!];
      paint.setColor(sebelum.map((nilai, ke) => nilai + (sesudah[ke]! - nilai) * (letak % 1)));
      // The first and the last colour go on beyond the two points.
      const awal = nomor === 0 ? -jauh : nomor * lajur;
      const akhir = nomor === JUMLAH_LAJUR - 1 ? jauh : (nomor + 1) * lajur;
      canvas.drawRect(kit.LTRBRect(awal, -jauh, akhir, jauh), paint);
    }
    canvas.restore();
    paint.delete();
  }

  return {
    /** Fills a shape in SVG's path notation. */
    isi: (svg: string, cat: Cat) => jalur(svg, cat),

    /** Draws along a path in SVG's notation. */
    garis: (svg: string, cat: Cat, tebal: number) => jalur(svg, cat, tebal),

    kotak(bidang: Bidang, cat: Cat, sudut = 0) {
      const isGradien = typeof cat === 'object' && 'dari' in cat;
      if (isGradien && (sudut === 0 || bidang[2] * bidang[3] > LUAS)) return kotakGradien(bidang, cat, sudut);
      dengan(cat, (paint) => canvas.drawRRect(kit.RRectXY(kit.XYWHRect(...bidang), sudut, sudut), paint));
    },

    oval([x, y]: Titik, [rx, ry]: Titik, cat: Cat) {
      dengan(cat, (paint) => canvas.drawOval(kit.LTRBRect(x - rx, y - ry, x + rx, y + ry), paint));
    },

    /** Triangles of one colour, six numbers each. Their edges are not smoothed, which makes thousands of them cheap. */
    serpih(sudut: number[], warna: string) {
      if (sudut.length === 0) return;
      const vertices = kit.MakeVertices(kit.VertexMode.Triangles, sudut);
      dengan(warna, (paint) => canvas.drawVertices(vertices, kit.BlendMode.Src, paint));
      vertices.delete();
    },

    /** One line of text, centred on `x`. `tepi` is the colour of a halo around the letters. */
    teks(isi: string, [x, y]: Titik, { ukuran, warna, tepi }: { ukuran: number; warna: string; tepi?: string }) {
      const font = new kit.Font(huruf, ukuran);
      font.setSubpixel(true);
      font.setLinearMetrics(true);
      font.setHinting(kit.FontHinting.None);
      const lebar = font.getGlyphWidths(font.getGlyphIDs(isi)).reduce((jumlah, satu) => jumlah + satu, 0);
      const tulis = (paint: Paint) => canvas.drawText(isi, x - lebar / 2, y, paint, font);
      if (tepi) {
        dengan(tepi, (paint) => {
          jadikanGaris(paint, ukuran / 4);
          tulis(paint);
        });
      }
      dengan(warna, tulis);
      font.delete();
    },

    gambar(image: Image, bidang: Bidang) {
      const asal = kit.XYWHRect(0, 0, image.width(), image.height());
      canvas.drawImageRectOptions(image, asal, kit.XYWHRect(...bidang), kit.FilterMode.Linear, kit.MipmapMode.Linear);
    },

    /** Replaces a square in the top left corner with pixels of four bytes each. */
    piksel(rgba: Uint8Array, sisi: number) {
      const { alphaType, colorType, colorSpace } = bentukRgba(kit, sisi, sisi);
      canvas.writePixels(rgba, sisi, sisi, 0, 0, alphaType, colorType, colorSpace);
    },

    /** Draws with the origin moved, then turned (in degrees), then scaled, and cut to a rectangle in the new measures. */
    di(letak: { asal: Titik; putar?: number; skala?: number; cermin?: boolean; potong?: Bidang }, gambar: () => void) {
      const { asal, putar = 0, skala = 1, cermin, potong } = letak;
      canvas.save();
      canvas.translate(...asal);
      canvas.rotate(putar, 0, 0);
      canvas.scale(cermin ? -skala : skala, skala);
      if (potong) canvas.clipRect(kit.XYWHRect(...potong), kit.ClipOp.Intersect, false);
      gambar();
      canvas.restore();
    },
  };
}

/** Straight lines through the points, in SVG's path notation. */
export const melalui = (titik: readonly Titik[]) =>
  titik.map(([x, y], ke) => `${ke === 0 ? 'M' : 'L'}${x.toFixed(1)} ${y.toFixed(1)}`).join('');
