/**
 * What helps who has reported on the wrong one: a report that is there can't get another. Its photos are worth keeping, since what they
 * show may be gone, such as a tree.
 */
export const bantuanSalahPilih = (apa: 'gardu' | 'temuan') =>
  `Salah ${apa}? Unduh fotonya ke galeri, buat laporan baru untuk ${apa} yang benar, lalu hapus laporan ini.`;
