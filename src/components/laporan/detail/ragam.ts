import Check from 'lucide-react-native/icons/check';
import Pencil from 'lucide-react-native/icons/pencil';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import Send from 'lucide-react-native/icons/send';
import Trash2 from 'lucide-react-native/icons/trash-2';
import Undo2 from 'lucide-react-native/icons/undo-2';
import X from 'lucide-react-native/icons/x';
import type { ComponentType } from 'react';

import type { ButirBilah } from '@/components/detail/ActionBar';
import { GalatAksi, type GalatAksiProps } from '@/components/detail/GalatAksi';
import { MenuPojok, MoreMenu, type MenuProps, type MoreMenuItem } from '@/components/detail/MoreMenu';
import { normalizeError } from '@/shared/api/client';
import { TidakTersediaError } from '@/shared/laporan/baca-rekaman';
import type { AksiBilah, AksiMenu } from '@/shared/laporan/tawaran';

/** Makes a sentence from the report's number, which is null until the server has the report. */
type Kalimat = (nomor: string | null) => string;

interface Pertanyaan {
  judul: string;
  pesan: Kalimat;
}

/** The words and the looks of a detail screen. The modules differ in these, and not in what their screens do. */
export interface Ragam {
  bilah: Record<AksiBilah, Omit<ButirBilah, 'onPress'>>;
  menu: Record<AksiMenu, Omit<MoreMenuItem, 'onPress'>>;
  /** The actions that are confirmed first. A withdrawal has the same words everywhere. */
  konfirmasi: Record<'approve' | 'submit_new' | 'submit_revision', Pertanyaan & { sukses: string }>;
  /** The actions that need a reason. */
  alasan: Record<'reject' | 'reopen', { judul: string; placeholder: string; sukses: string }>;
  /** The questions before deleting a report that is on the server, and one that is only on the phone. */
  hapus: Record<'server' | 'local', Pertanyaan & { judulSukses: string }>;
  pesanGagalBaca: (failure: unknown) => string;
  /** A report that the server doesn't know is waited for, instead of being a failed read. */
  tungguBila404: boolean;
  Menu: ComponentType<MenuProps>;
  Galat: ComponentType<GalatAksiProps>;
  /** The label of the reason sheet's button, where its buttons stand at the foot. */
  tombolAlasan?: string;
}

export const TIDAK_DITEMUKAN = 'Data tidak ditemukan atau koneksi terputus.';

export const sebutLaporan: Kalimat = (nomor) => (nomor ? `Laporan ${nomor}` : 'Laporan ini');

const HAPUS: Pertanyaan = {
  judul: 'Hapus laporan?',
  pesan: (nomor) =>
    `${sebutLaporan(nomor)} akan dihapus permanen (termasuk foto). Kalau laporan belum pernah terkirim ke server, antreannya dibatalkan di perangkat. Aksi tidak bisa di-undo.`,
};

