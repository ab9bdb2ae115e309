/** Begins every query of the summaries, and names their copies on the phone. */
export const QK_RINGKASAN = 'ringkasan-hp';
