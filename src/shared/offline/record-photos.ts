import { env } from '@/config/env';
import { isPlainObject, type PlainObject } from '@/shared/util/json';

import { endpointForKind } from './server-record';

/** A photo that a record names, with its place on the server. */
export interface RecordPhoto {
  /** As the record has it. */
  url: string;
  group: string;
  index: number;
  /** The id of the evidence row that the photo belongs to. */
  evidenId?: string;
  /** The id of the measured direction that it belongs to. */
  jurusanId?: string;
}

/** "fotoSebelumUrls", "foto_sebelum_urls", "fotoUrl" and "collageUrl". Only a plural has a list. */
const PHOTO_FIELD = /^(?:foto_?(.*?)_?|(collage)_?)url(s?)$/i;
const CHILD_FIELDS = ['eviden', 'items', 'children', 'pengukuran'];
/** The groups of the photos that the instruments of a finding have taken. */
const INSTRUMENT_GROUPS: Readonly<Record<string, string>> = { THERMOVISION: 'termal', PD: 'pd' };

/** The hash of a photo in its address. Where addresses have none, nobody can tell whose photo it is. */
export const photoHash = (url: string) => /[\da-f]{64}/.exec(url)?.[0];

/** By what a photo is known wherever it stands in its list. */
export const photoIdentity = (url: string) => photoHash(url) ?? url;

/** Whether an address is that of a file on this phone. */
export const isPhoneFile = (url: string) => /^(file|content|data|blob):/i.test(url);

const asList = (value: unknown): unknown[] => (Array.isArray(value) ? value : [value]);

/** "r_sebelum" for "RSebelum". The plain "fotoUrls" of a finding are those of its condition. */
function groupOf(holder: PlainObject, name: string): string {
  const instrument = INSTRUMENT_GROUPS[String(holder.alat)];
  return instrument ?? (name.replace(/(?!^)(?=[A-Z])/g, '_').toLowerCase() || 'kondisi');
}

function photosIn(holder: PlainObject): RecordPhoto[] {
  return Object.entries(holder).flatMap(([field, value]) => {
    const [match, name, collage, plural] = PHOTO_FIELD.exec(field) ?? [];
    if (!match || Array.isArray(value) !== (plural !== '')) return [];
    const group = collage?.toLowerCase() ?? groupOf(holder, name ?? '');
    return asList(value).flatMap((url, index) =>
      typeof url === 'string' && url !== '' ? [{ url, group, index }] : [],
    );
  });
}

/** The photos of a list of rows. `idName` is given where a row's id is part of their place. */
function photosOfRows(rows: unknown, idName?: 'evidenId' | 'jurusanId'): RecordPhoto[] {
  return asList(rows)
    .filter(isPlainObject)
    .flatMap((row) => {
      const place = idName && typeof row.id === 'string' && { [idName]: row.id };
      return photosIn(row).map((photo) => ({ ...photo, ...place }));
    });
}

/** All photos of a record: its own, those of the report in it, and those of its rows, directions and measurements. */
export function photosOfRecord(record: unknown): RecordPhoto[] {
  if (!isPlainObject(record)) return [];
  const report = isPlainObject(record.laporan) ? record.laporan : {};
  const children = CHILD_FIELDS.flatMap((field) =>
    photosOfRows(record[field], field === 'eviden' ? 'evidenId' : undefined),
  );
  const directions = photosOfRows(report.jurusan ?? record.jurusan, 'jurusanId');
  return [...photosIn(record), ...photosIn(report), ...children, ...directions];
}

/**
 * Where a photo can be fetched: at the address that the record has, or, if that is no web address, at its place in the
 * record. Null for a file on this phone.
 */
export function photoAddress(kind: string, resourceId: string, photo: RecordPhoto): string | null {
  const { url, group, index, evidenId, jurusanId } = photo;
  if (/^https?:/i.test(url)) return url;
  if (isPhoneFile(url)) return null;
  const owner = endpointForKind(kind, resourceId) + (evidenId ? `/eviden/${encodeURIComponent(evidenId)}` : '');
  const place = kind === 'temuan' ? `${index}?grup=${group}` : kind === 'work_order' ? index : `${group}/${index}`;
  return `${env.cdnUrl}${owner}/foto/${place}${jurusanId ? `?jurusanId=${encodeURIComponent(jurusanId)}` : ''}`;
}

/** The addresses of all photos that a record names, each once. */
export function defaultExtractFotoUrls(record: unknown, kind: string, resourceId: string): string[] {
  const addresses = photosOfRecord(record).map((photo) => photoAddress(kind, resourceId, photo));
  return [...new Set(addresses.filter((address) => address !== null))];
}

/** Whether a record names a photo that an earlier version of it didn't. Its file may be missing for ever, so the names count. */
export function namesNewPhoto(kind: string, resourceId: string, record: unknown, before: unknown): boolean {
  const known = new Set(defaultExtractFotoUrls(before, kind, resourceId));
  return defaultExtractFotoUrls(record, kind, resourceId).some((address) => !known.has(address));
}
