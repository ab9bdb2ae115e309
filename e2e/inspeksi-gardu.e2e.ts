import {
  berdiriDi,
  fotoAlat,
  garduInspeksi,
  komponen,
  nilai,
  pilihTerdekat,
  tambahTemuan,
  ukurSaja,
} from './support/form-inspeksi';
import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { ABOVE_KEYBOARD } from './support/phone';
import { leadTo } from './support/router';
import { press, untilStored } from './support/steps';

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
    await leadTo(page, `${RUTE}/catat?tier=1`);
    await pilihTerdekat(page, gardu);
    await page.getByText(/— bukti hadir di lokasi\.$/).waitFor();
    for (const label of KOMPONEN) await nilai(page, label, label === 'Trafo' ? 'Temuan' : 'Baik');
    await page.getByText('Belum bisa disimpan: tambahkan item temuan Trafo').waitFor();
    // A camera that is just closing must not take the next field's focus away.
    await press(page, 'Ganti foto Trafo');
    await press(page, 'Tutup kamera');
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
    await lagi.getByText('Bukti hadir: di lokasi gardu.').waitFor();
    await lagi.getByText(/^IGD-/).filter({ visible: true }).first().waitFor();
    expect(server.state.inspeksiGardu.size).toBe(sebelumnya + 1);
    const inspeksi = [...server.state.inspeksiGardu.values()].at(-1)!;
    await sampai(() => inspeksi.komponen!.every(({ fotoUrl }) => fotoUrl));
    const temuan = [...server.state.temuan.values()].filter(({ inspeksiAsal }) => inspeksiAsal?.id === inspeksi.id);
    expect(temuan).toMatchObject([{ komponen: 'TRAFO', items: [{ jumlah: 1 }], fotoUrls: [expect.any(String)] }]);
  },
  INSPEKTOR,
);

journey(
  'a measured inspection is corrected by the team lead after a refusal, and cancelled without a signal',
  async ({ server, context, page, secondPhone }) => {
    const gardu = garduInspeksi(server);
    await page.goto(`${RUTE}/catat?tier=2&asetGarduId=${gardu.id}`);
    await page.waitForFunction(() => localStorage.getItem('inspeksi-tier:ambang:v1') !== null);
    await context.setOffline(true);
    await page.goto(`${RUTE}/catat?tier=2&asetGarduId=${gardu.id}`);
    // By the limits that are built into the app, 57 degrees would be normal.
    await ukurSaja(page, 'Trafo', '57');
    await komponen(page, 'Trafo').getByText('Jadi temuan').waitFor();
    await tambahTemuan(page, 'Trafo');
    await fotoAlat(page, 'red');
    await press(page, 'Simpan laporan');
    await page.getByRole('tab', { name: 'Rekap' }).waitFor();
    await context.setOffline(false);
    await sampai(() => server.ledger.photos.length === 1);
    const inspeksi = [...server.state.inspeksiGardu.values()].at(-1)!;
    const ukur = () => inspeksi.komponen!.find((satu) => satu.komponen === 'TRAFO')!.pengukuran![0]!;
    expect(ukur()).toMatchObject({ tingkat: 'WASPADA', fotoUrls: [expect.any(String)] });
    const [fotoPertama] = ukur().fotoUrls;

    const pemimpin = await secondPhone('TL_ULP');
    await pemimpin.goto(`${RUTE}/${inspeksi.id}`);
    async function isiKoreksi(suhu: string, warna: string): Promise<void> {
      await press(pemimpin, 'Koreksi');
      await pemimpin.getByLabel('Suhu titik').fill(suhu);
      await fotoAlat(pemimpin, warna);
      await pemimpin.getByLabel('Alasan koreksi').fill('Salah baca layar');
    }
    await isiKoreksi('70', 'blue');
    inspeksi.isiTertutup = true;
    await press(pemimpin, 'Simpan koreksi');
    await pemimpin.getByText(/^Isi laporan ini tertutup — lihat Status Sinkronisasi/).waitFor();
    inspeksi.isiTertutup = false;

    await leadTo(pemimpin, `${RUTE}/${inspeksi.id}`);
    await isiKoreksi('80', 'green');
    await press(pemimpin, 'Simpan koreksi');
    await sampai(() => ukur().fotoUrls.length === 2);
    expect(ukur()).toMatchObject({ suhuTitikC: 80, tingkat: 'KRITIS' });
    expect(ukur().fotoUrls[0]).toBe(fotoPertama);

    await pemimpin.getByRole('button', { name: 'Batalkan', exact: true }).waitFor();
    await pemimpin.context().setOffline(true);
    await press(pemimpin, 'Batalkan');
    await pemimpin.getByLabel('Alasan', { exact: true }).fill('Tercatat dua kali');
    await pemimpin.setViewportSize(ABOVE_KEYBOARD);
    await press(pemimpin, 'Batalkan laporan');
    await pemimpin.getByText(/^Pembatalan menunggu terkirim\./).waitFor();
    const konteks = pemimpin.context();
    await pemimpin.close();
    const lagi = await konteks.newPage();
    await lagi.goto(`${RUTE}/${inspeksi.id}`);
    await lagi.getByText('Laporan dibatalkan', { exact: true }).waitFor();
    expect(inspeksi.status).toBe('AKTIF');
    await konteks.setOffline(false);
    await sampai(() => inspeksi.status === 'DIBATALKAN');
    expect(inspeksi.alasanBatal).toBe('Tercatat dua kali');
  },
  { ...INSPEKTOR, at: null },
);
