import type { Page } from 'playwright-core';

import { drag, swipe } from './support/finger';
import { ambilFoto, pilihOpsi } from './support/form-eksekusi';
import { openModuleMenu, openSettings, untilAllSent } from './support/home';
import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { mapView } from './support/peta-beranda';
import { POSITION, SCREEN, SMALL_SCREEN } from './support/phone';
import { watchPage } from './support/settle';
import { accountOf, press, pressUntil, signIn, untilInApp, untilStored } from './support/steps';

const pegangan = (page: Page) => page.getByRole('button', { name: /^Per(besar|kecil) antrean$/ });

/** The row of the first piece of work whose texts fit. */
const baris = (page: Page, teks: RegExp) => page.getByRole('button', { name: teks }).first();

journey(
  'work that was taken along is reported without a signal, arrives once, and is never offered again',
  async ({ server, context, page }) => {
    await openSettings(page);
    await page.getByText('Siap', { exact: true }).waitFor();
    await context.setOffline(true);
    await page.close();

    let petugas = await context.newPage();
    await petugas.goto('/');
    const terlambat = /Terlambat \d+ hari · Eksekusi P0/;
    // Other work may be called the same, but has come at another time. Behind that stands how far away it is.
    const [tugas] = /^[^]*?\d\d\.\d\d/.exec((await baris(petugas, terlambat).textContent())!)!;
    await petugas.waitForFunction(() =>
      [...document.images].some(({ src, naturalWidth }) => src.startsWith('blob:') && naturalWidth > 0),
    );
    const sisa = Number(/(\d+) tugas/.exec((await petugas.getByText(/^\d+ tugas$/).textContent())!)![1]);
    await baris(petugas, terlambat).tap();
    await press(petugas, 'Mulai');
    await petugas.waitForURL(/\/eksekusi-p0\/create/);
    await ambilFoto(petugas);
    await press(petugas, 'Simpan Draft');
    await petugas.getByText('Draft tersimpan').waitFor();

    await petugas.goto('/');
    await baris(petugas, /Ada draf/).tap();
    await press(petugas, 'Detail');
    await press(petugas, 'Mulai Kerjakan');
    await petugas.getByRole('button', { name: /^Lihat Foto Sebelum/ }).waitFor();
    await petugas.goBack();
    await petugas.goBack();
    await press(petugas, 'Lanjutkan draf');
    await pilihOpsi(petugas, 'Jenis Pohon', 'Mangga');
    await petugas.getByRole('checkbox', { name: 'Cuaca Cerah' }).tap();
    await ambilFoto(petugas);
    await pressUntil(petugas, 'Simpan & Kirim', petugas.getByRole('alert').getByText(`sisa ${sisa - 1} tugas`));
    await press(petugas, 'Menunggu, 1');
    await baris(petugas, /menunggu sinyal/).tap();
    await petugas.getByRole('button', { name: 'Lihat', exact: true }).waitFor();

    await petugas.close();
    petugas = await context.newPage();
    await petugas.goto('/');
    await context.setOffline(false);
    await untilAllSent(petugas);
    await sampai(() => server.ledger.applied.length === 2);
    expect(server.ledger.applied.map(({ type }) => type)).toEqual([
      'eksekusi_p0.create',
      'eksekusi_p0.workflow_transition',
    ]);
    await petugas.getByRole('tab', { name: /^Rekap, [1-9]/ }).tap();
    await baris(petugas, /^Eksekusi P0, .*, Pending/).waitFor();
    await petugas.getByRole('tab', { name: /^Tugas/ }).tap();
    await petugas.reload();
    await baris(petugas, /· Eksekusi P0/).waitFor();
    expect(await petugas.getByTestId('baris-antrean').filter({ hasText: tugas }).count()).toBe(0);
  },
  { as: 'YANTEK', permissions: ['camera', 'geolocation'], firstTry: true },
);

journey(
  'a team lead accepts the invitation, and finds the chosen view and filter again until switching it off',
  async ({ server, page }) => {
    await signIn(page, accountOf(server, 'TL_ULP'));
    await untilInApp(page);
    await untilStored(page);
    await press(page, 'Coba mode fokus');
    await page.getByRole('tab', { name: 'Inspeksi', exact: true }).tap();
    const lewat = await page.getByText(/^\d+ segmen lewat$/).textContent();
    await press(page, 'Filter penyulang, zona, segmen');
    await page.getByRole('textbox', { name: 'Cari penyulang, zona, atau segmen' }).fill('Anggrek');
    await press(page, /^penyulang Anggrek/i);
    await press(page, 'Terapkan');

    await page.reload();
    await page.getByRole('button', { name: 'Filter: Anggrek. Ketuk untuk mengganti' }).waitFor();
    // The card above counts what the filter leaves, as the list does.
    await page.getByText(lewat!, { exact: true }).waitFor({ state: 'hidden' });
    await page.getByRole('tab', { name: 'Inspeksi', exact: true, selected: true }).waitFor();
    await openModuleMenu(page);
    await press(page, /^Matikan mode fokus/);
    await page.getByRole('button', { name: 'Buat laporan baru' }).waitFor();
  },
);

