import { berdiriDi, garduInspeksi, nilai, pilihTerdekat, tambahTemuan } from './support/form-inspeksi';
import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { untilStored } from './support/steps';

const RUTE = '/inspeksi-gardu-laporan';
const INSPEKTOR = {
  as: 'INSPEKSI' as const,
  permissions: ['camera', 'geolocation'],
  // An open detail asks for its inspection also while the server doesn't have it yet.
  refusals: true,
};
const KOMPONEN = ['Gardu', 'FCO', 'Arrester', 'Trafo', 'PHB-TR'];

journey(
  'an inspection made without a signal and saved with two taps outlives the page, and arrives once',
  async ({ server, context, page }) => {
    const gardu = garduInspeksi(server);
    const sebelumnya = server.state.inspeksiGardu.size;
    await untilStored(page);
    await berdiriDi(page, gardu);
    await context.setOffline(true);
    await page.goto(`${RUTE}/catat?tier=1`);
    await pilihTerdekat(page, gardu);
    await page.getByText(/— bukti hadir di lokasi\.$/).waitFor();
    for (const label of KOMPONEN) await nilai(page, label, label === 'Trafo' ? 'Temuan' : 'Baik');
    await page.getByText('Belum bisa disimpan: tambahkan item temuan Trafo').waitFor();
    await tambahTemuan(page, 'Trafo');
    await page.getByRole('button', { name: 'Simpan laporan', disabled: false }).evaluate((tombol: HTMLElement) => {
      tombol.click();
      tombol.click();
    });
    await page.getByRole('tab', { name: 'Rekap' }).waitFor();
    await page.close();

    const lagi = await context.newPage();
    await lagi.goto(`${RUTE}?tier=1`);
    await lagi.getByRole('tab', { name: 'Rekap' }).tap();
    await lagi.getByText('Menunggu kirim', { exact: true }).filter({ visible: true }).tap();
    await lagi.getByText('Antre', { exact: true }).nth(4).waitFor();
    expect(await lagi.getByText('Antre', { exact: true }).count()).toBe(5);
    expect(await lagi.getByRole('button', { name: /^(Koreksi|Batalkan)/ }).count()).toBe(0);

    await context.setOffline(false);
    await lagi.getByText('Bukti hadir: di lokasi gardu.').waitFor({ timeout: 60_000 });
    await lagi.getByText(/^IGD-/).filter({ visible: true }).first().waitFor();
    expect(server.state.inspeksiGardu.size).toBe(sebelumnya + 1);
    const inspeksi = [...server.state.inspeksiGardu.values()].at(-1)!;
    await sampai(() => inspeksi.komponen!.every(({ fotoUrl }) => fotoUrl));
    const temuan = [...server.state.temuan.values()].filter(({ inspeksiAsal }) => inspeksiAsal?.id === inspeksi.id);
    expect(temuan).toMatchObject([{ komponen: 'TRAFO', items: [{ jumlah: 1 }], fotoUrls: [expect.any(String)] }]);
  },
  INSPEKTOR,
);
