import type { Href } from 'expo-router';

import type { Alamat } from '@/shared/ui/alamat';

import type { ModePengajuan } from './aturan/model';

export const MODUL_BY_MODE = {
  create: 'aset_gardu_create_request',
  update: 'aset_gardu_update_request',
} as const;

/** The kind of request that a resource of the outbox is, or undefined for any other record. */
export const modePengajuan = (resourceType: string) =>
  (['create', 'update'] as const).find((mode) => MODUL_BY_MODE[mode] === resourceType);

/** All that differs between the screens of the two kinds of requests. */
interface RagamPengajuan {
  judul: string;
  tombol: string;
  daftar: Alamat;
  buat: Alamat;
  judulDetail: string;
  judulPersetujuan: string;
  /** The form's title for a stored request. */
  judulLanjut: string;
  judulRevisi: string;
  gagalMuat: string;
  tersimpan: (revisi: boolean) => string;
  setujui: { judul: string; pesan: string; berhasil: string };
}

export const RAGAM_PENGAJUAN: Readonly<Record<ModePengajuan, RagamPengajuan>> = {
  create: {
    judul: 'Tambah Aset Gardu',
    tombol: 'Tambah Gardu',
    daftar: '/gardu/tambah',
    buat: '/gardu/tambah/buat',
    judulDetail: 'Detail Request Tambah Gardu',
    judulPersetujuan: 'Persetujuan Tambah Gardu',
    judulLanjut: 'Lanjutkan Draft Gardu Baru',
    judulRevisi: 'Ajukan Revisi Gardu Baru',
    gagalMuat: 'Gagal memuat draft. Coba kembali dan buka ulang.',
    tersimpan: (revisi) => (revisi ? 'Revisi berhasil dikirim untuk verifikasi.' : 'Pengajuan gardu baru tersimpan.'),
    setujui: {
      judul: 'Setujui pengajuan?',
      pesan: 'Aset gardu baru akan dibuat dengan data ini.',
      berhasil: 'Request disetujui. Aset gardu baru telah dibuat.',
    },
  },
  update: {
    judul: 'Update Aset Gardu',
    tombol: 'Update Gardu',
    daftar: '/gardu/update',
    buat: '/gardu/update/pilih',
    judulDetail: 'Detail Request Update Gardu',
    judulPersetujuan: 'Persetujuan Update Gardu',
    judulLanjut: 'Lanjutkan Draft Update',
    judulRevisi: 'Ajukan Revisi Update',
    gagalMuat: 'Gagal memuat draf pengajuan. Coba kembali dan buka ulang.',
    tersimpan: () => 'Pengajuan update tersimpan.',
    setujui: {
      judul: 'Setujui update?',
      pesan: 'Data aset target akan diperbarui dengan payload request ini.',
      berhasil: 'Request update disetujui. Data aset gardu telah diperbarui.',
    },
  },
};

export const alamatPengajuan = (mode: ModePengajuan, id: string): Href =>
  mode === 'create'
    ? { pathname: '/gardu/tambah/[id]', params: { id } }
    : { pathname: '/gardu/update/[id]', params: { id } };

/** Opens a stored request in the form. */
export const alamatFormPengajuan = (mode: ModePengajuan, requestId: string): Href => ({
  pathname: mode === 'create' ? '/gardu/tambah' : '/gardu/update',
  params: { requestId },
});
