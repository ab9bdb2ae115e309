import { fiturPerGaris } from '@/components/map/data-garis';
import { fiturTitik, koleksiJson } from '@/components/map/data-marker';
import { bungkusBujur } from '@/components/map/tekan';
import type { CameraState } from '@/platform/map/types';
import type { LatLng, Letak } from '@/shared/geo/koordinat';
import { keZoomAplikasi, keZoomMl } from '@/shared/map/gaya';
import { koordinatPiksel, pikselDunia } from '@/shared/map/tile';
import { ingatPerDaftar } from '@/shared/master/per-daftar';
import { sekaligus } from '@/shared/util/bertahap';

import { kotakSekitar, PANDANGAN_KOSONG } from '../jalur-peta';
import type { JtmLine } from '../rekaman';
import type { BingkaiJtm, TiangBingkai } from '../rekaman-segmen';
import { letakTiang } from '../rincian';
import type { TiangJalur } from './isian';
import type { Susunan } from './susunan';

/** The zoom, as the app counts it, from which the register's poles are asked for and shown. */
export const ZOOM_TIANG = 14;

const ZOOM_AWAL_MAKS = 17;
const TEPI_PANDANGAN = 24;

export interface BingkaiPeta extends BingkaiJtm {
  zoom: number;
}

export interface UkuranPeta {
  width: number;
  height: number;
}

/** The closest view that has all the points above the panel, which covers `padBawah` of the map. */
export function pandanganAwal(titik: readonly LatLng[], { width, height }: UkuranPeta, padBawah: number): CameraState {
  const kotak = kotakSekitar([titik]);
  if (!kotak) return { center: [PANDANGAN_KOSONG.lng, PANDANGAN_KOSONG.lat], zoom: keZoomMl(PANDANGAN_KOSONG.zoom) };

  const [barat, selatan, timur, utara] = kotak;
  const dari = pikselDunia(utara, barat, 0);
  const sampai = pikselDunia(selatan, timur, 0);
  const lebar = Math.max(1, width - 2 * TEPI_PANDANGAN);
  const tinggi = Math.max(1, height - 2 * TEPI_PANDANGAN - padBawah);
  const skala = Math.min(lebar / (sampai.x - dari.x), tinggi / (sampai.y - dari.y));
  const zoom = Math.min(ZOOM_AWAL_MAKS, Math.max(0, Math.floor(Math.log2(skala))));

  const tengah = (a: number, b: number) => ((a + b) / 2) * 2 ** zoom;
  const pusat = koordinatPiksel({ x: tengah(dari.x, sampai.x), y: tengah(dari.y, sampai.y) + padBawah / 2 }, zoom);
  return { center: [pusat.longitude, pusat.latitude], zoom: keZoomMl(zoom) };
}

/** Whether two views are the same on the screen. A renderer rounds its own, and reports one also when only its size has changed. */
export const sepandangan = (satu: CameraState, lain: CameraState): boolean =>
  [satu.center[0] - lain.center[0], satu.center[1] - lain.center[1], satu.zoom - lain.zoom].every(
    (beda) => Math.abs(beda) < 0.01,
  );

/** The frame that a map of this size shows. The map never turns or tilts, so its centre and zoom tell the frame. */
export function bingkaiDari(
  { center: [lng, lat], zoom: zoomMl }: CameraState,
  { width, height }: UkuranPeta,
): BingkaiPeta {
  const zoom = keZoomAplikasi(zoomMl);
  const { x, y } = pikselDunia(lat, bungkusBujur(lng), zoom);
  const baratLaut = koordinatPiksel({ x: x - width / 2, y: y - height / 2 }, zoom);
  const tenggara = koordinatPiksel({ x: x + width / 2, y: y + height / 2 }, zoom);
  return {
    barat: baratLaut.longitude,
    selatan: tenggara.latitude,
    timur: tenggara.longitude,
    utara: baratLaut.latitude,
    zoom,
  };
}

const kotakLines = ingatPerDaftar((lines: readonly JtmLine[]) => lines.map(({ coords }) => kotakSekitar([coords])));

/** The lines that reach into a frame. The map gets only these, because each tap on a pole prepares its lines again. */
export function linesDalam(lines: readonly JtmLine[], { barat, selatan, timur, utara }: BingkaiJtm): JtmLine[] {
  const kotak = kotakLines(lines);
  return lines.filter((_, ke) => {
    const satu = kotak[ke];
    return satu && satu[0] <= timur && satu[2] >= barat && satu[1] <= utara && satu[3] >= selatan;
  });
}

/** The edited line and the others are cut together, so that they run side by side where they share poles. */
export function dataGarisEditor(
  jalur: readonly TiangJalur[],
  garisLain: readonly JtmLine[],
): { jalur: string; lain: string } {
  const rute = jalur.flatMap(({ letak }): LatLng[] => (letak ? [[letak.lat, letak.lng]] : []));
  const [milik = [], ...lain] = sekaligus(fiturPerGaris([{ coords: rute }, ...garisLain], () => ({})));
  return { jalur: koleksiJson(milik), lain: koleksiJson(lain.flat()) };
}

/** The poles that can still be added. */
export function dataCalonTiang(tiang: readonly TiangBingkai[], jalur: readonly TiangJalur[]): string {
  const dipakai = new Set(jalur.map(({ tiangId }) => tiangId));
  return koleksiJson(
    tiang.flatMap((satu) => {
      const letak = !dipakai.has(satu.id) && letakTiang(satu);
      return letak ? fiturTitik(letak.lng, letak.lat, { id: satu.id, lain: Number(satu.saluran.length > 0) }) : [];
    }),
  );
}

/** The numbered points of the line. A pole without a position keeps its number, so the map may show 3 and then 5. */
export function dataTitikJalur({ jalur, sorot, sisipSetelah }: Omit<Susunan, 'terbuka'>, nomorAwal: number): string {
  return koleksiJson(
    jalur.flatMap(({ tiangId, letak }, i) => {
      if (!letak) return [];
      const [disorot, sisip] = [tiangId === sorot, tiangId === sisipSetelah];
      return fiturTitik(letak.lng, letak.lat, {
        i,
        nomor: String(i + nomorAwal),
        selalu: Number(i === 0 || i === jalur.length - 1 || disorot || sisip),
        sambung: Number(i === 0 && nomorAwal === 0),
        sorot: Number(disorot),
        sisip: Number(sisip),
      });
    }),
  );
}

/** The radius of a numbered point, in screen points. */
const JARI_TITIK_JALUR = 12;

/**
 * A tap beside a point of the line goes to that point, but the next pole often stands within its reach. Returns the pole
 * that the tap lies nearer to, if any. `zoom` is as the app counts it.
 */
export function tiangLebihDekat(
  ketukan: Letak,
  titikJalur: Letak,
  { tiang, zoom }: { tiang: readonly TiangBingkai[]; zoom: number },
): TiangBingkai | undefined {
  const jari = pikselDunia(ketukan.lat, ketukan.lng, zoom);
  function jarak(letak: Letak | null): number {
    if (!letak) return Infinity;
    const { x, y } = pikselDunia(letak.lat, letak.lng, zoom);
    return Math.hypot(x - jari.x, y - jari.y);
  }

  const keJalur = jarak(titikJalur);
  if (keJalur <= JARI_TITIK_JALUR) return undefined;
  const lebihDekat = tiang.filter((satu) => jarak(letakTiang(satu)) < keJalur);
  return lebihDekat.sort((a, b) => jarak(letakTiang(a)) - jarak(letakTiang(b)))[0];
}
