import { isGalatTautanWorkOrder } from '@/features/work-order/tautan';
import { JEDA_TERPANJANG_MS, type FotoUploadStatus } from '@/shared/foto-queue/queue/baris';
import type { ActiveFotoRow } from '@/shared/foto-queue/queue/daftar';
import { artiPenolakan, ringkasAlasan } from '@/shared/laporan/pesan-aksi';
import type { ActiveMutationRow } from '@/shared/mutation-queue/queue/daftar';
import { typeDroppedAfter } from '@/shared/mutation-queue/queue/hasil';
import { ACCEPTED, createsRecord, type MutationStatus } from '@/shared/mutation-queue/row';
import { kindOfResource } from '@/shared/offline/server-record';
import { FAKTA_MODUL, isModulKerja } from '@/shared/schemas/modul';
import { DAY_MS, HOUR_MS, MINUTE_MS, SECOND_MS } from '@/shared/util/durasi';
import { gabungTeks } from '@/shared/util/teks';
import { formatUkuran } from '@/shared/util/ukuran-berkas';
import { BULAN_PENDEK } from '@/shared/util/wita';

/** A row of either queue, as the sync status screen shows it. */
export interface BarisAntrean {
  status: FotoUploadStatus;
  title: string;
  subtitle: string;
  attempts: number;
  lastError: string | null;
  nextRetryAt: number | null;
  /** Only changes have one. */
  mutationType?: string;
  /** What a refusal means, or what becomes of a change that was dropped with another. */
  penjelasan?: string | null;
  thumbnailUri?: string;
  sizeBytes?: number | null;
}

const LABEL_LAIN = new Map(
  Object.entries({
    temuan: 'Temuan',
    inspeksi_rutin: 'Inspeksi Penyulang',
    inspeksi_rutin_hasil: 'Hasil Inspeksi Penyulang',
    gangguan_penyulang: 'Gangguan Penyulang',
    inspeksi_gardu: 'Inspeksi Gardu',
    aset_gardu_create_request: 'Tambah Aset Gardu',
    aset_gardu_update_request: 'Update Aset Gardu',
  }),
);

/** The photo queue calls a report "laporan_kms_row", the outbox "kms_row". */
function labelResource(resource: string): string {
  const modul = kindOfResource(resource);
  return isModulKerja(modul) ? FAKTA_MODUL[modul].nama : (LABEL_LAIN.get(modul) ?? resource);
}

const LABEL_TUJUAN: Record<string, string> = {
  DRAFT: 'Tarik kembali',
  REJECT: 'Tarik kembali revisi',
  CANCELLED: 'Batalkan',
  DELEGASI: 'Delegasikan',
};

const LABEL_AKSI: Record<string, string> = {
  create: 'Buat baru',
  edit: 'Ubah data',
  update: 'Ubah data',
  ubah: 'Ubah data',
  delete: 'Hapus',
  hapus: 'Hapus',
  mulai: 'Mulai sesi',
  hasil: 'Tambah hasil',
  hasil_hapus: 'Hapus hasil',
  hasil_koreksi: 'Koreksi hasil',
  selesai: 'Selesai sesi',
  lanjut: 'Lanjutkan sesi',
  pulihkan: 'Pulihkan',
  simpan: 'Simpan laporan',
  koreksi: 'Koreksi',
  catat: 'Catat kejadian',
  batal: 'Batalkan',
};

function labelAksi({ type, target_status }: Pick<ActiveMutationRow, 'type' | 'target_status'>): string {
  const aksi = type.split('.').slice(1).join('.');
  if (aksi === 'workflow_transition') return LABEL_TUJUAN[target_status?.toUpperCase() ?? ''] ?? 'Kirim ke approver';
  return LABEL_AKSI[aksi] ?? (aksi || type);
}

const STATUS_TAMPIL: Record<MutationStatus, FotoUploadStatus> = {
  pending: 'pending',
  in_flight: 'in_progress',
  [ACCEPTED]: 'success',
  conflict: 'failed',
  suspect: 'failed',
  failed_permanent: 'failed',
  dropped: 'failed',
};

function penjelasan({ type, last_error }: ActiveMutationRow): string | null {
  if (!last_error) return null;
  const sebab = typeDroppedAfter(last_error);
  if (sebab) return `Ikut dikirim lagi bila “${labelAksi({ type: sebab, target_status: null })}” dicoba ulang.`;
  const arti = artiPenolakan(last_error);
  // The work was done there, so a correction of its place would make a false report.
  if (createsRecord(type) && /out of .*scope/i.test(last_error)) {
    return `${arti} Bila memang dikerjakan di sana, minta admin memeriksa wilayah akun Anda, lalu coba ulang.`;
  }
  return arti;
}

