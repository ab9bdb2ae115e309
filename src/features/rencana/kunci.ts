/** Begins every query of the work plans. */
export const QK_RENCANA = ['rencana-kerja'];
