/** The queries of what the focus queues read of the server. Each source has its own name behind it. */
export const QK_FOKUS = ['fokus'];
