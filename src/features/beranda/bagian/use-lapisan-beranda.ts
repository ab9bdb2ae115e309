import { useMemo, type RefObject } from 'react';

import { useAuth } from '@/shared/auth/store';
import { useSesudahTenang } from '@/shared/util/use-sesudah-tenang';

import { useHasilAset } from '../lapisan/aset/hasil';
import { bolehLayerPekerjaan, LAPORAN_DI_GARDU } from '../lapisan/pekerjaan/opsi';
import { useLapisanPekerjaan } from '../lapisan/pekerjaan/use-lapisan-pekerjaan';
import { useLapisanPeta } from '../peta/use-lapisan-peta';
import { useBertanya } from '../use-bertanya';
import type { PetaUtamaHandle } from './PetaUtama';
import { ringkasan, tanpaLaporan } from './ringkasan';
import { useSetelanBeranda } from './use-setelan-beranda';

const TANPA_LAYER: ReadonlySet<string> = new Set();
/** The layers whose markers name the address and capacity of their substation. */
const BUTUH_GARDU: readonly string[] = LAPORAN_DI_GARDU;

/**
 * All that the full home's map shows, by what the user has chosen. No list is asked for before that has been read, nor
 * before the bars are there: thousands of rows would hold up the first picture.
 */
export function useLapisanBeranda(peta: RefObject<PetaUtamaHandle | null>) {
  const role = useAuth(({ user }) => user?.role ?? null);
  const setelan = useSetelanBeranda(role);
  const { periode, preset, layerPekerjaan } = setelan;
  const layerDipakai = useMemo(
    () => new Set([...layerPekerjaan].filter((key) => bolehLayerPekerjaan(role, key))),
    [layerPekerjaan, role],
  );
  const lapisan = useLapisanPeta({
    peta,
    posisi() {
      const terakhir = peta.current?.lokasiTerakhir();
      return terakhir ? { lat: terakhir.latitude, lng: terakhir.longitude } : null;
    },
    segarkanPosisi: () => peta.current?.segarkanLokasi(),
    // It also tells whether the places that narrow a layer still exist.
    butuhGarduLain: (filters) =>
      setelan.siap && [...layerDipakai].some((key) => BUTUH_GARDU.includes(key) || filters[key] !== undefined),
  });
  const { siap, filters, dims } = lapisan.kontrol.layer;
  const isTenang = useSesudahTenang();
  const aktif = isTenang && setelan.siap && siap ? layerDipakai : TANPA_LAYER;
  const { layer, kueri, ruteMulaiWo } = useLapisanPekerjaan({
    aktif,
    preset,
    filters,
    dims,
    aset: useHasilAset(),
    bertanya: useBertanya(),
    rentang: periode.rentang,
  });

  const markers = useMemo(
    () => [lapisan.markers, ...Object.values(layer).map((satu) => satu.markers)].flat(),
    [lapisan.markers, layer],
  );
  const filterDataPekerjaan = useMemo(
    () => Object.fromEntries(Object.entries(layer).map(([key, { semua }]) => [key, semua])),
    [layer],
  );
  const rows = useMemo(() => ringkasan(layer, aktif), [layer, aktif]);
  return {
    setelan,
    lapisan,
    markers,
    filterDataPekerjaan,
    rows,
    kueri,
    ruteMulaiWo,
    tanpaLaporan: tanpaLaporan(layer, aktif),
  };
}

export type LapisanBeranda = ReturnType<typeof useLapisanBeranda>;
