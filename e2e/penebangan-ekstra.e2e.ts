import type { Page } from 'playwright-core';

import { ambilFoto, isiEksekusi, pilihOpsi } from './support/form-eksekusi';
import { jalanLaporan, sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { leadTo } from './support/router';
import { enterApp, press } from './support/steps';

async function isiTebang(page: Page): Promise<void> {
  await ambilFoto(page);
  await isiEksekusi(page);
  await pilihOpsi(page, 'Diameter Batang');
  await ambilFoto(page);
  await ambilFoto(page);
}

async function kirim(page: Page): Promise<void> {
  await press(page, 'Simpan & Kirim');
  await press(page, 'Lihat detail');
}

jalanLaporan({
  rute: 'penebangan-ekstra',
  role: 'HAR_ROW',
  ubin: 'Penebangan Ekstra',
  isi: isiTebang,
  kirim,
  foto: ['sebelum', 'sesudah', 'batang', 'collage'],
  async revisi(page) {
    await press(page, 'Edit & Ajukan Revisi');
    await page.getByRole('textbox', { name: 'Jumlah Pohon' }).fill('4');
    await press(page, /^Simpan/);
    await press(page, 'OK');
  },
  setelahRevisi: { jumlahPohon: 4 },
});

/** How a service crew whose account names no sub-ULP chooses one: in Batulengi there is none to choose. */
const TANPA_SUB_ULP: [ulp: string, subUlp: string, isi: (page: Page, subUlp: string) => Promise<void>][] = [
  ['Lawaro Kota', 'Lawaro Pesisir', (page, subUlp) => pilihOpsi(page, 'Sub ULP', subUlp)],
  ['Batulengi', 'Posko Enau', (page, subUlp) => page.getByRole('textbox', { name: 'Sub ULP' }).fill(subUlp)],
];

for (const [ulp, subUlp, isi] of TANPA_SUB_ULP) {
  journey(
    `a service crew of ${ulp} without a sub-ULP in its account reports felling for ${subUlp}`,
    async ({ server, officer, page }) => {
      const akun = [...server.state.accounts.values()].find(({ username }) => username === officer.username)!;
      Object.assign(akun, { ulp, subUlp: null });
      await enterApp(page, officer);
      await leadTo(page, '/penebangan-ekstra/create');
      await isiTebang(page);
      await page.getByText('Belum bisa dikirim: Sub-ULP wajib').waitFor();
      await isi(page, subUlp);
      await kirim(page);
      const laporan = () => server.state.laporan['penebangan-ekstra'].get(page.url().split('/').at(-1)!);
      await sampai(() => laporan()?.status === 'PENDING');
      expect(laporan()).toMatchObject({ ulp, subUlp });
    },
    // The open detail asks for the report before the server has it.
    { permissions: ['camera', 'geolocation'], refusals: true },
  );
}
