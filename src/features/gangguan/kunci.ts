/** Begins every query about outages. */
export const QK_GANGGUAN = ['gangguan'];
