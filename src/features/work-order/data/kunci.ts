/** The kinds of the offline copies. */
export const KIND_CACHE_WO = 'work_order';
export const KIND_CACHE_KOTAK_TUGAS = 'kotak_tugas';

/** Every query about work orders begins with `semua`, so that one call outdates them all. */
export const QK_WORK_ORDER = {
  semua: ['work-order'] as const,
  /** What the last measurements of a substation say. */
  ukurAcuan: ['aset-gardu'] as const,
  saya: (role: string | null | undefined) => ['work-order', 'kotak-tugas', role ?? ''] as const,
};
