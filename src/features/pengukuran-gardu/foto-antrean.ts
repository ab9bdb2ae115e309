import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';

import type { Jurusan } from './form/jurusan';
import { slotDariLaporan, type SetFoto } from './form/slot-foto';
import { pratinjauFoto } from './kirim-foto';

/**
 * A report whose readings have the photos with which its form would open, for its screen. The server's record names none that
 * still waits in the upload queue.
 */
export function denganFotoAntrean<Laporan extends { mode?: unknown; jurusan?: readonly Jurusan[] }>(
  laporan: Laporan,
  set: SetFoto,
  antrean: readonly FotoAntrean[],
): Laporan {
  const photos = slotDariLaporan(set, { laporan, jurusan: laporan.jurusan ?? [], antrean });
  const foto = pratinjauFoto(set, { photos }, []);
  const jurusan = laporan.jurusan?.map((baris) => ({ ...baris, ...foto(baris.id) }));
  return { ...laporan, ...foto(null), jurusan };
}
