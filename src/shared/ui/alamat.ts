import type { Href } from 'expo-router';

import { routeTable } from '@/platform/route-table';
import { cocokRute, ruteDariBerkas } from '@/shared/util/rute';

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