export function barisMutasi(row: ActiveMutationRow): BarisAntrean {
  return {
    status: STATUS_TAMPIL[row.status],
    title: `${labelResource(row.resource_type)} · ${labelAksi(row)}`,
    subtitle: row.resource_id,
    attempts: row.attempts,
    lastError: row.last_error || (row.status === 'conflict' ? 'Konflik dengan server' : null),
    nextRetryAt: row.next_retry_at,
    mutationType: row.type,
    penjelasan: penjelasan(row),
  };
}

export function barisFoto(row: ActiveFotoRow): BarisAntrean {
  return {
    status: row.status,
    title: gabungTeks(' · ', [labelResource(row.resource), row.foto_group]),
    subtitle: row.resource_client_id,
    attempts: row.attempts,
    lastError: row.last_error,
    nextRetryAt: row.next_retry_at,
    penjelasan: row.last_error && artiPenolakan(row.last_error),
    thumbnailUri: row.local_path,
    sizeBytes: row.size_bytes,
  };
}

/** Digits inside an id or a report's number, such as "GD-401", are no status. Taking them for one would hide the reason. */
const menyebutStatus = (galat: string, status: number) => galat.split(/[^\w-]+/).includes(String(status));

/** A row's last error in the officer's words. A failed row promises no further try, because nothing makes one. */
export function teksGalat({
  status,
  lastError,
  mutationType,
}: Pick<BarisAntrean, 'status' | 'lastError' | 'mutationType'>): string | null {
  if (!lastError) return null;
  if (isGalatTautanWorkOrder(lastError, mutationType)) return `Ditolak (Work Order): ${lastError}`;
  if (/network|econn|timeout/i.test(lastError)) {
    return status === 'failed' ? 'Jaringan bermasalah' : 'Jaringan bermasalah — akan retry otomatis.';
  }
  if (menyebutStatus(lastError, 404)) return 'Menunggu data laporan tersinkron dulu.';
  if (menyebutStatus(lastError, 401)) return 'Sesi login expired — login ulang.';
  return ringkasAlasan(lastError);
}

/** "d" stands for detik, "m" for menit. A longer time than any pause was set before the phone's clock was put back. */
function sisaWaktu(ms: number): string {
  // The screen's own time may be a little behind.
  if (ms < SECOND_MS || ms > JEDA_TERPANJANG_MS + MINUTE_MS) return '<1d';
  const detik = Math.round(ms / SECOND_MS);
  return detik < 60 ? `${detik}d` : `${Math.round(detik / 60)}m`;
}

/** Stands in place of the countdown of a photo that waits for a refused change. */
export const TEKS_TERTAHAN = 'Tertahan sampai datanya berhasil dikirim ulang.';

/** "Menunggu upload · 1.5 KB · percobaan 2 · retry 2m". Null for a row that is not on its way. */
export function teksKemajuan(
  { status, sizeBytes, attempts, nextRetryAt }: Pick<BarisAntrean, 'status' | 'sizeBytes' | 'attempts' | 'nextRetryAt'>,
  sekarang: number,
): string | null {
  if (status !== 'pending' && status !== 'in_progress') return null;
  return gabungTeks(' · ', [
    status === 'pending' ? 'Menunggu upload' : 'Sedang upload',
    sizeBytes ? formatUkuran(sizeBytes) : null,
    attempts > 0 && `percobaan ${attempts}`,
    nextRetryAt !== null && `retry ${sisaWaktu(nextRetryAt - sekarang)}`,
  ]);
}

const LABEL_AKTIVITAS: Record<string, string> = {
  foto_upload: 'Upload foto',
  workflow_action: 'Aksi workflow',
  ps_write: 'Sync data',
  batch_resume: 'Batch resume',
  watermark_failed: 'Watermark gagal',
};

export const judulAktivitas = (kind: string, message: string | null): string =>
  gabungTeks(' · ', [LABEL_AKTIVITAS[kind] ?? kind, message]);

/** "59d lalu", "1j lalu", "1h lalu"; after a week the day and the month. */
export function umurSingkat(at: number, sekarang: number): string {
  const umur = sekarang - at;
  if (umur < 5 * SECOND_MS) return 'baru saja';
  if (umur < MINUTE_MS) return `${Math.floor(umur / SECOND_MS)}d lalu`;
  if (umur < HOUR_MS) return `${Math.floor(umur / MINUTE_MS)}m lalu`;
  if (umur < DAY_MS) return `${Math.floor(umur / HOUR_MS)}j lalu`;
  if (umur < 7 * DAY_MS) return `${Math.floor(umur / DAY_MS)}h lalu`;
  const tanggal = new Date(at);
  return `${tanggal.getDate()} ${BULAN_PENDEK[tanggal.getMonth()]}`;
}
