import type { Page } from 'playwright-core';

import type { StatusLaporan } from '../../server/features/laporan/laporan';
import { ambilFoto, isiEksekusi } from '../support/form-eksekusi';
import { openDrafts } from '../support/home';
import { press } from '../support/steps';
import type { Scene, Stop } from '../support/tour/stop';

const row = { address: '/eksekusi-row/create', role: 'HAR_ROW' } as const;

const milikSendiri = ({ server, account }: Scene, keluarga: 'eksekusi-row' | 'eksekusi-p0', status: StatusLaporan) => {
  const semua = [...server.state.laporan[keluarga].values()];
  return `/${keluarga}/${semua.find((satu) => satu.status === status && satu.createdByEmail === account.email)!.id}`;
};

async function isiSemua(page: Page): Promise<void> {
  await ambilFoto(page);
  await isiEksekusi(page);
  await ambilFoto(page);
}

export const stops: Stop[] = [
  { name: 'kosong', ...row, long: true },
  {
    name: 'kirim belum lengkap',
    ...row,
    async steps({ page }) {
      await press(page, 'Simpan & Kirim');
      // The message names the feeder, whose row was folded.
      await page.getByRole('button', { name: /^Penyulang/ }).waitFor();
    },
  },
  {
    name: 'p0 oleh team lead',
    address: '/eksekusi-p0/create',
    role: 'TL_ULP',
    long: true,
    steps: ({ page }) => press(page, 'Simpan & Kirim'),
  },
  { name: 'terisi', ...row, long: true, alone: true, steps: ({ page }) => isiSemua(page) },
  {
    name: 'dari temuan',
    ...row,
    address: ({ server }) => `${row.address}?fromTemuan=${[...server.state.temuan.keys()][0]}`,
    long: true,
  },
  { name: 'cari segmen', ...row, steps: ({ page }) => page.getByPlaceholder(/^Cari segmen/).fill('la') },
  { name: 'jenis pohon', ...row, steps: ({ page }) => press(page, /^Jenis Pohon/) },
  {
    name: 'pilih di peta',
    ...row,
    alone: true,
    async steps({ page }) {
      await ambilFoto(page);
      await press(page, 'Pilih di Peta');
    },
  },
  {
    name: 'daftar draf',
    ...row,
    alone: true,
    async steps({ page }) {
      await ambilFoto(page);
      await press(page, 'Simpan Draft');
      await page.getByText('Draft tersimpan').waitFor();
      await page.goto('/');
      await openDrafts(page, 1);
    },
  },
  {
    name: 'keluar',
    ...row,
    alone: true,
    async steps({ page }) {
      await page.getByRole('radio', { name: 'Padam', exact: true }).tap();
      await press(page, 'Kembali');
    },
  },
  {
    name: 'terkirim tanpa sinyal',
    address: '/eksekusi-p0/create',
    alone: true,
    async steps({ page, context }) {
      await page.getByPlaceholder(/^Cari segmen/).waitFor();
      await context.setOffline(true);
      await isiSemua(page);
      await press(page, 'Simpan & Kirim');
      await page.getByText('Laporan berhasil dibuat').waitFor();
    },
    expectedErrors: /net::ERR_/,
  },
  {
    name: 'revisi',
    address: (scene) => `${milikSendiri(scene, 'eksekusi-p0', 'REJECT')}?buka=edit-submit`,
    long: true,
  },
  {
    name: 'edit',
    address: (scene) => milikSendiri(scene, 'eksekusi-row', 'DRAFT'),
    role: 'HAR_ROW',
    async steps({ page }) {
      await press(page, 'Aksi lainnya');
      await press(page, /^Edit Laporan/);
      await page.getByRole('button', { name: 'Simpan Perubahan' }).waitFor();
    },
  },
];