/** Where the upper edge of the queue's sheet stands. */
const tepiLembar = async (page: Page) => (await pegangan(page).boundingBox())!.y;

journey(
  'a finger moves the queue through its three heights, and scrolls its list',
  async ({ context, page }) => {
    const settle = watchPage(page);
    await pegangan(page).waitFor();
    await settle();
    const sedang = await tepiLembar(page);
    const tarik = async (dari: number, jarak: number) => {
      await drag(page, { y: dari }, jarak);
      await settle();
      let [lalu, kini] = [NaN, await tepiLembar(page)];
      while (kini !== lalu) {
        await page.waitForTimeout(700);
        [lalu, kini] = [kini, await tepiLembar(page)];
      }
      return kini;
    };

    const penuh = await tarik(sedang + 30, -250);
    expect(penuh).toBeLessThan(sedang - 150);
    expect(await tarik(penuh + 30, 250)).toBeCloseTo(sedang, 0);
    const ringkas = await tarik(sedang + 30, 300);
    expect(ringkas).toBeGreaterThan(sedang + 100);
    // At the lowest height the list can't scroll, so a drag on it moves the sheet.
    expect(await tarik(ringkas + 50, -250)).toBeCloseTo(sedang, 0);

    const isi = page.getByText('Terlambat 2 hari').first();
    const sebelum = (await isi.boundingBox())!.y;
    expect(await tarik(sedang + 250, -100)).toBeCloseTo(sedang, 0);
    expect((await isi.boundingBox())!.y).toBeLessThan(sebelum - 50);

    for (const tab of [/^Rekap/, /^Tugas/]) await page.getByRole('tab', { name: tab }).tap();
    await settle();
    expect((await isi.boundingBox())!.y).toBeCloseTo(sebelum, 0);

    // The actions of a row at the lower edge of the screen come into view.
    await page.touchscreen.tap(206, SCREEN.height - 40);
    await settle();
    const detail = (await page.getByRole('button', { name: 'Detail', exact: true }).boundingBox())!;
    expect(detail.y + detail.height).toBeLessThan(SCREEN.height - 10);

    // They stay under the finger when a few steps bring other rows nearer.
    await page.getByRole('tab', { name: /^Pengukuran/ }).tap();
    await page.getByTestId('baris-antrean').nth(1).tap();
    await settle();
    const ukur = page.getByRole('button', { name: /^Ukur / }).first();
    const { y } = (await ukur.boundingBox())!;
    const pertama = await page.getByTestId('baris-antrean').first().textContent();
    await context.setGeolocation({ ...POSITION, longitude: POSITION.longitude + 0.0015 });
    await page.getByTestId('baris-antrean').first().filter({ hasNotText: pertama! }).waitFor();
    await settle();
    expect((await ukur.boundingBox())!.y).toBeCloseTo(y, 0);
  },
  { as: 'YANTEK', motion: true, permissions: ['geolocation'] },
);

journey(
  'on a small phone the map stays where a hand has moved it, and shows a task between the offer of a map and the sheet',
  async ({ server, page }) => {
    server.state.petaOffline = { versi: 1 };
    await page.setViewportSize(SMALL_SCREEN);
    await page.goto('/');
    const nanti = page.getByRole('button', { name: 'Nanti', exact: true });
    await nanti.waitFor();
    const tugas = page.getByTestId('baris-antrean');
    const diAntara = async () => {
      const { y, height } = (await nanti.boundingBox())!;
      return { x: SMALL_SCREEN.width / 2, y: (y + height + (await tepiLembar(page))) / 2 };
    };

    await tugas.first().tap();
    const diTugas = await mapView(page);
    await swipe(page, await diAntara(), -100);
    const digeser = await mapView(page);
    expect(digeser).not.toBe(diTugas);
    await drag(page, { y: (await tepiLembar(page)) + 30 }, 250);
    expect(await mapView(page)).toBe(digeser);

    await pegangan(page).tap();
    await tugas.nth(1).tap();
    await mapView(page);
    const sedang = await tepiLembar(page);
    const { x, y } = await diAntara();
    await page.touchscreen.tap(x, y);
    // The popup's, which no row has.
    await page.getByText('Tenggat', { exact: true }).waitFor();
    // It would open behind the offer.
    await nanti.waitFor({ state: 'hidden' });
    await mapView(page);
    // The sheet gives way too, or the popup's buttons would lie behind it.
    const detail = (await page.getByRole('button', { name: 'Detail →' }).boundingBox())!;
    const laporanBaru = (await page.getByRole('button', { name: /^Laporan baru/ }).boundingBox())!;
    expect(detail.y + detail.height).toBeLessThan(laporanBaru.y);
    await press(page, 'Tutup');
    await nanti.waitFor();
    await mapView(page);
    expect(await tepiLembar(page)).toBeCloseTo(sedang, 0);
  },
  { as: 'YANTEK', at: null, map: true, motion: true, permissions: ['geolocation'] },
);
