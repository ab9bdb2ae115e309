import type { Page } from 'playwright-core';

import type { StatusLaporan } from '../../server/features/laporan/laporan';
import { press } from '../support/steps';
import type { Scene, Stop } from '../support/tour/stop';

/** The address of a demo report of Lawaro Kota in this status; the user's own, where there is one. */
const laporan =
  (keluarga: 'eksekusi-row' | 'eksekusi-p0', status: StatusLaporan) =>
  ({ server, account }: Scene) => {
    const semua = [...server.state.laporan[keluarga].values()];
    const cocok = semua.filter((satu) => satu.status === status && satu.ulp === 'Lawaro Kota');
    return `/${keluarga}/${(cocok.find((satu) => satu.createdByEmail === account.email) ?? cocok[0])!.id}`;
  };

const menunggu = { address: laporan('eksekusi-row', 'PENDING'), role: 'TL_ULP' } as const;
const bukaMenu = (page: Page) => press(page, 'Aksi lainnya');

export const stops: Stop[] = [
  { name: 'menunggu persetujuan', ...menunggu, long: true },
  {
    name: 'ditolak dengan riwayat',
    address: laporan('eksekusi-p0', 'REJECT'),
    long: true,
    steps: ({ page }) => page.getByRole('tab', { name: /Riwayat/ }).tap(),
  },
  { name: 'selesai', address: laporan('eksekusi-row', 'CLOSED'), role: 'TL_ULP' },
  { name: 'menu', address: laporan('eksekusi-row', 'DRAFT'), role: 'HAR_ROW', steps: ({ page }) => bukaMenu(page) },
  { name: 'alasan', ...menunggu, steps: ({ page }) => press(page, 'Tolak') },
  { name: 'bagikan', ...menunggu, steps: ({ page }) => press(page, 'Bagikan ke WhatsApp') },
  { name: 'foto', ...menunggu, steps: ({ page }) => press(page, 'Foto Sesudah') },
  {
    name: 'foto belum sampai',
    ...menunggu,
    long: true,
    prepare: ({ server }) => {
      const updatedAt = new Date(server.now()).toISOString();
      for (const satu of server.state.laporan['eksekusi-row'].values()) {
        Object.assign(satu, { fotoSesudahUrls: [], updatedAt });
      }
    },
  },
  {
    name: 'revisi dengan foto baru',
    ...menunggu,
    prepare({ server }) {
      for (const { workflowHistory } of server.state.laporan['eksekusi-row'].values()) {
        Object.assign(workflowHistory.at(-1)!, { note: 'Ada foto baru. Bila belum terlihat, fotonya belum sampai.' });
      }
    },
  },
  {
    name: 'aksi gagal',
    ...menunggu,
    prepare: ({ server }) =>
      server.fail({ path: '/api/laporan-eksekusi-row', method: 'PATCH', times: 9, how: { status: 409 } }),
    expectedErrors: /status of 409/,
    async steps({ page }) {
      await press(page, 'Setujui');
      await press(page, 'Lanjut');
      await page.getByText('Aksi gagal').waitFor();
    },
  },
  {
    name: 'ditarik tanpa sinyal',
    loading: true,
    address: laporan('eksekusi-p0', 'PENDING'),
    alone: true,
    async steps({ page, context }) {
      await bukaMenu(page);
      await context.setOffline(true);
      await press(page, /Tarik Kembali/);
      await press(page, 'Lanjut');
      await press(page, 'OK');
      await page.getByText('Perubahan belum terkirim').waitFor();
    },
  },
  { name: 'tidak ada di HP', address: '/eksekusi-p0/tidak-ada', offline: true, alone: true },
];
