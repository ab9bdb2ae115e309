import { HttpError } from '@/shared/api/http';
import { galatAkunNonaktif } from '@/shared/auth/galat-masuk';
import { TAKEN_OUT_REASON } from '@/shared/db/skema';
import { log } from '@/shared/monitoring/log';
import { syncBreadcrumb } from '@/shared/monitoring/sync-breadcrumb';
import { UNSETTLED } from '@/shared/mutation-queue/row';
import { HOUR_MS } from '@/shared/util/durasi';
import { isPlainObject } from '@/shared/util/json';

import { REPORT_UNKNOWN, type FotoUploadQueueRow } from '../queue/baris';
import { anakSudahDibuang, removeQueueRow } from '../queue/buang';
import { jadwalkanTujuanBelumAda, markFailure, noteSent } from '../queue/kirim';
import { isRecordShown } from '../rekaman-foto';
import {
  jenisTolakanTujuan,
  putuskanTujuanBelumAda,
  STATUS_MUTASI_MENAHAN,
  tolakanHakFoto,
  type JenisTujuanHilang,
} from '../tujuan-hilang';
import { ErrorInAnswer } from '../unggah';
import { laporanOf, giveUp } from './hasil';
import { hasMutationIn } from './induk';
import { isCopyMissing, handleMissingCopy } from './salinan';

const DITOLAK_TETAP = [400, 403, 409, 413, 415, 422];

/** Reads the server's own answer. One without a JSON body comes from a proxy and is ignored, except for "too large". */
function jawabanServer(failure: unknown): { status?: number; body?: unknown } {
  if (!(failure instanceof HttpError)) return {};
  const { status, body } = failure;
  return isPlainObject(body) || status === 413 ? { status, body } : {};
}

/** Decides what becomes of a photo that didn't get through, by the first rule that fits. */
export async function handleFailure(row: FotoUploadQueueRow, failure: unknown): Promise<void> {
  if (failure instanceof ErrorInAnswer) return galatDiJawaban(row, failure);
  const { status, body } = jawabanServer(failure);
  // The refusal of this try doesn't tell whether an earlier one has arrived whose answer was lost.
  if (status !== undefined && status < 500) await noteSent(row.id, row.sent_at === null ? null : 0);
  if (status === undefined && (await isCopyMissing(row)))
    return void (await handleMissingCopy(row, { saatUpload: true }));

  // It says nothing of the photo, which has to go once the account is open again.
  if (galatAkunNonaktif(failure)) return sementara(row, failure);

  const penolakan = { status, body, resource: row.resource, group: row.foto_group, parentChildId: row.parent_child_id };
  const jenis = jenisTolakanTujuan(penolakan);
  if (jenis) return handleMissingTarget(row, jenis);
  if (tolakanHakFoto(penolakan) && !(await hasMutationIn(row.resource_client_id, UNSETTLED))) {
    return tanpaHak(row);
  }
  if (status === 404) return laporanBelumAda(row);
  if (status !== undefined && DITOLAK_TETAP.includes(status)) return ditolak(row, failure as HttpError);
  return sementara(row, failure);
}

/** Handles a photo whose part of the report is missing on the server, or that fits no part of it. */
export async function handleMissingTarget(row: FotoUploadQueueRow, jenis: JenisTujuanHilang): Promise<void> {
  const { id, last_error: lastError } = row;
  const { laporanId } = laporanOf(row);
  if (jenis === 'jurusan_belum_ada' && anakSudahDibuang(row.parent_child_id)) {
    log.info('foto milik jurusan yang dihapus — baris dibuang', { id });
    return removeQueueRow(id);
  }
  const menunggu = await hasMutationIn(laporanId, STATUS_MUTASI_MENAHAN);
  const putusan = putuskanTujuanBelumAda({ jenis, menunggu, lastError });
  if (putusan.aksi !== 'gagal') {
    const { aksi, jedaMs, lastError } = putusan;
    const percobaan = aksi === 'ulang' && { percobaan: putusan.percobaan };
    log.debug('foto: tujuan belum ada — coba lagi nanti', { id, laporanId, jenis, aksi, ...percobaan });
    return jadwalkanTujuanBelumAda(id, lastError, jedaMs);
  }
  const { alasan, percobaan } = putusan;
  log.warn('foto tanpa tujuan — ditandai gagal', { id, laporanId, jenis, percobaan });
  await giveUp(row, {
    alasan,
    aktivitas: `Foto tanpa tujuan (${row.foto_group})`,
    jejak: alasan.slice(0, 120),
  });
}

async function tanpaHak(row: FotoUploadQueueRow): Promise<void> {
  const group = row.foto_group;
  await giveUp(row, {
    alasan: `Server tolak foto ${group}: hanya pembuat laporan / Admin yang bisa menambah foto`,
    aktivitas: `Foto ditolak — bukan pembuat laporan (${group})`,
    jejak: `Foto ${group} ditolak rbac`,
    httpStatus: 404,
  });
  log.warn('foto ditolak hak (bukan pembuat laporan) — dibuang', { id: row.id, laporanId: row.resource_client_id });
}

