import { v7 as uuidv7 } from 'uuid';

import { moveResults, type PatrolRow } from '@/shared/mutation-queue/queue/patroli';

import { mutasiSesi } from '../aturan/mutasi';
import { hapusLokal, tambahRiwayat, ubahSesiHp, type SesiHp } from '../aturan/sesi';
import type { SesiInspeksi } from '../rekaman';
import { mutasiMulai } from './sesi';
import type { Penulisan } from './simpan';

interface Tersendiri {
  sesiHp: SesiHp;
  /** The late entry that has ended. */
  lama: SesiInspeksi;
  /** The server has no result of it. */
  kosong: boolean;
  /** Its refused results, which are just being sent again. */
  terlambat: readonly PatrolRow[];
  /** What the officer did after them in the lane of his patrols. */
  berikut: PatrolRow | null;
  clientActionAt: number;
}

/**
 * Gives refused results a late entry of their own, of the same day: the one that they were recorded in has ended, takes no more,
 * and never runs again. If it has nothing else, it is deleted. Returns the phone's sessions after it.
 */
export async function catatTersendiri(
  { tx, antreSebelum }: Penulisan,
  { sesiHp, lama, kosong, terlambat, berikut, clientActionAt }: Tersendiri,
): Promise<SesiHp> {
  const pindah = new Set(terlambat.map(({ resource_id }) => resource_id));
  const sisa = lama.hasil.filter(({ id }) => !pindah.has(id));
  const baru = { ...lama, id: uuidv7(), idLaporan: null, hasil: lama.hasil.filter(({ id }) => pindah.has(id)) };
  const { id, selesaiAt, catatan } = baru;
  await moveResults(
    tx,
    terlambat.map((satu) => satu.id),
    id,
  );
  await antreSebelum({ ...mutasiMulai(baru), clientActionAt }, terlambat[0]!);
  const selesai = mutasiSesi('inspeksi_rutin.selesai', id, { inspeksiId: id, selesaiAt, catatan });
  await antreSebelum({ ...selesai, clientActionAt }, berikut);

  const hampa = kosong && sisa.length === 0;
  if (hampa) await antreSebelum(mutasiSesi('inspeksi_rutin.hapus', lama.id, { inspeksiId: lama.id }), berikut);
  const tanpaYangPindah = hampa
    ? hapusLokal(sesiHp, lama.id)
    : ubahSesiHp(sesiHp, lama.id, (sesi) => ({ ...sesi, hasil: sisa }));
  return tambahRiwayat(tanpaYangPindah, baru);
}
