/** The queries of the boards, and of one officer's reports behind his points. */
export const QK_POIN = { papan: ['poin-peringkat'], laporan: ['poin-laporan'] };
