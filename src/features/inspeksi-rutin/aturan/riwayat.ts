import { naik } from '@/shared/util/urutan';

import type { SesiInspeksi, Tier } from '../rekaman';
import type { RingkasanSesi } from '../rekaman-server';
import { ringkasLokal } from './cakupan';

interface SumberRiwayat {
  server: readonly RingkasanSesi[];
  /** The sessions that ended on this phone. */
  lokal: readonly SesiInspeksi[];
  /** Ids of sessions that were deleted here, which the server may still list. */
  dihapus: readonly string[];
  dari?: string;
  sampai?: string;
  tier?: Tier;
}

/** Sorts sessions, the newest first. */
export const sesiTerbaruDulu = (a: RingkasanSesi, b: RingkasanSesi): number =>
  naik(b.tanggalInspeksi, a.tanggalInspeksi) || naik(b.mulaiAt ?? '', a.mulaiAt ?? '');

/** The sessions of a period, the newest first. One that both sides have is the server's. */
export function gabungRiwayatSesi({ server, lokal, dihapus, dari, sampai, tier }: SumberRiwayat): RingkasanSesi[] {
  const diminta = (baris: RingkasanSesi) =>
    (!dari || baris.tanggalInspeksi >= dari) &&
    (!sampai || baris.tanggalInspeksi <= sampai) &&
    (!tier || baris.tier === tier);
  const dariServer = server.filter((baris) => diminta(baris) && !dihapus.includes(baris.id));
  const ada = new Set(dariServer.map(({ id }) => id));
  const dariHp = lokal.filter(({ id }) => !ada.has(id)).map(ringkasLokal);
  return [...dariHp.filter(diminta), ...dariServer].sort(sesiTerbaruDulu);
}
