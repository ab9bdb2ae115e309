import { pageOrigin } from '@/config/page-origin';
import { appState } from '@/platform/app-state';
import { files } from '@/platform/files';
import { failureText, log } from '@/shared/monitoring/log';
import { onNetworkBack } from '@/shared/network/net';
import { dalamBatasDiDepan } from '@/shared/util/batas-di-depan';

import { kunciTile, tileUrl, USER_AGENT_TILE } from '../tile';
import { alasanPenolakanTile, pilihUntukDibuang } from './unduhan-tile-aturan';

const FOLDER = `${files.documents}tile-cache/`;
/** The folder in which earlier versions kept the tiles. */
const FOLDER_LAMA = `${files.cache}tile-peta/`;

const BATAS_TUNGGU_MS = 4000;
const JEDA_SETELAH_DITOLAK_MS = 1_800_000;

/** A browser names itself; for any other name it would first have to ask the tile server's leave. */
const HEADERS = pageOrigin === null ? { 'User-Agent': USER_AGENT_TILE } : undefined;

/** Null marks a tile that couldn't be fetched since the network was last away. */
const diingat = new Map<string, string | null>();
const berjalan = new Map<string, Promise<string | null>>();
let ditolakPada = -Infinity;
/** Counts how often the network has come back. */
let jaringanKembali = 0;
let sudahDisiapkan = false;

/** A server that refuses one tile is left alone for half an hour, or until the phone's clock is set. */
export const tileServerMenolak = (): boolean => Math.abs(Date.now() - ditolakPada) < JEDA_SETELAH_DITOLAK_MS;

/** Undefined: nobody has asked for it yet. */
export const peekTileUnduhan = (z: number, x: number, y: number): string | null | undefined =>
  diingat.get(kunciTile(z, x, y));

/** A tile's file, downloaded when it isn't there yet. Never fails; null when it can't be had in time. */
export async function unduhTile(z: number, x: number, y: number): Promise<string | null> {
  const kunci = kunciTile(z, x, y);
  const diketahui = diingat.get(kunci);
  if (diketahui !== undefined) return diketahui;
  if (tileServerMenolak()) return null;
  siapkan();

  const hasil = berjalan.get(kunci) ?? cariAtauUnduh(z, x, y).finally(() => berjalan.delete(kunci));
  berjalan.set(kunci, hasil);
  return hasil;
}

async function cariAtauUnduh(z: number, x: number, y: number): Promise<string | null> {
  const uri = `${FOLDER}${z}_${x}_${y}.png`;
  const dimulai = jaringanKembali;
  const info = await files.info(uri).catch(() => null);
  // What arrives after the time limit is still stored, for the next photo.
  const hasil =
    info && info.size > 0
      ? uri
      : await dalamBatasDiDepan(unduh(kunciTile(z, x, y), tileUrl(z, x, y), uri), BATAS_TUNGGU_MS);
  // That the app was left says nothing of the tile, nor what failed before the network came back.
  const pasti = hasil !== null || (appState.current() !== 'background' && dimulai === jaringanKembali);
  if (pasti) diingat.set(kunciTile(z, x, y), hasil);
  return hasil;
}

/** Only a whole answer that is a tile gets to its place: what lies there is taken for one ever after. */
async function unduh(tile: string, alamat: string, uri: string): Promise<string | null> {
  try {
    const jawaban = await fetch(alamat, { headers: HEADERS, credentials: 'omit' });
    const alasan = alasanPenolakanTile(jawaban.status, Object.fromEntries(jawaban.headers.entries()));
    if (alasan !== null) {
      ditolakPada = Date.now();
      log.warn('server tile menolak — mini-map dikosongkan', { alasan, tile });
      return null;
    }
    await files.writeBytes(uri, new Uint8Array(await jawaban.arrayBuffer()));
    diingat.set(tile, uri);
    return uri;
  } catch (failure) {
    log.warn('unduh tile gagal', { tile, error: failureText(failure) });
    return null;
  }
}

function lupakanYangGagal(): void {
  jaringanKembali += 1;
  for (const [kunci, uri] of diingat) if (uri === null) diingat.delete(kunci);
}

/** Once per run of the app: listens to the network, and cleans the folder while the first downloads go on. */
function siapkan(): void {
  if (sudahDisiapkan) return;
  sudahDisiapkan = true;
  onNetworkBack(lupakanYangGagal);
  // Whatever can't be cleared up now is tried again in the next run.
  void buangLetakLama().catch(() => {});
  void sapuCache().catch(() => {});
}

async function buangLetakLama(): Promise<void> {
  if (!(await files.info(FOLDER_LAMA))) return;
  await files.remove(FOLDER_LAMA);
  log.info('cache tile di letak lama dibuang', { dir: FOLDER_LAMA });
}

async function sapuCache(): Promise<void> {
  const nama = await files.list(FOLDER);
  const dibuang = pilihUntukDibuang(nama);
  if (dibuang.length === 0) return;
  for (const satu of dibuang) await files.remove(FOLDER + satu).catch(() => {});
  log.info('cache tile disapu', { sebelum: nama.length, dibuang: dibuang.length });
}
