import { appendFile } from '@/platform/upload';
import type { FilePart } from '@/platform/upload/types';
import { apiClient } from '@/shared/api/client';
import { isMereMessage, UNKNOWN_ANSWER } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { log } from '@/shared/monitoring/log';
import { endpointForKind } from '@/shared/offline/server-record';
import { isPlainObject } from '@/shared/util/json';

import { fotoPerJurusan } from './kunci-slot';
import type { FotoUploadQueueRow } from './queue/baris';
import { noteSent } from './queue/kirim';
import { tanpaMenimpa } from './tempat';

const ALAMAT_UNGGAH = '/api/photos/upload';
export const BATAS_UNGGAH_MS = 60_000;
/** On one bar a photo needs minutes. Always as much would let a dead connection hold up the queue for that long. */
export const BATAS_JALUR_SEMPIT_MS = 5 * BATAS_UNGGAH_MS;
const BATAS_TEMPEL_MS = 15_000;

/** The place of a photo on the server. */
interface TempatFoto {
  resourceType: string;
  resourceId: string;
  group: string | null;
  index: number | null;
  phasa?: string | null;
  when?: string | null;
  parentChildId?: string | null;
}

/** The server's answer to a photo. */
interface JawabanFoto {
  url?: string;
  foto_url?: string;
  /** The server had the photo already. */
  deduped?: boolean;
  success?: unknown;
  error?: unknown;
  message?: unknown;
}

const alamatDari = ({ url, foto_url }: JawabanFoto) => [url, foto_url].find((satu) => typeof satu === 'string') ?? '';

/** The server answered with a status of success, but with a failure instead of the photo's address. */
export class ErrorInAnswer extends Error {
  override readonly name = 'ErrorInAnswer';

  constructor(error: unknown) {
    const text = isPlainObject(error) ? error.message : error;
    super(typeof text === 'string' ? text : UNKNOWN_ANSWER);
  }
}

/** Photo and place, in the order that the server expects. What is empty stays out. */
function isian(hash: string | null, tempat: TempatFoto) {
  const { resourceType, resourceId, group, index, phasa, when, parentChildId } = tempat;
  return {
    hash,
    resourceType,
    resourceId,
    group,
    index: index ?? 0,
    ...(phasa && { phasa }),
    ...(when && { when }),
    ...(parentChildId && { parentChildId }),
  };
}

const tempatBaris = (row: FotoUploadQueueRow): TempatFoto => ({
  resourceType: row.resource,
  resourceId: row.resource_client_id,
  group: row.foto_group,
  index: row.photo_index,
  phasa: row.phasa,
  when: row.when_slot,
  parentChildId: row.parent_child_id,
});

async function buatForm(file: FilePart, lain: object = {}): Promise<FormData> {
  const form = new FormData();
  await appendFile(form, 'file', file);
  for (const [nama, nilai] of Object.entries(lain)) form.append(nama, String(nilai));
  return form;
}

async function kirim(alamat: string, isi: object, timeoutMs: number): Promise<JawabanFoto> {
  const { data } = await apiClient.post(alamat, isi, { timeoutMs });
  // An empty answer comes from a proxy on the way, because the server always tells what became of the photo.
  if (typeof data !== 'object' || data === null) throw new Error(UNKNOWN_ANSWER);
  // Perhaps the server is under maintenance. If it has the photo after all, it knows it by its hash.
  if (alamat === ALAMAT_UNGGAH && isMereMessage(data)) throw new Error(UNKNOWN_ANSWER);
  const jawaban: JawabanFoto = data;
  const isGagal = jawaban.error || jawaban.success === false;
  if (isGagal && !alamatDari(jawaban)) throw new ErrorInAnswer(jawaban.error ?? jawaban.message);
  return jawaban;
}

/** The photo's owner has signed out after the photo was chosen and before it was sent. */
export class NotOwnerError extends Error {
  override readonly name = 'NotOwnerError';
}

/** Nothing may be awaited between the check of the user and the request, which takes the token of this moment. */
function kirimSebagaiPemilik({ owner_user_id }: FotoUploadQueueRow, ...permintaan: Parameters<typeof kirim>) {
  const { user, sesiServer } = useAuth.getState();
  if (!sesiServer || (owner_user_id && owner_user_id !== user?.id)) throw new NotOwnerError();
  return kirim(...permintaan);
}

function alamatLaporan(row: FotoUploadQueueRow): string {
  const jurusanId = fotoPerJurusan(row.resource) && row.parent_child_id;
  const laporan = endpointForKind(row.resource, row.resource_client_id);
  const query = jurusanId ? `?jurusanId=${encodeURIComponent(jurusanId)}` : '';
  return `${laporan}${row.sub_path ?? ''}/foto/${row.foto_group}${query}`;
}

/** Returns the photo's address on the server, empty when the server names none. */
export async function uploadRow(antrean: FotoUploadQueueRow, batasMs: number): Promise<string> {
  const row = await tanpaMenimpa(antrean);
  if (row.server_url) return row.server_url;
  const file = { uri: row.local_path, name: `${row.foto_group}-${row.id}.jpg`, type: 'image/jpeg' };
  const denganHash = row.endpoint === 'v2';
  const form = await buatForm(file, denganHash ? isian(row.foto_hash, tempatBaris(row)) : {});
  const alamat = denganHash ? ALAMAT_UNGGAH : alamatLaporan(row);
  await noteSent(row.id, Date.now());
  return alamatDari(await kirimSebagaiPemilik(row, alamat, form, batasMs));
}

/**
 * Asks the server to put a photo in its place that it may hold already, without sending it again. Returns the photo's
 * address, or null when the server names none.
 */
export async function attachRow(antrean: FotoUploadQueueRow): Promise<string | null> {
  const row = await tanpaMenimpa(antrean);
  if (row.server_url) return row.server_url;
  const isi = isian(row.foto_hash, tempatBaris(row));
  const { url } = await kirimSebagaiPemilik(row, '/api/photos/attach-by-hash', isi, BATAS_TEMPEL_MS);
  return typeof url === 'string' && url ? url : null;
}

const AKHIRAN: Record<string, string> = { 'image/png': 'png', 'image/webp': 'webp' };

interface FotoLangsung extends TempatFoto {
  uri: string;
  hash: string;
  mimeType?: string;
}

/** Sends a photo at once, past the queue. @public The app itself doesn't call it. */
export async function uploadFotoWithDedup(foto: FotoLangsung): Promise<JawabanFoto> {
  const { uri, hash, mimeType = 'image/jpeg', ...tempat } = foto;
  const awalHash = hash.slice(0, 8);
  try {
    const name = `${hash.slice(0, 16)}.${AKHIRAN[mimeType] ?? 'jpg'}`;
    const form = await buatForm({ uri, name, type: mimeType }, isian(hash, tempat));
    const jawaban = await kirim(ALAMAT_UNGGAH, form, BATAS_UNGGAH_MS);
    log.info('foto uploaded via v2', { hash: awalHash, deduped: jawaban.deduped ?? false });
    return jawaban;
  } catch (failure) {
    log.error('foto upload v2 gagal', failure, { hash: awalHash, resourceId: tempat.resourceId });
    throw failure;
  }
}
