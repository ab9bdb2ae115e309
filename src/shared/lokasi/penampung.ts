import { useEffect, useState, useSyncExternalStore } from 'react';

import type { DeviceLocation } from '@/platform/location/types';
import { samaDangkal } from '@/shared/util/pembanding';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { KeadaanLokasi } from './pengamat';

type IsiPengamat = Pick<KeadaanLokasi, 'location' | 'isLoading' | 'isRequested' | 'error'>;

export interface IsiPenampung extends IsiPengamat {
  /** Where the phone was last, however long ago: for what only has to be true of the time that it tells. */
  terakhir: DeviceLocation | null;
}

/** The phone's position for one form. Only the parts that read it are redrawn when it moves. `SumberLokasi` feeds it. */
export interface PenampungLokasi {
  get(this: void): IsiPenampung;
  set(this: void, isi: IsiPengamat): void;
  subscribe(this: void, listener: () => void): () => void;
  /** Looks for the position anew, as accurately as the phone can. */
  refetch(this: void): Promise<void>;
  pasangRefetch(this: void, refetch: () => Promise<void>): void;
}

const KOSONG: IsiPenampung = { location: null, terakhir: null, isLoading: false, isRequested: false, error: null };

export function buatPenampung(): PenampungLokasi {
  let isi = KOSONG;
  let refetch = () => Promise.resolve();
  const pendengar = new Set<() => void>();
  return {
    get: () => isi,
    set(kini) {
      const baru = { ...kini, terakhir: kini.location ?? isi.terakhir };
      if (samaDangkal(isi, baru)) return;
      isi = baru;
      for (const satu of Array.from(pendengar)) satu();
    },
    subscribe(listener) {
      pendengar.add(listener);
      return () => void pendengar.delete(listener);
    },
    refetch: () => refetch(),
    pasangRefetch: (fungsi) => void (refetch = fungsi),
  };
}

export const usePenampungLokasi = (): PenampungLokasi => useState(buatPenampung)[0];

export function useLokasi(penampung: PenampungLokasi, enabled = true): DeviceLocation | null {
  return useSyncExternalStore(penampung.subscribe, () => (enabled ? penampung.get().location : null));
}

export function useKeadaanLokasi(penampung: PenampungLokasi, enabled = true): IsiPenampung {
  return useSyncExternalStore(penampung.subscribe, () => (enabled ? penampung.get() : KOSONG));
}

/** Calls back with each new position, without a redraw. The one that is known already is not reported. */
export function useSaatLokasi(penampung: PenampungLokasi, saatPindah: (lokasi: DeviceLocation) => void): void {
  const kabarkan = useFungsiStabil(saatPindah);
  useEffect(() => {
    let terakhir = penampung.get().location;
    return penampung.subscribe(() => {
      const { location } = penampung.get();
      if (location === terakhir) return;
      terakhir = location;
      if (location) kabarkan(location);
    });
  }, [penampung, kabarkan]);
}
