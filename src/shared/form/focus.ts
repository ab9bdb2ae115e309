import { create } from 'zustand';

import type { Alamat } from '../ui/alamat';
import { paramText, type RouteParams } from './opening';

/** Where the task is that a form was opened for. */
export interface TitikFokus {
  lat: number;
  lng: number;
}

const isPoint = ({ lat, lng }: TitikFokus) => Number.isFinite(lat) && Number.isFinite(lng);

/** The address of a form, marked as opened from the work queue. */
export function ruteDenganFokus(rute: Alamat, titik?: TitikFokus | null): Alamat {
  const point = titik && isPoint(titik) ? `&fokusLat=${titik.lat.toFixed(6)}&fokusLng=${titik.lng.toFixed(6)}` : '';
  // More parameters lead to the same screen.
  return `${rute}${rute.includes('?') ? '&' : '?'}fokus=1${point}` as Alamat;
}

export function bacaParamFokus(params: RouteParams): { aktif: boolean; titik: TitikFokus | null } {
  const aktif = paramText(params.fokus) === '1';
  const titik = { lat: Number(paramText(params.fokusLat) || NaN), lng: Number(paramText(params.fokusLng) || NaN) };
  return { aktif, titik: aktif && isPoint(titik) ? titik : null };
}

interface AfterSubmit {
  pesan: string | null;
  setPesan: (pesan: string | null) => void;
}

/** The success text that a form leaves for the work queue, which shows and clears it. */
export const useSesudahKirimFokus = create<AfterSubmit>((set) => ({
  pesan: null,
  setPesan: (pesan) => set({ pesan }),
}));
