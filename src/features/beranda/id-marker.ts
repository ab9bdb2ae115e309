import type { Href } from 'expo-router';

/** The kinds of records on the home's maps: the route of each module's list, and what its badge says. */
const JENIS_MARKER = {
  row: ['/eksekusi-row', 'ROW'],
  p0: ['/eksekusi-p0', 'P0'],
  ekstra: ['/penebangan-ekstra', 'EKSTRA'],
  gardu: ['/gardu', 'GARDU'],
  temuan: ['/temuan', 'TEMUAN'],
  'kms-row': ['/kms-row', 'KMS ROW'],
  'pem-gardu': ['/pemeliharaan-gardu', 'PEM. GARDU'],
  'pem-jtmr': ['/pemeliharaan-jtmr', 'JTMR'],
  pengukuran: ['/pengukuran-gardu', 'PENGUKURAN'],
  penyeimbangan: ['/penyeimbangan-gardu', 'PENYEIMBANGAN'],
  wo: ['/work-order', 'WORK ORDER'],
  peralatan: ['/aset-peralatan', 'PERALATAN'],
} as const;
export type JenisMarker = keyof typeof JENIS_MARKER;

export const labelJenis = (jenis: JenisMarker): string => JENIS_MARKER[jenis][1];

/** The id of a record's marker. */
export const idMarker = (jenis: JenisMarker, idRekaman: string): string => `${jenis}:${idRekaman}`;

/** A record's id may itself hold a colon. */
export function pecahIdMarker(id: string): { jenis: JenisMarker; idRekaman: string } | null {
  const titikDua = id.indexOf(':');
  const jenis = id.slice(0, Math.max(0, titikDua));
  return Object.hasOwn(JENIS_MARKER, jenis) ? { jenis: jenis as JenisMarker, idRekaman: id.slice(titikDua + 1) } : null;
}

export const markerIdToKind = (id: string): JenisMarker | null => pecahIdMarker(id)?.jenis ?? null;

/** An id as one step of an address. Null for those that would lead out of it, however they are written. */
export function langkahAlamat(id: string): string | null {
  return id === '' || id === '.' || id === '..' ? null : encodeURIComponent(id);
}

/** Where the record of a marker is shown in full. */
export function markerIdToRoute(id: string): { path: Href } | null {
  const marker = pecahIdMarker(id);
  const langkah = marker && langkahAlamat(marker.idRekaman);
  if (!langkah) return null;
  return { path: `${JENIS_MARKER[marker.jenis][0]}/${langkah.replaceAll('%3A', ':')}` as Href };
}
