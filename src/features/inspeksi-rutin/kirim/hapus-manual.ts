import type { Statements } from '@/platform/database/types';
import type { CatatanFitur } from '@/shared/mutation-queue/catatan-fitur';
import { PATROL_TYPES } from '@/shared/mutation-queue/lanes';

import { daftarSesiAktif, hapusLokal, keluarkanHasil, ubahSesiHp, type SesiHp } from '../aturan/sesi';
import { giliranSesi, simpanSesi, tampilkanSesi, useSesiInspeksi } from '../data/sesi';
import { bacaSesi } from '../data/simpanan';

/** A transaction waits for nothing but the database. What only an earlier version has stored was never queued by this one. */
const tanpaSimpananLama = () => Promise.resolve(null);

/** What is loaded may be ahead of what is stored: at the start the phone was perhaps too full to put it in order. */
async function sesiPemilik(tx: Statements, pemilik: string): Promise<SesiHp> {
  const { userId, siap, aktifTier, riwayat } = useSesiInspeksi.getState();
  if (siap && userId === pemilik) return { aktifTier, riwayat };
  return (await bacaSesi(pemilik, tx, tanpaSimpananLama)).sesi;
}

function tanpaPerubahan(sesi: SesiHp, { type, resource_id: id }: { type: string; resource_id: string }): SesiHp {
  if (type === 'inspeksi_rutin.hasil') return keluarkanHasil(sesi, id);
  return type === 'inspeksi_rutin.mulai' ? ubahSesiHp(sesi, id, (satu) => ({ ...satu, tanpaMulai: true })) : sesi;
}

/** Nobody could end a session any more that the server will never have. With results it stays: they can be sent again. */
const tanpaSesiHampa = (sesi: SesiHp): SesiHp =>
  [...daftarSesiAktif(sesi.aktifTier), ...sesi.riwayat]
    .filter(({ tanpaMulai, hasil }) => tanpaMulai && hasil.length === 0)
    .reduce((sisa, { id }) => hapusLokal(sisa, id), sesi);

/**
 * What somebody deletes from the outbox by hand leaves its owner's sessions too. Else it would show as sent. And what somebody
 * retries finds a session that takes it.
 */
export const catatanInspeksi: CatatanFitur = {
  resourceTypes: PATROL_TYPES,
  dalamGiliran: giliranSesi,
  async keluarkan(tx, rows) {
    // It may be another user's than the one who is signed in.
    const userId = rows[0]!.user_id;
    const sesi = await sesiPemilik(tx, userId);
    const tersimpan = await simpanSesi(tx, userId, tanpaSesiHampa(rows.reduce(tanpaPerubahan, sesi)), sesi);
    return () => tampilkanSesi(userId, tersimpan);
  },
  // The first screen loads this file, and nobody retries anything there.
  ulangi: async (baris) => (await import('./ulangi-perubahan')).ulangiPerubahan(baris),
};
