import { isiBaris, potret } from './support/form-pemeliharaan';
import { fotoTemuan, isiTemuanGardu } from './support/form-temuan';
import { openDrafts } from './support/home';
import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { takePhoto } from './support/photo';
import { leadTo } from './support/router';
import { accountOf, enterApp, press } from './support/steps';

const PERALATAN = { permissions: ['camera', 'geolocation'] };

journey(
  'a measured finding written and changed without a signal arrives once, with its last text and photos',
  async ({ server, context, page }) => {
    await page.getByText('Tanggal & jenis').waitFor();
    await context.setOffline(true);
    await isiTemuanGardu(page);
    await press(page, 'Simpan Draft');
    await page.getByText('Draft tersimpan').waitFor();

    await page.goto('/');
    await openDrafts(page, 1);
    await press(page, /^Buka draft/);
    await page.getByRole('textbox', { name: 'Deskripsi singkat' }).fill('Klem panas');
    await press(page, 'Simpan Temuan');
    await page.getByText('Temuan belum terkirim').waitFor();
    const id = page.url().split('/').at(-1)!;

    await press(page, 'Aksi lainnya');
    await press(page, /^Edit Temuan/);
    // This button also tells that the finding has been read into the form.
    await press(page, 'Ganti Foto kondisi awal');
    await takePhoto(page);
    await page.getByRole('textbox', { name: 'Deskripsi singkat' }).fill('Klem sangat panas');
    await fotoTemuan(page, 'Tambah Foto eviden', /^Lihat Foto eviden 2/);
    await press(page, 'Simpan Perubahan');
    await page.getByText('1 kondisi awal · 2 eviden lain').waitFor();
    await page.close();

    const lagi = await context.newPage();
    await lagi.goto('/temuan?objek=GARDU');
    await lagi.getByRole('tab', { name: 'Rekap Data' }).tap();
    await lagi.getByText('Menunggu sinkronisasi…').waitFor();
    await leadTo(lagi, `/temuan/${id}`);
    await lagi.getByText('1 kondisi awal · 2 eviden lain').waitFor();
    await lagi.waitForFunction(() => {
      const lokal = [...document.images].filter(({ src }) => src.startsWith('blob:'));
      return lokal.length >= 3 && lokal.every(({ naturalWidth }) => naturalWidth > 0);
    });
    expect(server.state.temuan.has(id)).toBe(false);

    await leadTo(lagi, '/');
    await context.setOffline(false);
    const rekaman = () => server.state.temuan.get(id);
    await sampai(() => server.ledger.photos.length === 4);
    expect(server.ledger.applied.map(({ type }) => type)).toEqual(['temuan.create']);
    expect(rekaman()).toMatchObject({
      deskripsi: 'Klem sangat panas',
      status: 'OPEN',
      objek: 'GARDU',
      tingkatUkur: 'KRITIS',
      pengukuran: [{ fotoUrls: [expect.any(String)] }],
    });
    expect([rekaman()?.fotoUrls, rekaman()?.fotoEvidenUrls].map((foto) => (foto as string[]).length)).toEqual([1, 2]);
  },
  { ...PERALATAN, as: 'INSPEKSI', at: '/temuan/create?objek=GARDU' },
);

journey(
  'an executor takes a finding along, answers it without a signal, and isn’t offered it again',
  async ({ server, context, page }) => {
    const temuan = [...server.state.temuan.values()].find(
      ({ delegatedToRole, status, objek }) =>
        delegatedToRole === 'HAR_KONSTRUKSI' && status === 'DELEGASI' && objek === 'JARINGAN',
    )!;
    // Its work order would hold the finding.
    for (const wo of server.state.workOrder.values()) if (wo.temuanId === temuan.id) wo.status = 'CANCELLED';
    await enterApp(page, accountOf(server, 'HAR_KONSTRUKSI'));
    await page.goto(`/temuan/${temuan.id}`);
    await press(page, 'Aksi lainnya');
    await press(page, /^Simpan Offline/);
    await press(page, 'Aksi lainnya');
    await page.getByText('Sudah tersimpan offline').waitFor();
    await context.setOffline(true);
    await page.reload();
    await page.getByText('Data offline (terpin)').waitFor();
    await page.waitForFunction(() => {
      const foto = [...document.images].filter(({ src }) => src.startsWith('blob:'));
      return foto.length > 0 && foto.every(({ naturalWidth }) => naturalWidth > 0);
    });

    await press(page, 'Mulai Kerjakan');
    await page.getByText('REFERENSI TEMUAN').waitFor();
    await page.getByLabel('Wilayah terkunci: Dari temuan').waitFor();
    await potret(page, 'Foto Sebelum');
    await isiBaris(page, { judul: 'ITEM #1', nama: 'Bending wire' });
    await press(page, 'Simpan & Ajukan');
    await page.getByText('Laporan belum terkirim').waitFor();

    await leadTo(page, `/temuan/${temuan.id}`);
    await page.getByText('Data offline (terpin)').waitFor();
    await page.getByRole('button', { name: 'Mulai Kerjakan' }).waitFor({ state: 'hidden' });
    // An open detail would ask for the report before it has arrived, and the browser logs that 404 as an error.
    await leadTo(page, '/');
    await context.setOffline(false);
    const laporan = () => [...server.state.laporan['pemeliharaan-jtmr'].values()];
    await sampai(() => laporan().some(({ temuanId, status }) => temuanId === temuan.id && status === 'PENDING'));
  },
  PERALATAN,
);
