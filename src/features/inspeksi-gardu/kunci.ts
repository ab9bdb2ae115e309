/** Begins every query about the inspections of substations. */
export const QK_INSPEKSI_GARDU = ['inspeksi-gardu-laporan'];
