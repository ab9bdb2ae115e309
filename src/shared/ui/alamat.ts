import type { Href } from 'expo-router';
import { useEffect } from 'react';

import { routeTable } from '@/platform/route-table';
import { berkasDariRute, cocokRute, ruteDariBerkas } from '@/shared/util/rute';
import { whenIdle } from '@/shared/util/when-idle';

let tabel: { berkas: readonly string[]; rute: string[] } | undefined;

function semuaRute(): string[] {
  const berkas = routeTable.files();
  if (tabel?.berkas !== berkas) tabel = { berkas, rute: ruteDariBerkas(berkas) };
  return tabel.rute;
}

/**
 * The address as the router takes it, or null if the app has no screen for it. It is for addresses that the compiler
 * can't check: those from the server and those of screens that may not exist. What leads to null is shown disabled.
 */
export function alamatAda(alamat: string): Href | null {
  return semuaRute().some((rute) => cocokRute(rute, alamat)) ? (alamat as Href) : null;
}

/**
 * The same for an address without ids, such as a menu's. A parameter doesn't stand in for its screen: "/gardu/tambah"
 * must not open the substation with the id "tambah".
 */
export function alamatTetap(alamat: string | undefined): Href | null {
  return alamat && semuaRute().includes(alamat.replace(/\?.*/s, '')) ? (alamat as Href) : null;
}

/**
 * Fetches the scripts of a route, such as "/gardu/[id]", before it is opened. In a browser, React holds a screen back for
 * 300 ms when its script was not there yet, however soon that comes.
 */
export function siapkanLayar(rute: string): void {
  berkasDariRute(routeTable.files(), rute.replace(/\?.*/s, '')).forEach(routeTable.preload);
}

/** The same for the route that usually follows this screen, once the screen has been drawn. */
export function useSiapkanLayar(rute: string): void {
  useEffect(() => whenIdle(() => siapkanLayar(rute)), [rute]);
}
