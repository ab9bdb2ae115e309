import type { TeksForm } from '@/components/form/layar/LayarForm';

/** The words that the measuring and the balancing form share. */
export const TEKS_FORM_BEBAN: TeksForm = {
  kirim: 'Simpan & Ajukan',
  awalanAlasan: 'Belum bisa dikirim — ',
  halangan: {
    'tidak-lengkap': {
      pesan:
        'Rincian per jurusan laporan ini belum termuat di HP (salinan lama). Muat ulang saat online untuk mengeditnya — menyimpan dari salinan ini akan menghapus data jurusan.',
    },
    offline: {
      pesan:
        'Laporan ini belum tersedia offline, jadi isiannya tidak bisa dimuat. Sambungkan internet untuk mengeditnya, atau unduh dulu laporannya dari layar detail.',
    },
    gagal: { pesan: 'Data laporan gagal dimuat. Periksa koneksi lalu coba lagi.' },
  },
};
