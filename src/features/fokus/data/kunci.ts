/** The queries of what the focus queues read of the server. Each source has its own name behind it. */
export const QK_FOKUS = ['fokus'];

/** What was handed in today, with its first photos. */
export const QK_REKAP_FOKUS = [...QK_FOKUS, 'rekap-hari-ini'];
