/*
 * Holds the Indonesian wording that the two load forms share: the labels and blocking messages in
 * one `TeksForm` object for the form's screen, and the texts around the substation and the busbar.
 * The busbar's hint depends on the substation: a single-phase one is asked for R, N and FN, any
 * other for every phase.
 */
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

export const CATATAN_GARDU = 'UP3, ULP, penyulang, zona, dan koordinat diambil dari data aset gardu.';

/** The line under the title of the busbar's card. */
export const keteranganInduk = (satuFasa: boolean): string =>
  satuFasa ? 'Gardu 1 fasa: R, N, FN & fotonya wajib' : 'Nilai & foto tiap fasa wajib';
