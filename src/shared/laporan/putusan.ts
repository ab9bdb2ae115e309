import { apiClient } from '@/shared/api/client';
import { serversStatus, type WriteOptions } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { detailEndpoint } from '@/shared/offline/server-record';
import { isTemuan, type Sasaran } from '@/shared/schemas/modul';
import type { PlainObject } from '@/shared/util/json';
import { objekAtauKosong, sebagaiTeks } from '@/shared/util/nilai';
import { samaDangkal } from '@/shared/util/pembanding';
import { toInstant } from '@/shared/util/wita';

import { sedangDiperiksa, type LaporanStatus, type WorkflowAction } from './alur';
import { beritahuSekali } from './beritahu-sekali';
import { harusOnline } from './online';
import { riwayatLaporan, statusLaporan, type Laporan } from './rekaman';

interface Dilihat extends Sasaran {
  /** The `updatedAt` of the report that the user has decided on. Without it, the report can't tell. */
  versi: unknown;
  /** The data that he saw in a request for the substation register: its history may tell of its statuses only. */
  isi?: PlainObject;
}

interface Putusan extends Dilihat {
  aksi: WorkflowAction;
  targetStatus: LaporanStatus;
  note?: string | null;
}

const waktu = (nilai: unknown) => toInstant(sebagaiTeks(nilai)).getTime();
const rapi = (note: unknown) => sebagaiTeks(note).trim();

const TELAH_DIUBAH =
  'Data ini sudah diubah setelah Anda membukanya. Periksa isinya, atau ulangi bila keputusan Anda tetap sama.';

async function bacaKini({ modul, laporanId }: Sasaran): Promise<PlainObject> {
  const { data } = await harusOnline(apiClient.get(detailEndpoint(modul, laporanId), { expectsObject: true }));
  return unwrapSnapshot(data) ?? {};
}

const langkahSejak = (laporan: Pick<Laporan, 'workflowHistory'>, versi: unknown) =>
  riwayatLaporan(laporan).filter(({ at }) => waktu(at) > waktu(versi));

/** Whether the report holds the verdict, given after the version that the user saw. */
function memuat(laporan: Pick<Laporan, 'workflowHistory'>, { aksi, note, versi }: Putusan): boolean {
  const saya = useAuth.getState().user?.id;
  return langkahSejak(laporan, versi).some(
    ({ by, ...langkah }) => by === saya && langkah.action === aksi && rapi(langkah.note) === rapi(note),
  );
}

/** Whether a verdict that was just sent has arrived. Where nobody knows which version was seen, the status has to tell. */
const sampai = (laporan: PlainObject, putusan: Putusan): boolean =>
  putusan.versi ? memuat(laporan, putusan) : statusLaporan(laporan) === putusan.targetStatus;

/** Whether others have changed the report since that version. Photos that have arrived since are no such change. */
function diubahOrang(laporan: PlainObject, { versi, isi }: Dilihat): boolean {
  if (waktu(laporan.updatedAt) <= waktu(versi)) return false;
  if (isi && !samaDangkal(isi, objekAtauKosong(laporan.payload))) return true;
  const saya = useAuth.getState().user?.id;
  return langkahSejak(laporan, versi).some(({ by }) => by !== saya);
}

/** What the steps are called that end a report's wait for a verdict. */
const AKHIR_MENUNGGU = new Map([
  ['approve', 'disetujui'],
  ['reject', 'ditolak'],
  ['withdraw', 'ditarik kembali'],
  ['reopen', 'dibuka ulang'],
]);

/**
 * Throws what somebody has done with a report that no longer waits for this verdict. The server would refuse it, however often it is
 * given. A finding has verdicts of its own.
 */
function pastikanMenunggu({ modul, aksi, versi }: Putusan, laporan: PlainObject): void {
  const status = statusLaporan(laporan);
  if (isTemuan(modul) || (aksi === 'reopen' ? status === 'CLOSED' : sedangDiperiksa(status))) return;
  const langkah = langkahSejak(laporan, versi)
    .filter(({ action }) => AKHIR_MENUNGGU.has(action ?? ''))
    .at(-1);
  if (!langkah) return;
  const pelaku = langkah.byName || 'orang lain';
  throw new Error(`Sudah ${AKHIR_MENUNGGU.get(langkah.action!)} oleh ${pelaku} setelah Anda membukanya.`);
}

/** The verdicts that got no answer. */
const takTerjawab = new Set<string>();

/** The failures of such verdicts, and of their next tries. */
const tanpaJawaban = new WeakMap<object, Putusan>();

/** Whether a verdict that has failed for want of an answer stands in the report, as it was read since. */
export function ternyataSampai(failure: unknown, laporan: Pick<Laporan, 'workflowHistory'>): boolean {
  const putusan = failure instanceof Error && tanpaJawaban.get(failure);
  return !!putusan && memuat(laporan, putusan);
}

function pastikanTerbaru(dilihat: Dilihat, laporan: PlainObject): void {
  if (!diubahOrang(laporan, dilihat)) return;
  const { modul, laporanId } = dilihat;
  beritahuSekali(`${modul} ${laporanId}`, { keadaan: String(waktu(laporan.updatedAt)), pesan: TELAH_DIUBAH });
}

/**
 * Looks at a report before it is deleted for good: the officer may have corrected it since the user has opened it. Throws what he is
 * to be told of that, once for each version.
 */
export async function pastikanBelumDiubah(dilihat: Dilihat): Promise<void> {
  pastikanTerbaru(dilihat, await bacaKini(dilihat));
}

/**
 * Sends a verdict with `kirim`, after a look at the report. The server would apply it to whatever the officer has corrected since
 * the user has opened the report. And when an earlier try got no answer, the verdict may have arrived.
 */
export async function kirimPutusan(
  putusan: Putusan,
  kirim: (pilihan: WriteOptions) => Promise<unknown>,
): Promise<void> {
  const { modul, laporanId, aksi, note, versi } = putusan;
  const kunci = JSON.stringify([useAuth.getState().user?.id, modul, laporanId, aksi, rapi(note)]);
  function gagal(failure: unknown): never {
    if (takTerjawab.has(kunci) && failure instanceof Error) tanpaJawaban.set(failure, putusan);
    throw failure;
  }

  // Whoever tries once more without a signal sees this failure last, and the first try may have arrived all the same.
  const sebelum = versi ? await bacaKini(putusan).catch(gagal) : null;
  if (!sebelum || !takTerjawab.has(kunci) || !memuat(sebelum, putusan)) {
    if (sebelum) {
      pastikanMenunggu(putusan, sebelum);
      pastikanTerbaru(putusan, sebelum);
    }
    takTerjawab.add(kunci);
    try {
      await harusOnline(kirim({ isDone: async () => sampai(await bacaKini(putusan), putusan) }));
    } catch (failure) {
      if ((serversStatus(failure) ?? 500) < 500) takTerjawab.delete(kunci);
      gagal(failure);
    }
  }
  takTerjawab.delete(kunci);
}
