import { getDb } from '@/shared/db/sqlite';
import { getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { createsRecord } from '@/shared/mutation-queue/row';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { isModulKerja, type Sasaran } from '@/shared/schemas/modul';
import { SudahDihapusError } from '@/shared/sync/ganti-create';
import { sudahDibuang } from '@/shared/sync/tanda-terima';
import { objekAtauKosong } from '@/shared/util/nilai';

/**
 * Throws when a form was filled from a report that only this phone had, and that was deleted here since. The server would refuse its
 * edit, hours after the form has called it saved.
 */
export async function pastikanBelumDibuang({ modul, laporanId }: Sasaran, asli: object | undefined): Promise<void> {
  // The server gives each report its number.
  if (!asli || !isModulKerja(modul) || objekAtauKosong(unwrapSnapshot(asli)).idLaporan) return;
  const perubahan = await getMutationsOfRecord(modul, laporanId);
  if (perubahan.some(({ type }) => createsRecord(type))) return;
  if (await sudahDibuang(getDb(), laporanId)) throw new SudahDihapusError();
}
