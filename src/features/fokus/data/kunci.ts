import { QK_FOKUS } from '@/shared/api/kunci-kueri';

/** What was handed in today, with its first photos. */
export const QK_REKAP_FOKUS = [...QK_FOKUS, 'rekap-hari-ini'];

export const NAMA_TEMUAN_OPEN = 'temuan-open';

export const NAMA_PERLU_UKUR = 'gardu-perlu-ukur';

/**
 * The queries that a record outdates once the server has accepted it. The substations that are due for an inspection are thousands,
 * a patrol has dozens of results accepted in a day, and only a record about a substation changes that list.
 */
export const kunciFokusUsang = (resourceType: string): readonly string[][] =>
  resourceType.includes('gardu')
    ? [QK_FOKUS]
    : [QK_REKAP_FOKUS, [...QK_FOKUS, NAMA_TEMUAN_OPEN], [...QK_FOKUS, NAMA_PERLU_UKUR]];
