import type { Page } from 'playwright-core';

import { untilHome } from './support/home';
import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { takePhoto } from './support/photo';
import { leadTo } from './support/router';
import { press } from './support/steps';

const PEMIMPIN = { as: 'TL_ULP' as const, permissions: ['camera', 'geolocation'], refusals: true };

async function pilih(page: Page, baris: string, opsi: string): Promise<void> {
  await page.getByRole('button', { name: new RegExp(`^${baris}`) }).tap();
  const lembar = page.getByRole('dialog');
  await lembar.getByRole('button', { name: opsi, exact: true }).first().tap();
  await lembar.waitFor({ state: 'hidden' });
}

/** All that a new request needs beside its photos. */
async function isiGarduBaru(page: Page, kode: string): Promise<void> {
  await page.getByLabel('Kode Gardu', { exact: true }).fill(kode);
  await pilih(page, 'Sub-ULP', 'Lawaro Utara');
  await pilih(page, 'Penyulang', 'Anggrek');
  await pilih(page, 'Zona', 'Zona 1');
  await page.getByRole('button', { name: /^Segmen/ }).tap();
  const lembar = page.getByRole('dialog');
  await lembar.getByRole('button').filter({ hasText: /\S/ }).nth(1).tap();
  await lembar.waitFor({ state: 'hidden' });
  await pilih(page, 'Jenis', 'Portal');
  await pilih(page, 'Merk', 'Arunika');
  await press(page, 'Tambah Kapasitas (kVA)');
  await page.getByRole('radio', { name: '3', exact: true }).tap();
  await press(page, 'Tambah Tap');
  await pilih(page, 'Tahun', '2024');
  await page.getByLabel('No Seri Trafo', { exact: true }).fill('26123');
  await page.getByRole('radio', { name: 'Kanan', exact: true }).tap();
  await page.getByRole('radio', { name: 'JMK', exact: true }).tap();
  await pilih(page, 'Status Operasi', 'aktif');
  await pilih(page, 'Status Gardu', 'verified');
  await page.getByLabel('Alamat', { exact: true }).fill('Jl. Kenari No. 9');
  await press(page, 'Ambil GPS');
  await page.locator('input[value="-0.975200"]').waitFor();
}

async function potretSemua(page: Page): Promise<void> {
  for (let sisa = 5; sisa > 0; sisa--) {
    await page
      .getByRole('button', { name: /^Tambah: / })
      .first()
      .tap();
    await takePhoto(page);
  }
}

