/** The queries of what the focus queues read of the server. Each source has its own name behind it. */
export const QK_FOKUS = ['fokus'];

/** What was handed in today, with its first photos. */
export const QK_REKAP_FOKUS = [...QK_FOKUS, 'rekap-hari-ini'];

export const NAMA_TEMUAN_OPEN = 'temuan-open';

/**
 * Whether a record is about a substation. No other one changes the queues' lists of substations: they have thousands of rows, and
 * a patrol has dozens of results accepted in a day.
 */
export const tentangGardu = (resourceType: string): boolean => resourceType.includes('gardu');

/** The queries that a record outdates once the server has accepted it. */
export const kunciFokusUsang = (resourceType: string): readonly string[][] =>
  tentangGardu(resourceType) ? [QK_FOKUS] : [QK_REKAP_FOKUS, [...QK_FOKUS, NAMA_TEMUAN_OPEN]];