/** Its author decides: a retry brings the photo back. */
export async function sudahDiganti(row: FotoUploadQueueRow): Promise<void> {
  const group = row.foto_group;
  await giveUp(row, {
    alasan: TAKEN_OUT_REASON,
    aktivitas: `Foto diganti atau dihapus orang lain (${group})`,
    jejak: `Foto ${group} diganti atau dihapus orang lain`,
  });
}

/** The waits grow, so that the photos of a report that never arrives aren't uploaded again every few seconds. */
const JEDA_BELUM_ADA_MS = [5000, 5000, 5000, 15_000, 30_000, 60_000];
const JEDA_BELUM_ADA_TERPANJANG_MS = 300_000;
const KALI_PER_JAM = HOUR_MS / JEDA_BELUM_ADA_TERPANJANG_MS;

/** How often in a row a photo has failed for the same reason. Its last error begins with that reason, and the number follows. */
const kaliBerturut = ({ last_error: galat }: FotoUploadQueueRow, sebab: string): number =>
  galat?.startsWith(sebab) ? parseInt(galat.slice(sebab.length), 10) : 0;

/**
 * Whether a photo is to wait for its report without being sent in full: somebody may have deleted the report, and the photo
 * would use up the officer's data for days. Once an hour it goes all the same, since a server may take photos of a record that it
 * doesn't show.
 */
export async function masihTakDikenal(row: FotoUploadQueueRow): Promise<boolean> {
  const kali = kaliBerturut(row, REPORT_UNKNOWN);
  return kali >= JEDA_BELUM_ADA_MS.length && kali % KALI_PER_JAM !== 0 && !(await isRecordShown(row));
}

export async function laporanBelumAda(row: FotoUploadQueueRow): Promise<void> {
  const percobaan = kaliBerturut(row, REPORT_UNKNOWN) + 1;
  const jedaMs = JEDA_BELUM_ADA_MS[percobaan - 1] ?? JEDA_BELUM_ADA_TERPANJANG_MS;
  log.debug('foto upload 404, record belum ready — soft retry', { id: row.id, laporanId: row.resource_client_id });
  await jadwalkanTujuanBelumAda(row.id, `${REPORT_UNKNOWN}${percobaan})`, jedaMs);
}

function alasanServer({ body, message: cadangan }: HttpError): string {
  const { error, detail, message } = (body ?? {}) as Record<string, unknown>;
  const teks = (...isi: unknown[]) => isi.filter((satu) => typeof satu === 'string').join(' — ');
  return teks(error, detail) || teks(message) || cadangan;
}

async function ditolak(row: FotoUploadQueueRow, failure: HttpError): Promise<void> {
  const { status } = failure;
  const { id, foto_group: group } = row;
  const reason = alasanServer(failure);
  const { laporanId } = laporanOf(row);
  log.warn('foto upload permanent failure — dropping', { id, laporanId, status, reason });
  await giveUp(row, {
    alasan: `Server tolak ${status}: ${group} — ${reason.slice(0, 120)}`,
    aktivitas: `Ditolak server (${status})`,
    jejak: failure,
    httpStatus: status,
  });
}

const BATAS_GALAT_DI_JAWABAN = 5;
const GALAT_DI_JAWABAN = 'Server belum menerima foto (percobaan ';

/**
 * Such an answer doesn't say whether another try can help, so the photo gets a few. They are counted in its last error,
 * because `attempts` also counts tries without a signal and starts anew whenever the signal returns.
 */
async function galatDiJawaban(row: FotoUploadQueueRow, failure: ErrorInAnswer): Promise<void> {
  const percobaan = kaliBerturut(row, GALAT_DI_JAWABAN) + 1;
  const alasan = failure.message.slice(0, 120);
  if (percobaan < BATAS_GALAT_DI_JAWABAN) {
    return markFailure(row.id, `${GALAT_DI_JAWABAN}${percobaan}/${BATAS_GALAT_DI_JAWABAN}): ${alasan}`);
  }
  await giveUp(row, {
    alasan: `Server tolak foto ${row.foto_group}: ${alasan}`,
    aktivitas: `Ditolak server (${row.foto_group})`,
    jejak: failure,
  });
}

async function sementara(row: FotoUploadQueueRow, failure: unknown): Promise<void> {
  const message = failure instanceof Error ? failure.message : String(failure);
  const httpStatus = failure instanceof HttpError ? failure.status : undefined;
  await markFailure(row.id, message);
  syncBreadcrumb({
    kind: 'foto',
    event: (httpStatus ?? 0) >= 500 ? 'network_error' : 'retry',
    ...laporanOf(row),
    message: `Foto retry setelah gagal: ${message.slice(0, 60)}`,
    httpStatus,
  });
}