/** The wording for the maintenance of substations and lines. The other wordings are built on it. */
export const RAGAM_PEMELIHARAAN: Ragam = {
  bilah: {
    reject: { label: 'Tolak', Icon: X, variant: 'danger' },
    approve: { label: 'Setujui', Icon: Check, variant: 'success' },
    reopen: { label: 'Buka Ulang', Icon: RotateCcw, variant: 'warning' },
    submit_new: { label: 'Kirim ke Approver', Icon: Send, variant: 'primary' },
    submit_revision: { label: 'Kirim Revisi', Icon: Send, variant: 'primary' },
    'edit-submit': { label: 'Kirim Revisi', Icon: Send, variant: 'primary' },
  },
  menu: {
    edit: { label: 'Edit Laporan', keterangan: 'Ubah data laporan', Icon: Pencil },
    'edit-draf': { label: 'Edit Laporan', keterangan: 'Perbaiki isiannya, lalu kirim lagi', Icon: Pencil },
    'edit-kirim': {
      label: 'Edit & Kirim ke Approver',
      keterangan: 'Simpan perubahan lalu ajukan ke approver',
      Icon: Send,
    },
    'edit-submit': {
      label: 'Edit & Kirim Revisi',
      keterangan: 'Simpan perubahan + submit_revision',
      Icon: Send,
      nada: 'pending',
    },
    withdraw: {
      label: 'Tarik Kembali ke Draft',
      keterangan: 'Batalkan pengajuan untuk diperbaiki, lalu kirim ulang',
      Icon: Undo2,
      nada: 'pending',
    },
    hapus: { label: 'Hapus Laporan', keterangan: 'Hapus permanen (termasuk foto)', Icon: Trash2, nada: 'bahaya' },
  },
  konfirmasi: {
    approve: {
      judul: 'Setujui laporan?',
      pesan: () => 'Status akan berubah menjadi CLOSED. Aksi tercatat di riwayat.',
      sukses: 'Laporan disetujui.',
    },
    submit_new: {
      judul: 'Kirim laporan?',
      pesan: () => 'Draft akan diajukan ke approver.',
      sukses: 'Laporan terkirim ke approver.',
    },
    submit_revision: {
      judul: 'Kirim revisi?',
      pesan: () => 'Revisi akan diajukan ulang ke approver.',
      sukses: 'Revisi terkirim.',
    },
  },
  alasan: {
    reject: { judul: 'Tolak laporan', placeholder: 'Alasan penolakan (wajib)…', sukses: 'Laporan ditolak.' },
    reopen: { judul: 'Buka ulang laporan', placeholder: 'Alasan buka ulang (wajib)…', sukses: 'Laporan dibuka ulang.' },
  },
  hapus: { server: { ...HAPUS, judulSukses: 'Berhasil' }, local: { ...HAPUS, judulSukses: 'Draft dibatalkan' } },
  pesanGagalBaca: (failure) =>
    !failure || failure instanceof TidakTersediaError ? TIDAK_DITEMUKAN : normalizeError(failure).message,
  tungguBila404: true,
  Menu: MoreMenu,
  Galat: GalatAksi,
};

const { bilah, menu, konfirmasi, alasan } = RAGAM_PEMELIHARAAN;

/** The wording for ROW, P0 and extra felling. */
export const RAGAM_EKSEKUSI: Ragam = {
  ...RAGAM_PEMELIHARAAN,
  bilah: { ...bilah, 'edit-submit': { label: 'Edit & Ajukan Revisi', Icon: Pencil, variant: 'primary' } },
  menu: {
    ...menu,
    'edit-submit': {
      label: 'Edit & Ajukan Revisi',
      keterangan: 'Perbaiki data lalu kirim revisi ke approver',
      Icon: Pencil,
    },
  },
  konfirmasi: {
    ...konfirmasi,
    approve: {
      ...konfirmasi.approve,
      pesan: () => 'Status akan berubah menjadi CLOSED. Aksi ini tercatat di riwayat.',
    },
  },
  hapus: {
    server: {
      judul: 'Hapus laporan?',
      pesan: (nomor) => `${sebutLaporan(nomor)} akan dihapus permanen (termasuk foto). Aksi tidak bisa di-undo.`,
      judulSukses: 'Berhasil',
    },
    local: {
      judul: 'Batalkan laporan?',
      pesan: (nomor) => `${sebutLaporan(nomor)} akan dibuang dari perangkat ini.`,
      judulSukses: 'Berhasil',
    },
  },
  tungguBila404: false,
};

/** The wording for load measurement and load balancing. */
export const RAGAM_BEBAN: Ragam = {
  ...RAGAM_PEMELIHARAAN,
  bilah: {
    ...bilah,
    approve: { ...bilah.approve, label: 'Approve' },
    reopen: { ...bilah.reopen, label: 'Reopen' },
    submit_new: { ...bilah.submit_new, label: 'Ajukan' },
  },
  menu: {
    ...menu,
    edit: { ...menu.edit, nada: 'netral' },
    'edit-submit': { label: 'Edit & Kirim Ulang', Icon: Pencil },
  },
  konfirmasi: {
    ...konfirmasi,
    approve: {
      judul: 'Approve laporan?',
      pesan: (nomor) => `${nomor ?? 'Laporan ini'} akan disetujui dan status berubah menjadi CLOSED.`,
      sukses: 'Laporan telah disetujui.',
    },
    submit_new: {
      judul: 'Kirim laporan?',
      pesan: (nomor) => `${nomor ?? 'Laporan ini'} akan diajukan untuk direview.`,
      sukses: 'Laporan telah diajukan.',
    },
  },
  alasan: {
    reject: { ...alasan.reject, judul: 'Tolak laporan?' },
    reopen: { ...alasan.reopen, judul: 'Reopen laporan?' },
  },
  tungguBila404: false,
  Menu: MenuPojok,
  tombolAlasan: 'Lanjut',
};
