import type { Href } from 'expo-router';

/** The kinds of records on the home's maps, with the route of each module's list. */
const KIND_TO_ROUTE = {
  row: '/eksekusi-row',
  p0: '/eksekusi-p0',
  ekstra: '/penebangan-ekstra',
  gardu: '/gardu',
  temuan: '/temuan',
  'kms-row': '/kms-row',
  'pem-gardu': '/pemeliharaan-gardu',
  'pem-jtmr': '/pemeliharaan-jtmr',
  pengukuran: '/pengukuran-gardu',
  penyeimbangan: '/penyeimbangan-gardu',
  wo: '/work-order',
  peralatan: '/aset-peralatan',
} as const;
export type JenisMarker = keyof typeof KIND_TO_ROUTE;

/** What the badge of a record says. */
export const KIND_LABEL: Readonly<Record<JenisMarker, string>> = {
  row: 'ROW',
  p0: 'P0',
  ekstra: 'EKSTRA',
  gardu: 'GARDU',
  temuan: 'TEMUAN',
  'kms-row': 'KMS ROW',
  'pem-gardu': 'PEM. GARDU',
  'pem-jtmr': 'JTMR',
  pengukuran: 'PENGUKURAN',
  penyeimbangan: 'PENYEIMBANGAN',
  wo: 'WORK ORDER',
  peralatan: 'PERALATAN',
};

/** The id of a record's marker. */
export const idMarker = (jenis: JenisMarker, idRekaman: string): string => `${jenis}:${idRekaman}`;

/** A record's id may itself hold a colon. */
export function pecahIdMarker(id: string): { jenis: JenisMarker; idRekaman: string } | null {
  const titikDua = id.indexOf(':');
  const jenis = id.slice(0, Math.max(0, titikDua));
  return Object.hasOwn(KIND_TO_ROUTE, jenis)
    ? { jenis: jenis as JenisMarker, idRekaman: id.slice(titikDua + 1) }
    : null;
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
  return { path: `${KIND_TO_ROUTE[marker.jenis]}/${langkah.replaceAll('%3A', ':')}` as Href };
}
