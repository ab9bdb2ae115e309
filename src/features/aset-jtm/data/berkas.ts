import { env } from '@/config/env';
import { files } from '@/platform/files';
import { keyValueStore } from '@/platform/key-value';
import { parseJsonText } from '@/shared/api/parse-json';
import { failureText, log } from '@/shared/monitoring/log';
import { cakupanKini, cakupanLama } from '@/shared/offline/cakupan';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';
import { langkahDemiLangkah, petakanBertahap } from '@/shared/util/bertahap';
import { HOUR_MS } from '@/shared/util/durasi';
import { isPlainObject } from '@/shared/util/json';

import { PATH_LINES } from '../api';
import { bacaLines, rapikanKatalog, type JtmKatalog, type JtmLine } from '../rekaman';

/** `disimpan` is when the data came from the server, in epoch milliseconds. */
export interface SalinanLines {
  lines: readonly JtmLine[];
  disimpan: number;
}

export interface SalinanKatalog {
  katalog: readonly JtmKatalog[];
  disimpan: number;
}

const VERSI = 2;
const JEDA_TULIS_MS = HOUR_MS;

/** For each user, when the server was asked for the list that was last written. */
const terakhirDitulis = new Map<string, number>();
/** For each user, when he last changed the network himself. A list that was asked for earlier may lack that. */
const terakhirDiubah = new Map<string, number>();
const sedangDiunduh = new Map<string, Promise<boolean>>();

const alamat = (jenis: 'lines' | 'lines-lama' | 'katalog', userId: string) =>
  `${files.documents}aset-jtm/${jenis}-${userId.replace(/[^A-Za-z0-9_-]/g, '_')}.json`;

const kunciUnit = (userId: string) => `dorirur.aset-jtm.unit.${userId}`;

const unitKini = (userId: string) => cakupanKini(userId) ?? '';

const catatUnit = (userId: string, unit: string) => keyValueStore.set(kunciUnit(userId), unit).catch(() => {});

/** Whether the user has been given another role or unit since the lines were stored. The server then gives other lines. */
async function milikUnitLama(userId: string): Promise<boolean> {
  const unit = await keyValueStore.get(kunciUnit(userId)).catch(() => null);
  return cakupanLama(unit || undefined, userId);
}

const catat = (pesan: string, failure: unknown) => log.warn(pesan, { error: failureText(failure) });

/** The file is either what `tulis` wrote, or the server's answer as it came. */
async function bacaBerkas(jenis: 'lines' | 'lines-lama', userId: string): Promise<SalinanLines | null> {
  try {
    const uri = alamat(jenis, userId);
    const info = await files.info(uri);
    const isi = info && (await parseJsonText(await files.readText(uri)));
    if (!info || !isPlainObject(isi)) return null;
    if (!('v' in isi) && isi.kategori === 'JTM' && Array.isArray(isi.lines)) {
      return { lines: await bacaLines(isi.lines), disimpan: info.modifiedAt || Date.now() };
    }
    if (isi.v !== VERSI || typeof isi.disimpan !== 'number') return null;
    return { lines: await bacaLines(isi.lines), disimpan: isi.disimpan };
  } catch (failure) {
    catat('cache aset JTM tidak terbaca', failure);
    // A broken copy need not wait an hour for its replacement.
    terakhirDitulis.delete(userId);
    return null;
  }
}

async function baca(userId: string): Promise<SalinanLines | null> {
  return !userId || (await milikUnitLama(userId)) ? null : bacaBerkas('lines', userId);
}

/** The lines of the unit that the user has left, for a patrol that was begun there. */
async function bacaUnitLama(userId: string): Promise<SalinanLines | null> {
  if (!userId) return null;
  // Until the new unit's lines have come, they are where they were.
  const belumDiganti = (await milikUnitLama(userId)) && (await bacaBerkas('lines', userId));
  return belumDiganti || bacaBerkas('lines-lama', userId);
}

/**
 * Runs before another list takes the place of the stored one. Keeps that of the unit which the user has left, for as long as a patrol from
 * there goes on.
 */
async function sisihkanUnitLama(userId: string): Promise<void> {
  const [kini, lama] = [alamat('lines', userId), alamat('lines-lama', userId)];
  try {
    const tersimpan = (await files.info(lama)) !== null;
    if (!tersimpan && !(await milikUnitLama(userId))) return;
    const { adaPatroliUnitLama } = await import('@/features/inspeksi-rutin/data/unit-lama');
    const dipakai = await adaPatroliUnitLama(userId);
    if (!dipakai) await files.remove(lama);
    // After a second move, the patrol's lines are still those that were put aside at the first.
    else if (!tersimpan && (await files.info(kini))) await files.move(kini, lama);
  } catch (failure) {
    catat('jalur JTM unit lama gagal disisihkan', failure);
  }
}

/** Writes at most once an hour, because the list is large. The old copy stands until the new one is whole. */
async function tulis(userId: string, lines: readonly JtmLine[], ditanya = Date.now()): Promise<void> {
  const terakhir = terakhirDitulis.get(userId) ?? -Infinity;
  const baruDitulis =
    Math.abs(Date.now() - terakhir) < JEDA_TULIS_MS && terakhir >= (terakhirDiubah.get(userId) ?? -Infinity);
  if (!userId || (baruDitulis && !(await milikUnitLama(userId)))) return;
  const unit = unitKini(userId);
  try {
    const baris = await langkahDemiLangkah(petakanBertahap(lines, (line) => JSON.stringify(line)));
    const isi = `{"v":${VERSI},"disimpan":${Date.now()},"lines":[${baris.join()}]}`;
    await sisihkanUnitLama(userId);
    await files.writeText(alamat('lines', userId), isi);
    terakhirDitulis.set(userId, ditanya);
    await catatUnit(userId, unit);
  } catch (failure) {
    catat('cache aset JTM gagal ditulis', failure);
  }
}