journey(
  'a new substation without a signal stays a draft, sends its photos later, is refused, revised and joins the register',
  async ({ server, officer, context, page, secondPhone }) => {
    const kode = 'LWK9777';
    await isiGarduBaru(page, kode);
    await context.setOffline(true);
    await potretSemua(page);
    await press(page, 'Kirim untuk Verifikasi');
    await page.getByText('Belum terkirim', { exact: true }).waitFor();
    await page.getByText(/^5 foto belum bisa diunggah|5 foto belum bisa diunggah/).waitFor();
    await page.close();

    const lagi = await context.newPage();
    await context.setOffline(false);
    await lagi.goto('/');
    const pengajuan = () =>
      [...server.state.pengajuanGardu.create.values()].find(({ kodeGardu }) => kodeGardu === kode);
    await sampai(() => pengajuan() !== undefined);
    const { id } = pengajuan()!;
    // The app sends before it has a screen, and a step to another one would then be lost.
    await untilHome(lagi, officer);
    await leadTo(lagi, `/gardu/tambah/${id}`);
    await press(lagi, 'Edit Draft');
    await lagi.locator(`input[value="${kode}"]`).waitFor();
    await lagi.getByText('5 dari 5 jenis terisi').waitFor();
    await press(lagi, 'Kirim untuk Verifikasi');
    await sampai(() => pengajuan()!.status === 'PENDING');
    await press(lagi, 'OK');

    const pemutus = await secondPhone('TL_UP3');
    await pemutus.goto(`/gardu/persetujuan/create/${id}`);
    await press(pemutus, 'Tolak');
    await pemutus.getByLabel('Alasan', { exact: true }).fill('Nameplate tidak terbaca.');
    await press(pemutus, 'Tolak Request');
    await sampai(() => pengajuan()!.status === 'REJECT');
    await press(pemutus, 'OK');

    await leadTo(lagi, `/gardu/tambah/${id}`);
    await press(lagi, 'Ajukan Revisi');
    await lagi.locator(`input[value="${kode}"]`).waitFor();
    await lagi.getByRole('button', { name: 'Tambah Gardu', exact: true }).first().tap();
    await takePhoto(lagi);
    await press(lagi, 'Kirim Revisi');
    await sampai(() => pengajuan()!.status === 'REVISION' && pengajuan()!.eviden[0]!.fotoUrls.length === 2);

    await leadTo(pemutus, `/gardu/persetujuan/create/${id}`);
    await press(pemutus, 'Setujui');
    await press(pemutus, 'Ya, setujui');
    await sampai(() => pengajuan()!.status === 'CLOSED');
    expect(pengajuan()!.eviden.map(({ fotoUrls }) => fotoUrls.length)).toEqual([2, 1, 1, 1, 1]);
    expect([...server.state.gardu.values()].filter(({ kodeGardu }) => kodeGardu === kode)).toHaveLength(1);
    await lagi.goto('/gardu');
    await lagi.getByRole('tab', { name: 'Rekap Data' }).tap();
    await lagi.getByPlaceholder(/^Cari kode, alamat/).fill(kode);
    await lagi.getByText(kode).first().waitFor();
  },
  { ...PEMIMPIN, at: '/gardu/tambah/buat' },
);

journey(
  'a change from the picker goes without a signal, marks its one field, and keeps the photos of the substation',
  async ({ server, context, page, secondPhone }) => {
    const gardu = [...server.state.gardu.values()].find(
      ({ ulp, eviden, kapasitas }) => ulp === 'Lawaro Kota' && eviden.length > 0 && kapasitas === 100,
    )!;
    await page.getByPlaceholder('Cari kode, alamat, atau penyulang').fill(gardu.kodeGardu);
    await page.getByText(`1 gardu cocok dengan "${gardu.kodeGardu}"`).waitFor();
    await page.getByRole('button', { name: new RegExp(gardu.kodeGardu) }).tap();
    await page.getByRole('textbox', { name: 'Kode Gardu' }).waitFor();
    await context.setOffline(true);
    await press(page, 'Tambah Kapasitas (kVA)');
    await press(page, 'Simpan Draf');
    await press(page, 'OK');
    await context.setOffline(false);
    const pengajuan = () =>
      [...server.state.pengajuanGardu.update.values()].filter(
        ({ targetAsetGarduId, status }) => targetAsetGarduId === gardu.id && status !== 'CLOSED',
      );
    await sampai(() => pengajuan().length > 0);
    expect(pengajuan()).toHaveLength(1);
    const [satu] = pengajuan();
    expect(satu!.payload.kapasitas).toBe(160);
    expect(satu!.eviden).toEqual(gardu.eviden);

    satu!.status = 'PENDING';
    const pemutus = await secondPhone('TL_UP3');
    await pemutus.goto(`/gardu/persetujuan/update/${satu!.id}`);
    await pemutus.getByLabel('Kapasitas (kVA): 160, berubah').waitFor();
    expect(await pemutus.getByLabel(/, berubah$/).count()).toBe(1);
    await press(pemutus, 'Setujui');
    await press(pemutus, 'Ya, setujui');
    await sampai(() => server.state.gardu.get(gardu.id)!.kapasitas === 160);
    expect(server.state.gardu.get(gardu.id)!.eviden).toEqual(gardu.eviden);
  },
  { ...PEMIMPIN, at: '/gardu/update/pilih' },
);
