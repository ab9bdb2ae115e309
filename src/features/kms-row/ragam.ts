import X from 'lucide-react-native/icons/x';

import { GalatAksiPolos } from '@/components/detail/GalatAksi';
import { MoreMenuPolos } from '@/components/detail/MoreMenu';
import {
  RAGAM_EKSEKUSI,
  RAGAM_PEMELIHARAAN,
  sebutLaporan,
  TIDAK_DITEMUKAN,
  type Ragam,
} from '@/components/laporan/detail/ragam';

const { bilah, menu, konfirmasi } = RAGAM_PEMELIHARAAN;
const { hapus } = RAGAM_EKSEKUSI;

export const RAGAM_KMS: Ragam = {
  ...RAGAM_PEMELIHARAAN,
  bilah: { ...bilah, reopen: { ...bilah.reopen, Icon: X } },
  menu: {
    ...menu,
    edit: { ...menu.edit, keterangan: 'Ubah tanggal / tahap / KMS / catatan' },
    'edit-submit': { ...menu['edit-submit'], keterangan: 'Simpan perubahan lalu kirim revisi' },
    withdraw: { ...menu.withdraw, keterangan: 'Batalkan pengajuan untuk diperbaiki' },
    hapus: { ...menu.hapus, keterangan: 'Hapus permanen' },
  },
  konfirmasi: {
    ...konfirmasi,
    approve: {
      ...konfirmasi.approve,
      judul: 'Setujui laporan KMS?',
      pesan: () => 'Status akan berubah menjadi CLOSED.',
    },
    submit_new: { ...konfirmasi.submit_new, sukses: 'Laporan terkirim.' },
  },
  hapus: {
    ...hapus,
    server: {
      ...hapus.server,
      pesan: (nomor) => `${sebutLaporan(nomor)} akan dihapus permanen. Aksi tidak bisa di-undo.`,
    },
  },
  pesanGagalBaca: () => TIDAK_DITEMUKAN,
  tungguBila404: false,
  Menu: MoreMenuPolos,
  Galat: GalatAksiPolos,
  tombolAlasan: 'Kirim',
};
