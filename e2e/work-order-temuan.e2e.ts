import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { SMALL_SCREEN } from './support/phone';
import { takePhotoTwice } from './support/photo';
import { press } from './support/steps';

journey(
  'a team lead hands a finding to the tree crew with two photos, and a double tap makes one work order',
  async ({ server, page, secondPhone }) => {
    const temuan = [...server.state.temuan.values()].find(
      ({ status, klasifikasi, objek, ulp }) =>
        status === 'OPEN' && klasifikasi === 'VEGETASI' && objek === 'JARINGAN' && ulp === 'Lawaro Kota',
    )!;
    // Here the sheet's button lies right under the shutter.
    await page.setViewportSize(SMALL_SCREEN);
    await page.goto(`/temuan/${temuan.id}`);
    await press(page, 'Buat Work Order');
    await page.getByRole('radio', { name: /^Eksekusi ROW/ }).tap();
    await page.getByRole('textbox', { name: 'Catatan untuk Pelaksana' }).fill('Pangkas sampai 3 m.');
    for (const _ of [1, 2]) {
      await page
        .getByRole('button', { name: /^(Tap untuk ambil foto: |Tambah )Foto rujukan$/ })
        .last()
        .tap();
      // A sheet lies above the screens, and above what takes such taps there.
      expect(await takePhotoTwice(page)).toBeNull();
    }
    const tombol = page.getByRole('button', { name: 'Buat WO', exact: true });
    // Only waits until it can be tapped.
    await tombol.tap({ trial: true });
    const letak = (await tombol.boundingBox())!;
    const [x, y] = [letak.x + letak.width / 2, letak.y + letak.height / 2];
    await page.touchscreen.tap(x, y);
    await page.touchscreen.tap(x, y);
    const dibuat = () => [...server.state.workOrder.values()].filter(({ temuanId }) => temuanId === temuan.id);
    await sampai(() => dibuat()[0]?.fotoRujukanUrls.length === 2);
    expect(dibuat()).toHaveLength(1);
    await page.getByText('Delegasi').first().waitFor();

    const petugas = await secondPhone('HAR_ROW');
    await petugas.goto('/work-order');
    const { kode } = dibuat()[0]!;
    await petugas.getByPlaceholder('Cari kode, objek, wilayah, jenis…').fill(kode);
    const kartu = petugas.getByLabel(new RegExp(` ${kode}, `)).first();
    await kartu.locator('img').waitFor();
  },
  { as: 'TL_ULP', at: null, permissions: ['camera', 'geolocation'] },
);
