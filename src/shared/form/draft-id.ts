/** The modules that keep drafts. Each restores one at "/<module>/create?draftId=<id>". */
export const DRAFT_MODULES = [
  'eksekusi-row',
  'eksekusi-p0',
  'kms-row',
  'penebangan-ekstra',
  'pemeliharaan-gardu',
  'pemeliharaan-jtmr',
  'pengukuran-gardu',
  'penyeimbangan-gardu',
  'temuan',
] as const;
export type DraftModuleKey = (typeof DRAFT_MODULES)[number];

/**
 * Forms whose drafts stand in no list. See `useLeftover`, and for all edits `useLeftoverEdit`. "foto-pengajuan" holds the photos
 * that a saved request still lacks.
 */
const UNLISTED_FORMS = [
  'gangguan',
  'inspeksi-gardu',
  'hasil-patroli',
  'pengajuan-gardu',
  'foto-pengajuan',
  'aset-tiang',
  'rencana',
  'work-order',
  'edit',
] as const;
export type UnlistedForm = (typeof UNLISTED_FORMS)[number];
export type DraftKey = DraftModuleKey | UnlistedForm;

export const isUnlisted = (key: DraftKey): key is UnlistedForm => UNLISTED_FORMS.some((form) => form === key);

/** The time and six random characters, such as "m4x2k9qz_a1b2c3". */
export function uniqueName(): string {
  const random = Math.floor(Math.random() * 36 ** 6).toString(36);
  return `${Date.now().toString(36)}_${random.padStart(6, '0')}`;
}

export const newDraftId = (): string => `d_${uniqueName()}`;

/** The id of the draft that a refused report becomes: of one create, always the same. */
export const draftIdOfRecord = (recordId: string, createdAt: number): string =>
  `d_${createdAt.toString(36)}_${recordId.slice(-6).toLowerCase()}`;

/** Earlier versions kept one draft without an id. It gets the same id at each read, so that it can be opened and deleted. */
export const legacyDraftId = (savedAt: number): string => `d_${Math.max(0, Math.floor(savedAt)).toString(36)}_000000`;

export const isDraftId = (text: string): boolean => /^d_[0-9a-z]+_[0-9a-z]{1,6}$/.test(text);
