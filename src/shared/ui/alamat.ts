import type { Href } from 'expo-router';
import { useEffect } from 'react';

import { routeTable } from '@/platform/route-table';
import { berkasDariRute, cocokRute, ruteDariBerkas } from '@/shared/util/rute';
import { whenIdle } from '@/shared/util/when-idle';

/** An address that the compiler knows, written as one text. */
export type Alamat = Extract<Href, string>;

let tabel: { berkas: readonly string[]; rute: string[] } | undefined;

function semuaRute(): string[] {
  const berkas = routeTable.files();
  if (tabel?.berkas !== berkas) tabel = { berkas, rute: ruteDariBerkas(berkas) };
  return tabel.rute;
}

/**
 * The address as the router takes it, or null if the app has no screen for it. It is for addresses from outside, such as
 * those of notices. The compiler checks all others.
 */
export function alamatAda(alamat: string): Alamat | null {
  return semuaRute().some((rute) => cocokRute(rute, alamat)) ? (alamat as Alamat) : null;
}

/**
 * Fetches the scripts of a route, such as "/gardu/[id]", before it is opened. In a browser, React holds a screen back for
 * 300 ms when its script was not there yet, however soon that comes. Never fails.
 */
export async function siapkanLayar(rute: string): Promise<void> {
  await Promise.all(berkasDariRute(routeTable.files(), rute.replace(/\?.*/s, '')).map(routeTable.preload));
}

/** The same for the route that usually follows this screen, if any does, once the screen has been drawn. */
export function useSiapkanLayar(rute: string | null): void {
  useEffect(() => (rute === null ? undefined : whenIdle(() => void siapkanLayar(rute))), [rute]);
}