/** Lets the next list be written without the hour's wait: the user has changed the network himself. */
function tulisSegera(userId: string): void {
  terakhirDiubah.set(userId, Date.now());
}

async function tulisKatalog(userId: string, katalog: readonly JtmKatalog[], disimpan = Date.now()): Promise<void> {
  if (!userId) return;
  const cakupan = cakupanKini(userId);
  try {
    await files.writeText(alamat('katalog', userId), JSON.stringify({ disimpan, cakupan, katalog }));
  } catch (failure) {
    catat('cache katalog JTM gagal ditulis', failure);
  }
}

/** Without a file of its own for the present unit, the catalogue is made from the lines, once. */
async function bacaKatalog(userId: string): Promise<SalinanKatalog | null> {
  if (!userId) return null;
  try {
    const uri = alamat('katalog', userId);
    const isi: unknown = (await files.info(uri)) && JSON.parse(await files.readText(uri));
    if (isPlainObject(isi) && typeof isi.disimpan === 'number' && !cakupanLama(isi.cakupan, userId)) {
      return { katalog: rapikanKatalog(isi.katalog), disimpan: isi.disimpan };
    }
  } catch (failure) {
    catat('cache katalog JTM tidak terbaca', failure);
  }
  const salinan = await baca(userId);
  if (!salinan) return null;
  const katalog = rapikanKatalog(salinan.lines);
  void tulisKatalog(userId, katalog, salinan.disimpan);
  return { katalog, disimpan: salinan.disimpan };
}

async function infoJalur(userId: string): Promise<{ ada: boolean; waktu: number | null }> {
  const ada = userId !== '' && !(await milikUnitLama(userId));
  const info = ada ? await files.info(alamat('lines', userId)).catch(() => null) : null;
  return { ada: info !== null, waktu: info?.modifiedAt || null };
}

/** Judges a download by its first 32 and last 16 bytes, since parsing it would hold up the screen. */
async function tampakUtuh(uri: string): Promise<boolean> {
  const potong = async (mulai: number, panjang: number) =>
    String.fromCharCode(...(await files.readPart(uri, mulai, panjang)));
  const size = (await files.info(uri))?.size ?? 0;
  if (size < 20) return false;
  const awal = (await potong(0, 32)).trimStart();
  const akhir = (await potong(size - 16, 16)).trimEnd();
  // "]]}" closes the points of one line, not the list of lines: the answer was cut there.
  return awal.startsWith('{') && awal.includes('"kategori"') && akhir.endsWith(']}') && !akhir.endsWith(']]}');
}

/** Whether a download is the whole list. A server that writes its members in another order, or with blanks, has it parsed. */
async function utuh(uri: string): Promise<boolean> {
  if (await tampakUtuh(uri)) return true;
  const isi = await parseJsonText(await files.readText(uri));
  // An empty list may come with the message that the server is under maintenance.
  return isPlainObject(isi) && isi.kategori === 'JTM' && Array.isArray(isi.lines) && isi.lines.length > 0;
}

async function unduh(userId: string): Promise<boolean> {
  const token = await secureStore.get(SECURE_KEYS.authToken);
  if (!token) return false;
  const unit = unitKini(userId);
  const ditanya = Date.now();
  const tujuan = alamat('lines', userId);
  const sementara = `${tujuan}.unduh`;
  // Browsers and Android's HTTP client both drop the token when a redirect leads to another host.
  const headers = {
    Authorization: `Bearer ${token}`,
    Accept: 'application/json',
    Origin: env.apiUrl,
    'X-App-Source': 'mobile',
  };
  try {
    const status = await files.download(`${env.apiUrl}${PATH_LINES}?kategori=JTM`, sementara, { headers });
    if (status !== 200) {
      log.warn('unduh jalur JTM langsung ditolak', { status });
    } else if (!(await utuh(sementara).catch(() => false))) {
      log.warn('unduh jalur JTM langsung: isi tidak utuh, salinan lama dipertahankan');
    } else {
      await sisihkanUnitLama(userId);
      await files.move(sementara, tujuan);
      terakhirDitulis.set(userId, ditanya);
      await catatUnit(userId, unit);
      return true;
    }
  } catch (failure) {
    catat('unduh jalur JTM langsung gagal', failure);
  }
  await files.remove(sementara).catch(() => {});
  return false;
}

/** Downloads again for a user who got another unit meanwhile, since the first copy counts as the former unit's. */
async function unduhUnitKini(userId: string): Promise<boolean> {
  const unit = unitKini(userId);
  const berhasil = await unduh(userId);
  const kini = unitKini(userId);
  return berhasil && kini !== '' && kini !== unit ? unduhUnitKini(userId) : berhasil;
}

/** Streams the server's list into the file, and tells whether that worked. Callers at the same time share one run. */
function unduhJalurLangsung(userId: string): Promise<boolean> {
  if (!userId) return Promise.resolve(false);
  const berjalan = sedangDiunduh.get(userId) ?? unduhUnitKini(userId).finally(() => sedangDiunduh.delete(userId));
  sedangDiunduh.set(userId, berjalan);
  return berjalan;
}

/** Each user's copy of the network. It outlives a sign-out, and none of these functions rejects. */
export const asetJtmCache = {
  baca,
  bacaUnitLama,
  tulis,
  tulisSegera,
  bacaKatalog,
  tulisKatalog,
  infoJalur,
  unduhJalurLangsung,
};
