import type { Page } from 'playwright-core';

import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { ABOVE_KEYBOARD } from './support/phone';
import { takePhoto, takePhotoTwice } from './support/photo';
import { leadTo } from './support/router';
import { press } from './support/steps';

const PEMIMPIN = {
  as: 'TL_ULP' as const,
  permissions: ['camera', 'geolocation'],
  // An open detail asks for its outage also while the server doesn't have it yet.
  refusals: true,
};

const arus = (page: Page, fasa: string) => page.getByLabel(`Arus fasa ${fasa} (Ampere)`);

journey(
  'an outage recorded and changed without a signal outlives the page, and arrives once with both photos',
  async ({ server, context, page }) => {
    const sebelumnya = server.state.gangguan.size;
    await page.getByText('Pilih kategori').waitFor();
    // The phone has the lines near the officer by now.
    await page.getByText('→ Anggrek → Zona 1').first().waitFor();
    await context.setOffline(true);
    await press(page, 'Kategori gangguan');
    await press(page, 'Pohon');
    await page.getByRole('checkbox', { name: 'OCR IS' }).tap();
    for (const fasa of ['R', 'S', 'T', 'N']) await arus(page, fasa).fill('10');
    await press(page, 'Ambil foto Eviden Temuan Gangguan');
    await takePhoto(page);
    await press(page, 'Ambil foto Eviden Tindak Lanjut');
    expect(await takePhotoTwice(page)).toBeNull();
    await page.getByText('→ Anggrek → Zona 1').first().tap();
    await press(page, 'Simpan Gangguan');
    await page.getByText('Catat · menunggu kirim').waitFor();
    const id = page.url().split('/').at(-1)!;

    await press(page, 'Ubah');
    // Text that is typed before the form has its values would be added to them.
    await page.locator('input[value="10"]').first().waitFor();
    await arus(page, 'R').fill('700');
    await press(page, 'Simpan Perubahan');
    await page.getByText('700 A').waitFor();
    await page.close();

    const lagi = await context.newPage();
    await lagi.goto('/gangguan');
    await lagi.getByText('Menunggu sinkronisasi…').filter({ visible: true }).first().tap();
    await lagi.getByText('Antre', { exact: true }).nth(1).waitFor();
    expect(server.state.gangguan.has(id)).toBe(false);

    await context.setOffline(false);
    const gangguan = () => server.state.gangguan.get(id);
    await sampai(() => gangguan()?.fotoEvidenUrls.length === 1 && gangguan()?.fotoTindakLanjutUrls.length === 1);
    expect(server.state.gangguan.size).toBe(sebelumnya + 1);
    expect(gangguan()).toMatchObject({ arusR: 700, arusS: 10, penyulang: 'Anggrek' });
  },
  { ...PEMIMPIN, at: '/gangguan/create' },
);

journey(
  'a late outage of the spreadsheet gets its photo and leaves the list, and another one is cancelled',
  async ({ server, page }) => {
    const telat = [...server.state.gangguan.values()].filter(
      ({ ulp, sumber, status, evidenPertamaAt }) =>
        ulp === 'Lawaro Kota' && sumber === 'SPREADSHEET' && status === 'AKTIF' && !evidenPertamaAt,
    );
    const [satu, lain] = telat as [(typeof telat)[number], (typeof telat)[number]];
    await page.goto(`/gangguan/${satu.id}`);
    await press(page, 'Tambah Eviden');
    await page.getByText(/^Data kejadian berasal dari spreadsheet/).waitFor();
    await press(page, 'Ambil foto Eviden Temuan Gangguan');
    await takePhoto(page);
    await press(page, 'Simpan Perubahan');
    await sampai(() => satu.fotoEvidenUrls.length === 1);

    await leadTo(page, `/gangguan/${lain.id}`);
    await press(page, 'Batalkan');
    await page.getByRole('textbox', { name: 'Alasan' }).fill('Tercatat dua kali');
    await page.setViewportSize(ABOVE_KEYBOARD);
    await press(page, 'Batalkan kejadian');
    await sampai(() => lain.status === 'DIBATALKAN');
    expect(lain.alasanBatal).toBe('Tercatat dua kali');
  },
  { ...PEMIMPIN, at: null },
);
