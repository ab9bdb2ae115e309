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

/** The phone has recorded more of a session, or ended it, since the server's list was read. */
const diHpLebihBaru = (hp: SesiInspeksi, { status, jumlahHasil }: RingkasanSesi): boolean =>
  status !== 'DIBATALKAN' &&
  (hp.hasil.length > jumlahHasil || (status === 'AKTIF' && ['SELESAI', 'DIBATALKAN'].includes(hp.status)));

/**
 * The sessions of a period, the newest first. One that both sides have is the server's, unless that would hide what still
 * waits on this phone.
 */
export function gabungRiwayatSesi({ server, lokal, dihapus, dari, sampai, tier }: SumberRiwayat): RingkasanSesi[] {
  const diminta = (baris: RingkasanSesi) =>
    (!dari || baris.tanggalInspeksi >= dari) &&
    (!sampai || baris.tanggalInspeksi <= sampai) &&
    (!tier || baris.tier === tier);
  const diHp = new Map(lokal.map((sesi) => [sesi.id, sesi]));
  const dariServer = server
    .filter((baris) => diminta(baris) && !dihapus.includes(baris.id))
    .map((baris) => {
      const hp = diHp.get(baris.id);
      if (!hp || !diHpLebihBaru(hp, baris)) return baris;
      const { createdBy, createdByName } = baris;
      return { ...ringkasLokal(hp), createdBy, createdByName };
    });
  const ada = new Set(dariServer.map(({ id }) => id));
  const dariHp = lokal.filter(({ id }) => !ada.has(id)).map(ringkasLokal);
  return [...dariHp.filter(diminta), ...dariServer].sort(sesiTerbaruDulu);
}
