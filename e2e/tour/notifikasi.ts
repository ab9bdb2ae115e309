/*
 * Visits the notification screen for several roles, filtered and without signal. One stop first
 * puts notifications of its own into the server's boxes, so that there is a group to open.
 */
import { masukkan } from '../../server/features/notifikasi/kabar';
import { press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

const address = '/notifikasi';

export const stops: Stop[] = [
  { name: 'petugas', address },
  { name: 'pimpinan', address, role: 'TL_ULP', steps: ({ page }) => press(page, /laporan menunggu persetujuan/) },
  {
    name: 'kelompok',
    address,
    role: 'HAR_KONSTRUKSI',
    prepare({ server }) {
      // Fills every box, so the stop need not find out which one belongs to its account.
      for (const kotak of server.state.notifikasi.values()) {
        // The three share category and title and differ in the substation, which gives the screen
        // several alike to group. Only LWK0012 carries a text in selesai; the other two get null,
        // so both kinds appear.
        for (const gardu of ['LWK0012', 'LWK0047', 'LWK0103']) {
          const selesai = gardu === 'LWK0012' ? 'sudah dikerjakan' : null;
          const isi = `Ukur beban gardu ${gardu}`;
          masukkan(kotak, { kategori: 'work_order', judul: 'PENUGASAN BARU · Pengukuran', isi, selesai }, Date.now());
        }
        const update = { judul: 'Versi 1.2.0 tersedia', isi: 'Ketuk untuk memperbarui.', data: { versi: '1.2.0' } };
        masukkan(kotak, { kategori: 'update_aplikasi', ...update }, Date.now());
      }
    },
    steps: ({ page }) => press(page, 'Lihat satu per satu'),
  },
  { name: 'tersaring', address, steps: ({ page }) => page.getByRole('tab', { name: 'Temuan' }).tap() },
  { name: 'tanpa sinyal', address, offline: true },
];
