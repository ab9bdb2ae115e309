/** Every query about notices begins with `semua`. */
export const QK_NOTIFIKASI = {
  semua: ['notifikasi'],
  daftar: (userId: string) => ['notifikasi', userId, 'daftar'],
  jumlah: (userId: string) => ['notifikasi', userId, 'jumlah'],
  tindakan: (userId: string) => ['notifikasi', userId, 'tindakan'],
};
