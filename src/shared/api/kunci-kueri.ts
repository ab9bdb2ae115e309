// The keys of queries that a lower feature outdates too. All others stand in the `kunci.ts` of their own feature.

/** Begins every query of the feeder book, and names its copies on the phone. */
export const QK_BUKU_PENYULANG = 'buku-penyulang-hp';

/** The queries of what the focus queues read of the server. Each source has its own name behind it. */
export const QK_FOKUS = ['fokus'];

/** Every query about notices begins with `semua`. */
export const QK_NOTIFIKASI = {
  semua: ['notifikasi'],
  daftar: (userId: string) => ['notifikasi', userId, 'daftar'],
  jumlah: (userId: string) => ['notifikasi', userId, 'jumlah'],
  tindakan: (userId: string) => ['notifikasi', userId, 'tindakan'],
};

/** Begins every query of the summaries, and names their copies on the phone. */
export const QK_RINGKASAN = 'ringkasan-hp';
