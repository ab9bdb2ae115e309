import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';
import { downloadToCache } from '@/shared/offline/foto-offline';
import { photoHash, photoIdentity, type RecordPhoto } from '@/shared/offline/record-photos';
import { HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';

import { DI_TEMPAT_LAIN, DI_TEMPATNYA, slot, START_AFRESH, type FotoUploadQueueRow } from './queue/baris';
import { GRUP_BERMEDAN_HAPUS } from './queue/kirim';
import { daftarKini, evidenAda, fotoUkurKini } from './rekaman-foto';
import { grupFotoUkur } from './tujuan-hilang';

const memuat = (daftar: readonly RecordPhoto[], hash: string) => daftar.some(({ url }) => url.includes(hash));

type FotoSendiri = Pick<
  FotoUploadQueueRow,
  'id' | 'owner_user_id' | 'foto_hash' | 'photo_index' | 'replaces' | 'status' | 'sent_at' | 'seen_in_place'
>;

/** The photos of a list that this phone has sent or will send, the newest last. Another list of the record may have the same pictures. */
const fotoSendiri = ({ resource_client_id, foto_group, parent_child_id }: FotoUploadQueueRow) =>
  getDb().all<FotoSendiri>(
    `SELECT id, owner_user_id, foto_hash, photo_index, replaces, status, sent_at, seen_in_place FROM foto_upload_queue
     WHERE resource_client_id = ? AND foto_group IS ? AND COALESCE(parent_child_id, parent_child_temp_id) IS ?
     ORDER BY rowid`,
    [resource_client_id, foto_group, parent_child_id],
  );

/** Whether a photo's list has one that its user hadn't seen, and that this phone hasn't sent. */
const adaDariOrangLain = (row: FotoUploadQueueRow, daftar: readonly RecordPhoto[], sendiri: readonly FotoSendiri[]) =>
  daftar.some(({ url }) => {
    const hash = photoHash(url);
    return hash && !row.known_urls?.includes(hash) && !sendiri.some((foto) => foto.foto_hash === hash);
  });

/**
 * Moves a photo behind all that its list has, here and at the server. Gaps count too, since another photo of this phone may fill one
 * before this one arrives. One that is there already stays: once the phone has forgotten a photo behind a gap, nothing tells where a new
 * one has to go to replace it.
 */
async function keBelakang(
  row: FotoUploadQueueRow,
  { daftar, sendiri }: { daftar: readonly RecordPhoto[]; sendiri: readonly FotoSendiri[] },
  lain = '',
): Promise<FotoUploadQueueRow> {
  const { id, resource_client_id: laporanId, photo_index: dari } = row;
  const terakhir = Math.max(-1, ...indeksAsli(daftar, cariIndeksSendiri(daftar, sendiri)));
  const tempat = await getDb().first<Pick<FotoUploadQueueRow, 'photo_index' | 'known_urls'>>(
    `UPDATE foto_upload_queue AS foto SET known_urls = ?, photo_index = MAX(?, (
       SELECT MAX(photo_index + (lain.id <> foto.id)) FROM foto_upload_queue AS lain
       WHERE lain.resource_client_id = foto.resource_client_id AND lain.foto_group IS foto.foto_group
         AND lain.parent_child_id IS foto.parent_child_id)) ${lain}
     WHERE id = ? RETURNING photo_index, known_urls`,
    [JSON.stringify(daftar.map(({ url }) => url)), terakhir + 1, id],
  );
  log.info('foto dipindah ke belakang foto orang lain', { id, laporanId, dari, ke: tempat?.photo_index });
  return { ...row, ...tempat };
}

/** A report has one collage, which shows its photos as they were when somebody made it. */
const isCollage = ({ foto_group }: FotoUploadQueueRow) => foto_group === 'collage';

/** While a photo waited, a newer one has taken its place for good. */
export class FotoUsangError extends Error {
  override readonly name = 'FotoUsangError';
}

/** Somebody has replaced the photo or taken it out, and its author hasn't heard of that. */
export class FotoDigantiError extends Error {
  override readonly name = 'FotoDigantiError';
}

/** A photo of the queue, as far as it tells what becomes of those that it replaces. */
type Pengganti = Pick<FotoUploadQueueRow, 'owner_user_id' | 'foto_hash'>;

/**
 * Throws when the server has one of these newer photos from this phone, which take the place of this one. They may belong to two
 * users: while one is signed in, the photo of the other waits, also when only the answer to it was lost.
 */
function pastikanTerbaru(
  row: FotoUploadQueueRow,
  daftar: readonly RecordPhoto[],
  lebihBaru: readonly Pengganti[],
): void {
  const pengganti = lebihBaru.find(({ foto_hash }) => foto_hash && memuat(daftar, foto_hash));
  if (!pengganti) return;
  const milikSendiri = row.owner_user_id === null || row.owner_user_id === pengganti.owner_user_id;
  throw milikSendiri || isCollage(row) ? new FotoUsangError() : new FotoDigantiError();
}

const yangLebihBaru = ({ id }: FotoUploadQueueRow, sendiri: readonly FotoSendiri[]) =>
  sendiri.slice(sendiri.findIndex((foto) => foto.id === id) + 1);

/** Of a list's photos on this phone, the newer ones that take the place of this one. */
const penggantiDari = (row: FotoUploadQueueRow, sendiri: readonly FotoSendiri[]) =>
  yangLebihBaru(row, sendiri).filter((foto) => foto.replaces?.includes(row.foto_hash!));

/** The photos whose place this one takes. One that its author has picked again since stays. */
function yangDiganti(row: FotoUploadQueueRow, sendiri: readonly FotoSendiri[]): string[] {
  const dipilihLagi = yangLebihBaru(row, sendiri).map(({ foto_hash }) => foto_hash);
  return (JSON.parse(row.replaces!) as string[]).filter((satu) => !dipilihLagi.includes(satu));
}

async function pindahkan(row: FotoUploadQueueRow, photo_index: number | null): Promise<FotoUploadQueueRow> {
  if (photo_index === row.photo_index) return row;
  await getDb().run('UPDATE foto_upload_queue SET photo_index = ? WHERE id = ?', [photo_index, row.id]);
  return { ...row, photo_index };
}

type IndeksSendiri = (foto: RecordPhoto) => number | undefined;

/**
 * Tells under which index this phone has sent a photo of a list. Of several with one index, the last one is there. The list may have the
 * same picture twice, each with an index of its own.
 */
function cariIndeksSendiri(daftar: readonly RecordPhoto[], sendiri: readonly FotoSendiri[]): IndeksSendiri {
  const terkirim = new Map<number, string>();
  for (const { foto_hash, photo_index, status, sent_at } of sendiri) {
    const pernahDikirim = status === 'success' || Boolean(sent_at);
    if (pernahDikirim && photo_index !== null && foto_hash && memuat(daftar, foto_hash)) {
      terkirim.set(photo_index, foto_hash);
    }
  }
  const indeks = new Map<RecordPhoto, number>();
  for (const foto of daftar) {
    const sama = [...terkirim.keys()].filter((index) => foto.url.includes(terkirim.get(index)!));
    const index = sama.includes(foto.index) ? foto.index : sama[0];
    if (index === undefined) continue;
    indeks.set(foto, index);
    terkirim.delete(index);
  }
  return (foto) => indeks.get(foto);
}

/** The index that puts a photo in the place of `lama`. Undefined where that would replace another one. */
function indeksPengganti(
  row: FotoUploadQueueRow,
  { lama, lain, indeksSendiri }: { lama: RecordPhoto; lain: readonly RecordPhoto[]; indeksSendiri: IndeksSendiri },
): number | null | undefined {
  const dariHp = indeksSendiri(lama);
  if (dariHp !== undefined) return dariHp;
  // One that still waited when it was replaced has gone from this phone too, and `row` has taken over its index.
  if (!row.known_urls?.includes(photoIdentity(lama.url))) return row.photo_index;
  // The server would take the same index for that of a photo from this phone.
  return lain.some((foto) => indeksSendiri(foto) === lama.index) ? undefined : lama.index;
}

/** The indexes of a list's photos. Photos that are still on their way leave gaps in it, of which only those from this phone tell. */
function indeksAsli(daftar: readonly RecordPhoto[], indeksSendiri: IndeksSendiri) {
  let celah = 0;
  return daftar.map((foto) => {
    // One that has moved behind others' photos keeps its lower index, and no gap is before it.
    celah = Math.max(0, (indeksSendiri(foto) ?? foto.index + celah) - foto.index);
    return foto.index + celah;
  });
}

/**
 * Whether a new photo would fill a gap that may be taken: of somebody else's photo before one of this phone, nobody can tell which gap it
 * has filled. One that its user has put behind all others fills none.
 */
function celahMungkinTerisi(row: FotoUploadQueueRow, daftar: readonly RecordPhoto[], indeksSendiri: IndeksSendiri) {
  const index = row.photo_index ?? 0;
  if (index >= (JSON.parse(row.known_urls!) as string[]).length) return false;
  const sesudah = daftar.findIndex((foto) => (indeksSendiri(foto) ?? -1) > index);
  return sesudah > 0 && indeksSendiri(daftar[sesudah - 1]!) === undefined;
}

/** Whether a photo can leave its list only when another one takes its place. An edit may take it out of any other list. */
const hanyaDiganti = ({ resource, parent_child_id, foto_group }: FotoUploadQueueRow) =>
  resource.startsWith('laporan_') && parent_child_id === null && !GRUP_BERMEDAN_HAPUS.includes(foto_group!);

/**
 * So soon hardly anybody can have seen a photo and taken it out on purpose. It is rather missing because somebody's edit was on
 * its way when it arrived: that edit names the photos that stay, and couldn't know this one.
 */
const BARU_SAMPAI_MS = 5 * MINUTE_MS;

/**
 * Whether a photo that isn't in its list was there when its answer was lost. The server has no question for that, but serves
 * each photo under its hash, also one that is in no list any more.
 */
async function pernahSampai(row: FotoUploadQueueRow, daftar: readonly RecordPhoto[]): Promise<boolean> {
  // The server also keeps the file of a refused try, which was never in the list.
  if (!row.sent_at) return false;
  // The same picture may have come with another photo.
  const kembar = 'SELECT 1 FROM foto_upload_queue WHERE foto_hash = ? AND id <> ? LIMIT 1';
  if (await getDb().first(kembar, [row.foto_hash, row.id])) return false;
  const lain = daftar.find(({ url }) => photoHash(url))?.url;
  if (!lain) return false;
  return downloadToCache(lain.replace(photoHash(lain)!, row.foto_hash!)).then(
    () => true,
    () => false,
  );
}

/**
 * The same for a list of photos. Of evidence rows it tells nothing: an edit from this phone may have wiped the photo, which then
 * has to go again.
 */
async function diambilOrang(row: FotoUploadQueueRow, daftar: readonly RecordPhoto[]): Promise<boolean> {
  const baruDikirim = Date.now() - (row.sent_at ?? 0) < BARU_SAMPAI_MS;
  return !baruDikirim && row.parent_child_id === null && pernahSampai(row, daftar);
}

/** The newer photos of a reading from this phone that got no answer. While its user is signed in, only another user's still wait. */
const penggantiTakTerjawab = ({ id }: FotoUploadQueueRow) =>
  getDb().all<Pengganti>(
    `SELECT baru.owner_user_id, baru.foto_hash FROM foto_upload_queue AS foto
     JOIN foto_upload_queue AS baru USING (resource_client_id)
     WHERE foto.id = ? AND baru.rowid > foto.rowid AND baru.sent_at IS NOT NULL AND baru.foto_hash IS NOT NULL
       AND ${slot('baru')} IS ${slot('foto')}`,
    [id],
  );

/** A reading has one photo. It must not replace a newer one of this phone, nor what somebody has put in its place since it arrived. */
async function ukurTanpaMenimpa(row: FotoUploadQueueRow): Promise<FotoUploadQueueRow> {
  const pengganti = await penggantiTakTerjawab(row);
  if (row.sent_at === null && pengganti.length === 0) return row;
  const daftar = await fotoUkurKini(row);
  const sampai = daftar.find(({ url }) => url.includes(row.foto_hash!));
  if (sampai) return { ...row, server_url: sampai.url };
  pastikanTerbaru(row, daftar, pengganti);
  const adaBaru = adaDariOrangLain(row, daftar, await fotoSendiri(row));
  if (adaBaru && (await pernahSampai(row, daftar))) throw new FotoDigantiError();
  return row;
}

/**
 * Several people may add photos to one list, and each phone numbers its own behind those that it knows. So a photo looks for its
 * place when it goes: that of the photo which its user has replaced, or else one in which it replaces none. One that the server
 * turns out to have there already comes back with its address.
 */
export async function tanpaMenimpa(row: FotoUploadQueueRow): Promise<FotoUploadQueueRow> {
  if (row.foto_hash === null) return row;
  if (row.replaces === null) return grupFotoUkur(row.foto_group) ? ukurTanpaMenimpa(row) : row;
  const daftar = await daftarKini(row);
  const sendiri = await fotoSendiri(row);
  const indeksSendiri = cariIndeksSendiri(daftar, sendiri);
  const gambarSama = daftar.filter(({ url }) => url.includes(row.foto_hash!));
  const diTempatnya = gambarSama.find(({ index }) => index === row.photo_index);
  const sampai = diTempatnya ?? gambarSama[0];
  const lain = daftar.filter((foto) => foto !== sampai);
  // One that was sent and stands in its place has replaced its photo. An equal picture elsewhere in the list is another photo.
  const diganti = row.sent_at !== null && diTempatnya ? [] : yangDiganti(row, sendiri);
  const semuaLama = lain.filter((foto) => diganti.includes(photoIdentity(foto.url)));
  // Of equal pictures, each gives way to another photo.
  const lama = semuaLama.find((foto) => (indeksSendiri(foto) ?? foto.index) === row.photo_index) ?? semuaLama[0];
  // Only the answer was lost, or its user had seen it there and picked it again. Any other photo that was never sent is somebody else's, who
  // has added the same picture. In its very place it may be this one all the same: earlier versions forgot that it was sent when a later
  // try was refused.
  const pernahDilihat =
    row.known_urls?.includes(row.foto_hash) || sendiri.some(({ replaces }) => replaces?.includes(row.foto_hash!));
  const sudahDiSana = row.sent_at !== null || pernahDilihat || diTempatnya;
  if (sampai && !lama && sudahDiSana) {
    return { ...(await pindahkan(row, indeksSendiri(sampai) ?? sampai.index)), server_url: sampai.url };
  }

  pastikanTerbaru(row, daftar, penggantiDari(row, sendiri));
  const adaBaru = adaDariOrangLain(row, lain, sendiri);
  if (isCollage(row)) {
    if (adaBaru) throw new FotoUsangError();
    return row;
  }
  if ((adaBaru || !hanyaDiganti(row)) && !lama && (await diambilOrang(row, daftar))) throw new FotoDigantiError();

  const pengganti = lama && indeksPengganti(row, { lama, lain, indeksSendiri });
  if (pengganti !== undefined) return pindahkan(row, pengganti);
  // An edit may have written the list anew, without the gap that this photo had left.
  const tanpaCelah = !hanyaDiganti(row) && (row.photo_index ?? 0) < lain.length;
  const tertempati = tanpaCelah || indeksAsli(lain, indeksSendiri).some((index) => index === row.photo_index);
  return tertempati || adaBaru || celahMungkinTerisi(row, lain, indeksSendiri)
    ? keBelakang(row, { daftar, sendiri })
    : row;
}

/** Whether a delivered photo isn't in its list, and this phone has sent none in its place. */
async function hilang(
  row: FotoUploadQueueRow,
  daftar: readonly RecordPhoto[],
  sendiri: readonly FotoSendiri[],
): Promise<boolean> {
  const hash = row.foto_hash!;
  if (isCollage(row) || memuat(daftar, hash)) return false;
  // Where addresses have no hash, the photo may well be there.
  if (!row.server_url?.includes(hash)) return false;
  // Without any photo, the server may not have shown the list at all.
  if (daftar.length === 0 && !(await evidenAda(row))) return false;
  return penggantiDari(row, sendiri).length === 0;
}

/**
 * Notes that a photo was looked at, and whether its list shows it under another index. The others of which that was noted are looked at
 * again: the photo that was missing before them may have come since. In a row of evidence no index is kept, since each edit gives new ones.
 */
async function catatDilihat(
  row: FotoUploadQueueRow,
  daftar: readonly RecordPhoto[],
  sendiri: readonly FotoSendiri[],
): Promise<void> {
  for (const { id, foto_hash, photo_index, status, seen_in_place } of sendiri) {
    if (id !== row.id && (status !== 'success' || seen_in_place !== DI_TEMPAT_LAIN)) continue;
    const sama = row.parent_child_id === null ? daftar.filter(({ url }) => url.includes(foto_hash!)) : [];
    const diTempatnya = sama.length === 0 || sama.some(({ index }) => index === photo_index);
    await getDb().run('UPDATE foto_upload_queue SET seen_in_place = ? WHERE id = ?', [
      diTempatnya ? DI_TEMPATNYA : DI_TEMPAT_LAIN,
      id,
    ]);
  }
}

/** After so long, somebody may also have replaced a photo on purpose. */
const LAMA_SAMPAI_MS = HOUR_MS;

/**
 * Reads the list of a delivered photo once more. Another phone may have asked at the same moment and sent its photo to the
 * same place, or the next photo of this phone may have arrived first, and shifted the list. This one then goes again, behind all
 * others, and only once. Where somebody may have wanted that it is gone, its author decides. `umurMs` is how long ago it was
 * delivered.
 */
export async function pastikanDiTempat(row: FotoUploadQueueRow, umurMs: number): Promise<void> {
  const daftar = await daftarKini(row);
  const sendiri = await fotoSendiri(row);
  if (!(await hilang(row, daftar, sendiri))) return catatDilihat(row, daftar, sendiri);
  const tertimpa = hanyaDiganti(row) || adaDariOrangLain(row, daftar, sendiri);
  if (umurMs >= (tertimpa ? LAMA_SAMPAI_MS : BARU_SAMPAI_MS)) throw new FotoDigantiError();
  // Nobody looks at its place a second time, and there may be a gap before it.
  const dilihat = row.parent_child_id === null ? DI_TEMPAT_LAIN : DI_TEMPATNYA;
  const kolom = `seen_in_place = ${dilihat}, server_url = NULL, retain_until = NULL`;
  await keBelakang(row, { daftar, sendiri }, `, ${kolom}, ${START_AFRESH}`);
}
