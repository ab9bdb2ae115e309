import { files } from '@/platform/files';
import { isTrustedApiUrl } from '@/shared/api/trusted-host';
import { log } from '@/shared/monitoring/log';

import { type BundelServer, buangSisa, DIR_BARU, DIR_LAMA, pulihkanPeta, setLocalMeta, ZIP } from './bundel';
import { bukaZip, type EntriZip } from './bundel-zip';
import { clearLocalTileCache, OFFLINE_TILES_DIR } from './tile-lokal';

export type OfflineMapProgress =
  | { phase: 'downloading'; pct: number; bytesDone: number; bytesTotal: number }
  | { phase: 'extracting'; pct: number; filesDone: number; filesTotal: number }
  | { phase: 'done' }
  | { phase: 'error'; message: string };

type Lapor = (progress: OfflineMapProgress) => void;

const MB = 1024 * 1024;
const MAKS_BUNDEL = 100 * MB;
/** Tiles are packed already, so an archive hardly holds more than its own size. */
const MAKS_TERURAI = 4 * MAKS_BUNDEL;
/** The space needed, as a multiple of the archive: it lies on disk beside its unpacked tiles. */
const KALI_RUANG = 2.5;

const GAGAL_UNDUH = 'Download cancelled atau gagal';

const teksMB = (bytes: number) => `${Math.round(bytes / MB)} MB`;
const persen = (selesai: number, total: number) => (total > 0 ? Math.floor((selesai / total) * 100) : 0);

function periksaUkuran(ukuran: number, batas: number): void {
  if (ukuran <= batas) return;
  throw new Error(
    `Bundle ${teksMB(ukuran)} terlalu besar untuk dipasang di perangkat (batas ${teksMB(batas)}). ` +
      'Minta admin membuat bundle yang lebih kecil.',
  );
}

async function periksaRuang(perlu: number): Promise<void> {
  const tersedia = await files.freeSpace();
  if (tersedia >= perlu) return;
  throw new Error(`Ruang penyimpanan kurang. Perlu ±${teksMB(perlu)}, tersedia ${teksMB(tersedia)}.`);
}

const pendengar = new Set<Lapor>();
let berjalan: Promise<void> | null = null;

/**
 * Installs an offline map in place of the one that is there, which stays until the new one is whole. Only one
 * installation runs at a time: who asks for another one follows it.
 */
export function downloadOfflineMap(server: BundelServer, token: string | null, lapor: Lapor): Promise<void> {
  pendengar.add(lapor);
  berjalan ??= pasang(server, token, (progress) => pendengar.forEach((satu) => satu(progress))).finally(() => {
    berjalan = null;
    pendengar.clear();
  });
  return berjalan;
}

async function pasang(server: BundelServer, token: string | null, lapor: Lapor): Promise<void> {
  try {
    periksaUkuran(server.sizeBytes, MAKS_BUNDEL);
    await pulihkanPeta();
    await buangSisa();
    await periksaRuang(KALI_RUANG * server.sizeBytes);
    await unduh(server, token, lapor);
    const filesTotal = await uraikan(lapor);
    await gantiPeta();
    await setLocalMeta({ ...server, localDir: OFFLINE_TILES_DIR, downloadedAt: Date.now() });
    await buangSisa();
    lapor({ phase: 'done' });
    log.info('offline-map ready', { localDir: OFFLINE_TILES_DIR, filesTotal });
  } catch (failure) {
    log.error('offline-map download failed', failure);
    lapor({ phase: 'error', message: failure instanceof Error ? failure.message : String(failure) });
    await buangSisa().catch(() => {});
    throw failure;
  }
}

async function unduh({ url, sizeBytes }: BundelServer, token: string | null, lapor: Lapor): Promise<void> {
  lapor({ phase: 'downloading', pct: 0, bytesDone: 0, bytesTotal: sizeBytes });
  const isTerpercaya = isTrustedApiUrl(url);
  if (token && !isTerpercaya) log.warn('offline-map: URL bundle di luar origin API — token tidak dikirim', { url });

  // The checked size is only the server's claim, so the download is aborted when it grows beyond it.
  const terlaluBanyak = new AbortController();
  let diterima = 0;
  const unduhan = files.download(url, ZIP, {
    ...(token && isTerpercaya && { headers: { Authorization: `Bearer ${token}` } }),
    signal: terlaluBanyak.signal,
    onProgress(bytesDone, total) {
      diterima = bytesDone;
      if (diterima > MAKS_BUNDEL) return terlaluBanyak.abort();
      const bytesTotal = total > 0 ? total : sizeBytes;
      lapor({ phase: 'downloading', pct: persen(bytesDone, bytesTotal), bytesDone, bytesTotal });
    },
  });
  const status = await unduhan.catch((failure: unknown) => {
    periksaUkuran(diterima, MAKS_BUNDEL);
    throw new Error(GAGAL_UNDUH, { cause: failure });
  });
  if (status !== 200) throw new Error(GAGAL_UNDUH);
  log.info('offline-map ZIP downloaded', { uri: ZIP, size: sizeBytes });
}

async function uraikan(lapor: Lapor): Promise<number> {
  const { entri, dilewati, bacaIsi } = await bukaZip(ZIP);
  log.info('offline-map extract', { totalFiles: entri.length, dilewati });
  if (dilewati > 0) log.warn('offline-map: entri ZIP di luar pola tile dilewati', { dilewati });
  if (!entri.some(({ nama }) => nama.endsWith('.png'))) {
    throw new Error('Bundle tidak berisi tile yang dikenal — hubungi admin.');
  }
  await periksaTerurai(entri);

  let terakhir = -1;
  for (const [ke, satu] of entri.entries()) {
    await files.writeBytes(DIR_BARU + satu.nama, await bacaIsi(satu));
    const pct = persen(ke + 1, entri.length);
    if (pct !== terakhir) lapor({ phase: 'extracting', pct, filesDone: ke + 1, filesTotal: entri.length });
    terakhir = pct;
  }
  return entri.length;
}

async function periksaTerurai(entri: readonly EntriZip[]): Promise<void> {
  const terurai = entri.reduce((jumlah, { ukuran }) => jumlah + ukuran, 0);
  periksaUkuran(terurai, MAKS_TERURAI);
  await periksaRuang(terurai);
}

/** In two steps that take no time, so that there is hardly a moment without a map. */
async function gantiPeta(): Promise<void> {
  if (await files.info(OFFLINE_TILES_DIR)) await files.move(OFFLINE_TILES_DIR, DIR_LAMA);
  await files.move(DIR_BARU, OFFLINE_TILES_DIR);
  clearLocalTileCache();
}
