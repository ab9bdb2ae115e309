import { useAuth } from '@/shared/auth/store';
import type { Asal } from '@/shared/form/asal';
import type { PlainObject } from '@/shared/util/json';
import { nowIsoUtc } from '@/shared/util/wita';

import type { FotoRef } from './foto-kirim';
import type { WorkflowHistoryEntry } from './rekaman';

const bagianNama = (teks: string) => teks.charAt(0).toUpperCase() + teks.slice(1).toLowerCase();

/** The field in which a record has the photos of a group: "fotoSebelumUrls" for "sebelum". */
export function fotoSnapshotField(group: string): { key: string; isArray: boolean } {
  if (group === 'collage') return { key: 'collageUrl', isArray: false };
  return { key: `foto${bagianNama(group)}Urls`, isArray: true };
}

/** "fotoFfUrl" for "ff". */
export const fotoPhasaField = (phasa: string) => `foto${bagianNama(phasa)}Url`;

/** "fotoRSebelumUrl" for "r" and "sebelum". */
export const fotoPhasaWhenField = (phasa: string, when: string) => `foto${bagianNama(phasa)}${bagianNama(when)}Url`;

/** The photo fields of a report that has these photos. */
export function kolomFoto(refs: readonly FotoRef[]): PlainObject {
  const kolom: PlainObject = {};
  for (const group of new Set(refs.map((ref) => ref.group))) {
    const urut = refs.filter((ref) => ref.group === group).sort((a, b) => a.index - b.index);
    const { key, isArray } = fotoSnapshotField(group);
    kolom[key] = isArray ? urut.map(({ uri }) => uri) : urut[0]?.uri;
  }
  return kolom;
}

/** A new record as screens show it until the server has it: these fields, made by its author just now. */
export function snapshotBaru<Kolom extends object>(
  { id, userId }: Pick<Asal, 'id' | 'userId'>,
  kolom: Kolom,
  status = 'DRAFT',
): Kolom & PlainObject {
  const { user: masuk } = useAuth.getState();
  // Somebody else may have signed in while the photos were prepared.
  const user = !userId || masuk?.id === userId ? masuk : null;
  const sekarang = nowIsoUtc();
  const dibuat = {
    seq: 1,
    action: 'create',
    via: 'mobile-offline',
    at: sekarang,
    by: userId ?? user?.id ?? null,
    byName: user?.name ?? null,
    byEmail: user?.email ?? null,
    byRole: user?.role ?? null,
    from: null,
    to: status,
    note: null,
  } satisfies WorkflowHistoryEntry;
  return {
    id,
    status,
    ...kolom,
    createdBy: dibuat.by,
    createdByName: dibuat.byName,
    createdByEmail: dibuat.byEmail,
    createdAt: sekarang,
    updatedAt: sekarang,
    workflowHistory: [dibuat],
  };
}

/** A work item, a material or a row of evidence, with its id from this phone. */
export interface AnakLaporan {
  tempClientId: string;
}

export function snapshotAnak(laporanId: string, anak: readonly AnakLaporan[]): PlainObject[] {
  return anak.map((satu, urutan) => ({ id: satu.tempClientId, laporan_id: laporanId, urutan, ...satu }));
}

/** Rows of evidence, each with its new photos behind those that it has. A child's photo fields are always lists. */
export function snapshotEviden(
  laporanId: string,
  eviden: readonly AnakLaporan[],
  refs: readonly FotoRef[],
): PlainObject[] {
  const rows = snapshotAnak(laporanId, eviden);
  for (const { parentChildTempId, group, uri } of refs) {
    const row = rows.find(({ tempClientId }) => tempClientId === parentChildTempId);
    if (!row) continue;
    const { key } = fotoSnapshotField(group);
    row[key] = [...(Array.isArray(row[key]) ? (row[key] as unknown[]) : []), uri];
  }
  return rows;
}
