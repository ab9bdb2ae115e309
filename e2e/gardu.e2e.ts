import { garduDipantau, kolomCariGardu, pilihTab, tanpaCadanganGardu } from './support/gardu';
import { journey } from './support/journey';
import { press, secondTap } from './support/steps';

journey(
  'a substation is found and read without a signal, and its loads once that is back',
  async ({ server, context, page }) => {
    const gardu = garduDipantau(server);
    await tanpaCadanganGardu(context);
    await page.goto('/gardu');
    await page.getByText('KATEGORI BEBAN').waitFor();

    await context.setOffline(true);
    await page.goto('/gardu');
    await pilihTab(page, 'Rekap Data');
    await kolomCariGardu(page).fill(gardu.kodeGardu.toLowerCase());
    await page.getByText('1 gardu ditampilkan', { exact: true }).waitFor();
    await press(page, new RegExp(`^${gardu.kodeGardu}`));
    await page.getByText(gardu.noSeriTrafo!).waitFor();
    await pilihTab(page, 'Riwayat');
    await page.getByLabel(`Kapasitas (kVA): dari 100 menjadi ${gardu.kapasitas}`).waitFor();

    await context.setOffline(false);
    await pilihTab(page, 'Pengukuran');
    await page.getByText('SARAN PERBAIKAN').waitFor();
    await page.getByText(/^Siang · \d+ titik$/).waitFor();
    await pilihTab(page, 'Health Index');
    await page.getByText('5 dari 5 dinilai').waitFor();

    // A double tap goes back one screen, not two.
    expect(await secondTap(page.getByRole('button', { name: 'Kembali', exact: true }))).toBeNull();
    await page.getByText(/^Beban \d+ kVA \(\d+%\)$/).waitFor();
  },
  { as: 'TL_ULP', at: null },
);
