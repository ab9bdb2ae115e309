import type { BarisInfo, MapLine, MapMarker } from '../jenis';
import { WARNA_GARIS, WARNA_MARKER, warnaAman, warnaHeksadesimal } from '../warna';
import { TANPA_WARNA, hexKeRgba, teksPopup } from './warna';

export const TANPA_NAMA = 'Tanpa nama';

export interface StatusPopup {
  label: string;
  dot: string;
  teks: string;
  latar: string;
}

export interface BarisTampil {
  label: string;
  value: string | number;
  warna: string | null;
}

export function statusMarker({ statusLabel, color }: MapMarker, gelap: boolean): StatusPopup | null {
  if (!statusLabel) return null;
  const dot = color ? (warnaAman(color) ?? TANPA_WARNA) : WARNA_MARKER;
  return { label: statusLabel, dot, teks: teksPopup(dot, gelap), latar: hexKeRgba(dot) };
}

export function statusGaris({ statusLabel, statusColor, color }: MapLine): StatusPopup | null {
  if (!statusLabel) return null;
  const dot = warnaHeksadesimal(statusColor) ?? warnaHeksadesimal(color) ?? WARNA_GARIS;
  return { label: statusLabel, dot, teks: dot, latar: hexKeRgba(dot) };
}

/** Returns the info rows that have a value. */
export function barisInfo(
  info: readonly (BarisInfo | null)[] | null | undefined,
  warnaNilai: (baris: BarisInfo) => string | null = () => null,
): BarisTampil[] {
  return (info ?? []).flatMap((baris) =>
    baris?.value ? [{ label: baris.label ?? '', value: baris.value, warna: warnaNilai(baris) }] : [],
  );
}

export function barisMarker({ info }: MapMarker, gelap: boolean): BarisTampil[] {
  return barisInfo(info, ({ color }) => {
    const warna = warnaHeksadesimal(color);
    return warna && teksPopup(warna, gelap);
  });
}
