import type { Page } from 'playwright-core';

import type { Temuan } from '../server/features/temuan/temuan';
import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { accountOf, press } from './support/steps';

const diLembar = (page: Page, name: string | RegExp) => page.getByRole('dialog').getByRole('button', { name }).last();

async function kelola(page: Page, aksi: RegExp): Promise<void> {
  await press(page, /^Kelola sesi/);
  await diLembar(page, aksi).tap();
}

journey(
  'a team lead reads an officer’s patrol without a signal, and cancels, restores and reopens it, each once',
  async ({ server, context, page }) => {
    const temuanDari = (id: string) => {
      const hasil = new Set(server.state.inspeksiRutin.get(id)!.hasil.map((satu) => satu.id));
      return [...server.state.temuan.values()].filter(({ inspeksiHasilId }) => hasil.has(inspeksiHasilId ?? ''));
    };
    // Only these are cancelled with their patrol.
    const belumDiambil = (semua: readonly Temuan[]) =>
      semua.length > 0 && semua.every(({ status }) => status === 'OPEN');
    const petugas = accountOf(server, 'INSPEKSI');
    const sesi = [...server.state.inspeksiRutin.values()]
      .reverse()
      .find(
        ({ id, tier, status, createdByName }) =>
          tier === 1 && status === 'SELESAI' && createdByName === petugas.name && belumDiambil(temuanDari(id)),
      )!;
    const temuan = temuanDari(sesi.id);

    await page.goto(`/inspeksi-rutin/${sesi.id}`);
    await page.locator('[data-drawn=true]').first().waitFor();
    await page.getByRole('tab', { name: /^Rekap/ }).tap();
    await page.getByRole('button', { name: 'Detail hasil temuan' }).first().tap();
    await press(page, /^Lihat foto/);
    await page.getByText('Foto hasil').waitFor();

    await context.setOffline(true);
    await page.reload();
    await page.getByText(/^Salinan offline · tersimpan/).waitFor();
    expect(await page.getByRole('button', { name: /^(Kelola sesi|Tambah hasil)/ }).count()).toBe(0);
    await context.setOffline(false);

    await kelola(page, /^Batalkan sesi/);
    await page.getByPlaceholder(/^Alasan \(wajib\)/).fill('Salah penyulang');
    await diLembar(page, 'Batalkan sesi').dblclick();
    await page.getByText(/^Tersimpan — terkirim/).waitFor();
    await press(page, 'OK');
    await sampai(() => sesi.status === 'DIBATALKAN');
    expect(temuan.every(({ status }) => status === 'CANCELLED')).toBe(true);

    await press(page, 'Pulihkan sesi');
    await diLembar(page, 'Pulihkan sesi').tap();
    await sampai(() => sesi.status === 'SELESAI');
    await page.getByText('Selesai', { exact: true }).waitFor();

    await kelola(page, /^Buka lagi/);
    await page.getByPlaceholder('Alasan (wajib)').fill('Satu titik belum dicatat');
    await diLembar(page, 'Buka lagi sesi').tap();
    await sampai(() => sesi.status === 'AKTIF');
    await page.getByText('Aktif', { exact: true }).waitFor();
    expect(server.ledger.applied.map(({ type }) => type)).toEqual([
      'inspeksi_rutin.batal',
      'inspeksi_rutin.pulihkan',
      'inspeksi_rutin.lanjut',
    ]);
  },
  { as: 'TL_ULP', at: null, map: true },
);
