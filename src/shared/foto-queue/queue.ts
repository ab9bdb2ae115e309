/** The photos that wait for the server. Only what is listed here changes their table. */
export { FOTO_GROUPS, LAPORAN_TYPES, type FotoGroup, type LaporanType } from './jenis';
export { resolveParentChildIds } from './queue/anak';
export { BERKAS_HILANG, type FotoUploadQueueRow, type FotoUploadStatus } from './queue/baris';
export { anakSudahDibuang, buangFotoAnak, purgeQueueForLaporan, removeQueueRow } from './queue/buang';
export { buangFotoEviden, type FotoEviden } from './queue/eviden';
export {
  getPendingFotoForLaporan,
  getQueueStats,
  hitungFotoMasihDikirim,
  idAntreanFotoLaporan,
  type FotoQueueStats,
  type PendingFoto,
} from './queue/hitung';
export {
  fetchPendingBatch,
  jadwalkanTujuanBelumAda,
  markFailure,
  markInProgress,
  markPermanentDrop,
  markSuccess,
  scheduleSoftRetry,
  updateFotoHash,
} from './queue/kirim';
export { purgeStaleFailed, purgeSuccessful } from './queue/rawat';
export { batalkanFoto, enqueueFoto, fotoDariAntrean, siapkanFoto, sisipkanFoto, type FotoSiap } from './queue/sisip';
export {
  lepaskanFotoLaporan,
  rescueStuckInProgress,
  resumeAllForNetworkRecovery,
  retryAllFailed,
  retryFailed,
} from './queue/ulang';
