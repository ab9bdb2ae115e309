import { useEffect, useMemo, useState } from 'react';

import { peekTile, resolveTile } from '@/shared/map/offline/tile-berkas';
import { findLocalTile } from '@/shared/map/offline/tile-lokal';
import { tileMenutupi, type TileMenutupi } from '@/shared/map/tile';
import { onNetworkBack } from '@/shared/network/net';

export interface TileBergambar extends TileMenutupi {
  /** The tile's file on this phone. */
  uri: string;
}

interface Mozaik {
  /** Null: nothing to draw. */
  tile: readonly TileBergambar[] | null;
  /** Nothing better will come. */
  selesai: boolean;
}

const BELUM_ADA: Mozaik = { tile: null, selesai: false };

/** Null when one tile has no file: a map with a hole in it only misleads. */
function lengkapi(menutupi: readonly TileMenutupi[], uri: readonly (string | null | undefined)[]) {
  const tile = menutupi.flatMap((satu, indeks) => {
    const berkas = uri[indeks];
    return berkas ? [{ ...satu, uri: berkas }] : [];
  });
  return tile.length === menutupi.length ? tile : null;
}

type Cari = (z: number, x: number, y: number) => Promise<string | null>;

/** All of the tiles with their files, or null. */
export async function semuaTile(menutupi: readonly TileMenutupi[], cari: Cari): Promise<TileBergambar[] | null> {
  return lengkapi(menutupi, await Promise.all(menutupi.map(({ z, x, y }) => cari(z, x, y))));
}

/**
 * The map around a point, for a box of that size. What was shown before is there at once, and what can't be had without a
 * network comes when it is back.
 */
export function useMozaik(latitude: number, longitude: number, zoom: number, lebar: number, tinggi: number): Mozaik {
  const { menutupi, lebihKasar, diketahui } = useMemo(() => {
    const kotak = { latitude, longitude, zoomTampil: zoom, lebar, tinggi };
    const menutupi = tileMenutupi(kotak);
    return {
      menutupi,
      lebihKasar: zoom > 0 ? tileMenutupi({ ...kotak, zoomTile: zoom - 1 }) : null,
      diketahui: lengkapi(
        menutupi,
        menutupi.map(({ z, x, y }) => peekTile(z, x, y)),
      ),
    };
  }, [latitude, longitude, zoom, lebar, tinggi]);
  const [hasil, setHasil] = useState({ ...BELUM_ADA, untuk: menutupi });

  useEffect(() => {
    if (diketahui) return;
    let dibatalkan = false;
    const laporkan = (tile: Mozaik['tile'], selesai: boolean) => {
      if (!dibatalkan) setHasil({ untuk: menutupi, tile, selesai });
    };

    /** Tells whether nothing is missing. */
    const cari = async (): Promise<boolean> => {
      const offline = await semuaTile(menutupi, findLocalTile);
      if (offline) {
        laporkan(offline, true);
        return true;
      }
      const sementara = lebihKasar && (await semuaTile(lebihKasar, findLocalTile));
      if (dibatalkan) return true;
      if (sementara) laporkan(sementara, false);
      const diunduh = await semuaTile(menutupi, resolveTile);
      laporkan(diunduh ?? sementara, true);
      return diunduh !== null;
    };
    let pencarian = cari();
    const berhenti = onNetworkBack(() => {
      // One that is under way may still wait for an answer from before.
      pencarian = pencarian.then((lengkap) => lengkap || cari());
    });
    return () => {
      dibatalkan = true;
      berhenti();
    };
  }, [menutupi, lebihKasar, diketahui]);

  if (diketahui) return { tile: diketahui, selesai: menutupi.length > 0 };
  return hasil.untuk === menutupi ? hasil : BELUM_ADA;
}
