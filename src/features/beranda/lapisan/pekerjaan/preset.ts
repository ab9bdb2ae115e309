/*
 * Decides which records the home shows under the chosen preset. A stored key is first read into a
 * known preset, and each record is then tested by status and, for the two personal presets, by
 * owner. Deleted and cancelled records are refused before the preset is looked at.
 */
import type { SessionUser } from '@/shared/auth/schemas';
import { kataBesar } from '@/shared/util/teks';

/** Where the chosen preset is kept. Unlike the home's other settings, its key has no prefix. */
export const PRESET_KEY_STORE = 'beranda.filter.preset';

export const PRESET_OPTIONS = [
  { key: 'semua', label: 'Semua' },
  { key: 'review', label: 'Butuh Review' },
  { key: 'draft-saya', label: 'Draft Saya' },
  { key: 'ditolak-saya', label: 'Ditolak' },
] as const;
export type PresetBeranda = (typeof PRESET_OPTIONS)[number]['key'];

export const bacaPreset = (tersimpan: string | null | undefined): PresetBeranda =>
  PRESET_OPTIONS.find(({ key }) => key === tersimpan)?.key ?? 'semua';

interface Rekaman {
  status?: string | null;
  createdBy?: string | null;
  createdByEmail?: string | null;
}

const DIHAPUS = ['CANCELLED', 'DELETED'];
const MENUNGGU = ['PENDING', 'REVISION', 'ON_PROGRESS'];
const DITOLAK = ['REJECT', 'REJECTED'];

/**
 * The lists must be in capitals, as the status is raised before the comparison. A missing status
 * is in none of them, so such a record passes only 'semua'.
 */
const berstatus = ({ status }: Rekaman, daftar: readonly string[]) => daftar.includes(kataBesar(status ?? ''));

export const isDeletedRecord = (rekaman: Rekaman): boolean => berstatus(rekaman, DIHAPUS);

type Pemilik = Partial<Pick<SessionUser, 'id' | 'email'>> | null;

function milik({ createdBy, createdByEmail }: Rekaman, user: Pemilik): boolean {
  // Either match is enough. The checks for a filled id and address keep a user and a record that
  // both lack one from counting as a match.
  return (!!user?.id && user.id === createdBy) || (!!user?.email && user.email === createdByEmail);
}

/** Whether the home shows a record while this preset is chosen. */
export function passesPreset(rekaman: Rekaman, preset: PresetBeranda, user: Pemilik): boolean {
  if (isDeletedRecord(rekaman)) return false;
  switch (preset) {
    case 'semua':
      return true;
    case 'review':
      return berstatus(rekaman, MENUNGGU);
    case 'draft-saya':
      return berstatus(rekaman, ['DRAFT']) && milik(rekaman, user);
    case 'ditolak-saya':
      return berstatus(rekaman, DITOLAK) && milik(rekaman, user);
    default:
      // A preset added to PRESET_OPTIONS without a case here fails to compile at this line.
      return preset satisfies never;
  }
}
