import { randomUUID } from 'node:crypto';

import { isiJtmr, temuanKonstruksi } from './support/form-jtmr';
import { isiBaris, potret } from './support/form-pemeliharaan';
import { jalanLaporan, sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { leadTo } from './support/router';
import { press } from './support/steps';

const CATATAN = 'Ikatan ketiga fasa sudah diperiksa.';
const RINCIAN = { items: [{ item: 'Bending wire', jumlah: 2 }], materials: [{ jumlah: 2, pemilik: 'JMK' }] };

jalanLaporan({
  rute: 'pemeliharaan-jtmr',
  role: 'HAR_KONSTRUKSI',
  ubin: 'Pemeliharaan JTM & JTR',
  isi: isiJtmr,
  kirim: (page) => press(page, 'Simpan & Ajukan'),
  foto: ['sebelum', 'sesudah'],
  periksa: ({ server }, id) => expect(server.state.laporan['pemeliharaan-jtmr'].get(id)).toMatchObject(RINCIAN),
  async revisi(page) {
    await press(page, 'Kirim Revisi');
    await page.getByRole('group', { name: 'ITEM #1' }).waitFor();
    await page.getByRole('textbox', { name: 'Keterangan', exact: true }).fill(CATATAN);
    await press(page, 'Simpan & Kirim Revisi');
  },
  setelahRevisi: { ...RINCIAN, keterangan: CATATAN, fotoSebelumUrls: [expect.any(String)] },
});

journey(
  'the work on a finding that cannot be read without a signal is recorded all the same',
  async ({ server, context, page }) => {
    await context.setOffline(true);
    // Handed to the crew after the phone last copied its findings.
    const temuanId = randomUUID();
    server.state.temuan.set(temuanId, { ...temuanKonstruksi(server), id: temuanId });
    await leadTo(page, `/pemeliharaan-jtmr/create?fromTemuan=${temuanId}`);
    await page.getByText('Wilayah dikunci dari data temuan').waitFor();
    await potret(page, 'Foto Sebelum');
    await isiBaris(page, { judul: 'ITEM #1', nama: 'Bending wire' });
    await press(page, 'Simpan & Ajukan');
    await page.getByText('Laporan belum terkirim').waitFor();
    const id = page.url().split('/').at(-1)!;
    const rekaman = () => server.state.laporan['pemeliharaan-jtmr'].get(id);

    // An open detail would ask for the report before it has arrived, and the browser logs that 404 as an error.
    await leadTo(page, '/');
    await context.setOffline(false);
    await sampai(() => rekaman()?.status === 'PENDING');
    expect(rekaman()).toMatchObject({ temuanId, ulp: 'Lawaro Kota', segmen: null, latitude: null });
  },
  { as: 'HAR_KONSTRUKSI', permissions: ['camera', 'geolocation'] },
);
