import { DAY_MS } from '@/shared/util/durasi';
import { fmtYmd, jamLokal } from '@/shared/util/hari';
import { isPlainObject } from '@/shared/util/json';
import { formatWita, relativeTime } from '@/shared/util/wita';

import { formDraft } from './draft';
import { DRAFT_MODULES } from './draft-id';

/** How many drafts a user has in all modules. Never fails. */
export async function countGlobalDrafts(userId: string | null): Promise<number> {
  if (!userId) return 0;
  const counts = await Promise.all(DRAFT_MODULES.map((module) => formDraft.count(module, userId)));
  return counts.reduce((sum, count) => sum + count, 0);
}

const fieldsOf = (value: unknown) => (isPlainObject(value) ? value : {});

/** Returns the address of a photo, which may be stored as an object, as a text, or as the first of a list. */
function addressOf(value: unknown): string | null {
  const photo: unknown = Array.isArray(value) ? value[0] : value;
  const uri = isPlainObject(photo) ? photo.uri : photo;
  return typeof uri === 'string' && uri !== '' ? uri : null;
}

/** The thumbnail of a draft: a photo from before the work if there is one, else one from after it. */
export function extractFirstPhoto(draftData: unknown): string | null {
  const data = fieldsOf(draftData);
  const photos = fieldsOf(data.photos);
  const slots = Object.entries(fieldsOf(data.fotoSlots));
  const slotsBefore = slots.filter(([name]) => /sebelum|kondisi|_awal/.test(name));
  const evidence = Array.isArray(data.eviden) ? data.eviden.map(fieldsOf) : [];
  const candidates = [
    data.fotoSebelum,
    data.foto_sebelum,
    data.dokumentasiSebelum,
    data.fotoKondisi,
    data.fotoSebelumList,
    photos.sebelum,
    ...[...slotsBefore, ...slots].map(([, photo]) => photo),
    ...evidence.map((row) => row.fotoSebelumUris),
    data.fotoSesudah,
    data.foto_sesudah,
    data.dokumentasiSesudah,
    data.fotoEviden,
    data.fotoBatang,
    data.fotoSesudahList,
    data.fotoSementara,
    data.fotoTambahan,
    photos.sesudah,
    photos.sementara,
    photos.tambahan,
    ...evidence.map((row) => row.fotoSesudahUris),
  ];
  return candidates.map(addressOf).find((uri) => uri !== null) ?? null;
}

/** A draft's age in the list of all drafts. After a week it is the date. */
export function draftAge(savedAt: number, now: number): string {
  const days = Math.floor((now - savedAt) / DAY_MS);
  if (days < 1) return relativeTime(savedAt, now);
  return days < 7 ? `${days} hari lalu` : formatWita(savedAt);
}

/** A draft's age in the list of one module. After a day it is the date and the time by the phone's clock. */
export function draftTime(savedAt: number, now: number): string {
  if (now - savedAt < DAY_MS) return relativeTime(savedAt, now);
  const [, month, day] = fmtYmd(new Date(savedAt)).split('-');
  return `${day}/${month} ${jamLokal(savedAt)}`;
}
