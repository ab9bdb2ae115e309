import { files } from '@/platform/files';
import { createQueue } from '@/platform/queue';
import { failureText, log } from '@/shared/monitoring/log';
import { isPlainObject } from '@/shared/util/json';

import { cakupanKini, cakupanLama } from './cakupan';

/** A kind of answer that the phone keeps in files, one for each user and choice. They outlive a sign-out. */
export interface JenisJawaban<Data> {
  /** The first part of its query keys. */
  keluarga: string;
  /** In the app's documents; ends with "/". */
  folder: string;
  log: { tidakTerbaca: string; gagalDisimpan: string };
  /** Reads a copy again, which an older version of the app may have written. Throws when it can't be shown. */
  baca: (isi: unknown) => Data;
  /** Whether no part of an answer is missing. One with gaps never replaces a whole copy. By default each answer is whole. */
  utuh?: (data: Data) => boolean;
  /** Leaves out what isn't worth its space. */
  untukSalinan?: (data: Data) => Data;
  /** So many copies stay, the last written. For answers to periods that are named by their days: each day brings new ones. */
  terbanyak?: number;
}

export interface SalinanJawaban<Data> {
  data: Data;
  /** When the server gave this answer, epoch milliseconds. */
  disimpan: number;
}

const VERSI = 1;

function alamat(folder: string, userId: string, kunci: string): string {
  return `${files.documents}${folder}${`${userId}-${kunci}`.replace(/[^A-Za-z0-9_-]/g, '_')}.json`;
}

/** An older answer must not be written over a newer one. */
const giliran = createQueue();

/** Waits until all answers so far are in their files. */
export const tungguSalinanTertulis = (): Promise<void> => giliran(() => {});

/** Null for a file that doesn't exist. Only what can't be read is looked for, since a screen waits for the others. */
async function bacaBilaAda(uri: string): Promise<string | null> {
  try {
    return await files.readText(uri);
  } catch (failure) {
    if (await files.info(uri)) throw failure;
    return null;
  }
}

async function bacaBerkas<Data>(
  jenis: JenisJawaban<Data>,
  userId: string,
  kunci: string,
): Promise<SalinanJawaban<Data> | null> {
  try {
    const teks = await bacaBilaAda(alamat(jenis.folder, userId, kunci));
    const isi: unknown = teks === null ? null : JSON.parse(teks);
    // Two choices can have the same file name.
    if (!isPlainObject(isi) || isi.versi !== VERSI || isi.kunci !== kunci) return null;
    if (typeof isi.disimpan !== 'number' || cakupanLama(isi.cakupan, userId)) return null;
    return { data: jenis.baca(isi.data), disimpan: isi.disimpan };
  } catch (failure) {
    log.warn(jenis.log.tidakTerbaca, { error: failureText(failure) });
    return null;
  }
}

/** Returns null for a copy that is missing, broken, or of another choice or unit. One that is being written is waited for. */
export async function bacaSalinanJawaban<Data>(
  jenis: JenisJawaban<Data>,
  userId: string,
  kunci: string,
): Promise<SalinanJawaban<Data> | null> {
  await tungguSalinanTertulis();
  return bacaBerkas(jenis, userId, kunci);
}

async function buangTerlama(folder: string, terbanyak: number): Promise<void> {
  const nama = await files.list(files.documents + folder);
  if (nama.length <= terbanyak) return;
  const semua = nama.map(async (satu) => {
    const uri = files.documents + folder + satu;
    return { uri, ditulis: (await files.info(uri))?.modifiedAt ?? 0 };
  });
  const terbaruDulu = (await Promise.all(semua)).sort((a, b) => b.ditulis - a.ditulis);
  for (const { uri } of terbaruDulu.slice(terbanyak)) await files.remove(uri);
}

/** Never fails. */
export function tulisSalinanJawaban<Data>(
  jenis: JenisJawaban<Data>,
  userId: string,
  kunci: string,
  { data, disimpan }: SalinanJawaban<Data>,
): Promise<void> {
  const { utuh = () => true } = jenis;
  const cakupan = cakupanKini(userId);
  return giliran(async () => {
    const lama = utuh(data) ? null : await bacaBerkas(jenis, userId, kunci);
    if (lama && utuh(lama.data)) return;
    try {
      const isi = { versi: VERSI, kunci, cakupan, disimpan, data: jenis.untukSalinan?.(data) ?? data };
      await files.writeText(alamat(jenis.folder, userId, kunci), JSON.stringify(isi));
      if (jenis.terbanyak) await buangTerlama(jenis.folder, jenis.terbanyak);
    } catch (failure) {
      log.warn(jenis.log.gagalDisimpan, { error: failureText(failure) });
    }
  });
}

export interface JawabanTampil<Data> {
  data: Data | null;
  /** "sebelumnya" is the answer to the previous choice. */
  asal: 'server' | 'salinan' | 'sebelumnya' | null;
  /** When the server gave this answer, epoch milliseconds. Null when that isn't known. */
  disimpan: number | null;
}

interface BahanJawaban<Data> {
  /** The server's answer to the present choice. */
  server: SalinanJawaban<Data> | null;
  salinan: SalinanJawaban<Data> | null;
  sebelumnya: Data | null;
  /** A request runs, so that the previous answer will soon be replaced. */
  berjalan: boolean;
}

export function pilihJawaban<Data>(bahan: BahanJawaban<Data>): JawabanTampil<Data> {
  const { server, salinan, sebelumnya, berjalan } = bahan;
  if (server) return { ...server, asal: 'server' };
  if (salinan) return { ...salinan, asal: 'salinan' };
  if (berjalan && sebelumnya !== null) return { data: sebelumnya, asal: 'sebelumnya', disimpan: null };
  return { data: null, asal: null, disimpan: null };
}
