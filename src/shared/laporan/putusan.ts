import { apiClient } from '@/shared/api/client';
import { serversStatus } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { detailEndpoint } from '@/shared/offline/server-record';
import type { Sasaran } from '@/shared/schemas/modul';
import { sebagaiTeks } from '@/shared/util/nilai';
import { toInstant } from '@/shared/util/wita';

import type { WorkflowAction } from './alur';
import { harusOnline } from './online';
import { riwayatLaporan } from './rekaman';

interface Putusan extends Sasaran {
  aksi: WorkflowAction;
  note?: string | null;
  /** The `updatedAt` of the report that the user has decided on. Without it, the report can't tell. */
  versi: unknown;
}

const waktu = (nilai: unknown) => toInstant(sebagaiTeks(nilai)).getTime();
const rapi = (note: unknown) => sebagaiTeks(note).trim();

/** Whether the report holds the verdict, given after the version that the user saw. */
async function sudahSampai({ modul, laporanId, aksi, note, versi }: Putusan): Promise<boolean> {
  const { data } = await harusOnline(apiClient.get(detailEndpoint(modul, laporanId)));
  const saya = useAuth.getState().user?.id;
  return riwayatLaporan(unwrapSnapshot(data) ?? {}).some(
    (langkah) =>
      langkah.by === saya &&
      langkah.action === aksi &&
      rapi(langkah.note) === rapi(note) &&
      waktu(langkah.at) > waktu(versi),
  );
}

/** The verdicts that got no answer. */
const takTerjawab = new Set<string>();

/**
 * Sends a verdict with `kirim`. When an earlier try got no answer, the report is asked first whether that has arrived: the server
 * would refuse the verdict as outdated, or apply it to what the officer has corrected since.
 */
export async function kirimPutusan(putusan: Putusan, kirim: () => Promise<unknown>): Promise<void> {
  const { modul, laporanId, aksi, note, versi } = putusan;
  const kunci = JSON.stringify([useAuth.getState().user?.id, modul, laporanId, aksi, rapi(note)]);
  if (!versi || !takTerjawab.has(kunci) || !(await sudahSampai(putusan))) {
    takTerjawab.add(kunci);
    try {
      await harusOnline(kirim());
    } catch (failure) {
      if ((serversStatus(failure) ?? 500) < 500) takTerjawab.delete(kunci);
      throw failure;
    }
  }
  takTerjawab.delete(kunci);
}
