import { isiPemeliharaanGardu, potret, tambahEviden } from './support/form-pemeliharaan';
import { jalanLaporan, sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { press } from './support/steps';

const CATATAN = 'Baut terminal sudah dikencangkan.';

jalanLaporan({
  rute: 'pemeliharaan-gardu',
  role: 'HAR_KONSTRUKSI',
  ubin: 'Pemeliharaan Gardu',
  isi: isiPemeliharaanGardu,
  kirim: (page) => press(page, 'Simpan & Ajukan'),
  foto: ['sebelum', 'sesudah'],
  periksa({ server }, id) {
    expect(server.state.laporan['pemeliharaan-gardu'].get(id)).toMatchObject({
      items: [{ item: 'NH fuse', jumlah: 2 }],
      materials: [{ item: 'NH fuse 160 A', jumlah: 2, pemilik: 'JMK', materialId: expect.any(String) as unknown }],
    });
  },
  async revisi(page) {
    await press(page, 'Kirim Revisi');
    await page.getByRole('group', { name: 'ITEM #1' }).waitFor();
    await page.getByRole('textbox', { name: 'Keterangan', exact: true }).fill(CATATAN);
    await press(page, 'Simpan & Kirim Revisi');
  },
  setelahRevisi: { keterangan: CATATAN, items: [{ item: 'NH fuse' }], materials: [{ item: 'NH fuse 160 A' }] },
});

journey(
  'a report from a work order is edited before it is delivered, and each photo arrives on its own row',
  async ({ server, context, page }) => {
    const wo = [...server.state.workOrder.values()][0]!;
    await page.goto(`/work-order/${wo.id}`);
    await press(page, 'Mulai Kerjakan');
    await page.getByText(`Dari Work Order ${wo.kode}`).waitFor();
    await page.getByText('Dari WO', { exact: true }).waitFor();
    expect(await page.getByRole('button', { name: 'Ganti gardu' }).count()).toBe(0);

    await context.setOffline(true);
    await potret(page, 'Foto Sebelum');
    await potret(page, 'Foto Sesudah');
    await tambahEviden(page, { nomor: 1, jenis: 'Nameplate trafo', foto: 'Foto Sebelum' });
    await tambahEviden(page, { nomor: 2, jenis: 'Papan bahaya', foto: 'Foto Sesudah' });
    await press(page, 'Simpan & Ajukan');
    await page.getByText('Laporan belum terkirim').waitFor();
    const id = page.url().split('/').at(-1)!;

    await press(page, 'Aksi lainnya');
    await press(page, /Tarik Kembali/);
    await press(page, 'Lanjut');
    await press(page, 'OK');
    await press(page, 'Aksi lainnya');
    await press(page, /^Edit & Kirim ke Approver/);
    await potret(page, 'Foto Sementara', page.getByRole('group', { name: 'EVIDEN #2' }));
    await press(page, 'Simpan & Kirim ke Approver');
    await page.getByRole('button', { name: /^Papan bahaya · SEMENTARA/ }).waitFor();

    await context.setOffline(false);
    const rekaman = () => server.state.laporan['pemeliharaan-gardu'].get(id);
    await sampai(() => server.ledger.photos.length === 5 && rekaman()?.status === 'PENDING');
    const satu = [expect.any(String) as unknown];
    expect(rekaman()).toMatchObject({
      workOrderId: wo.id,
      asetGarduId: wo.asetGarduId,
      items: wo.pekerjaan,
      fotoSebelumUrls: satu,
      fotoSementaraUrls: [],
      fotoSesudahUrls: satu,
      eviden: [
        { jenis: 'Nameplate trafo', fotoSebelumUrls: satu, fotoSementaraUrls: [], fotoSesudahUrls: [] },
        { jenis: 'Papan bahaya', fotoSebelumUrls: [], fotoSementaraUrls: satu, fotoSesudahUrls: satu },
      ],
    });
    expect(server.ledger.applied.filter(({ type }) => type.endsWith('.create'))).toHaveLength(1);
    expect(wo.status).toBe('PENDING');
  },
  // The open detail asks for the report before the server has it.
  { as: 'HAR_KONSTRUKSI', at: null, permissions: ['camera', 'geolocation'], refusals: true },
);
