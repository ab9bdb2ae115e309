import type { Page } from 'playwright-core';

import { pelapor } from '../server/testing/laporan';
import { mulaiPekerjaan, potret } from './support/form-pemeliharaan';
import { openSettings } from './support/home';
import { sampai } from './support/jalan-laporan';
import { journey, type Journey } from './support/journey';
import { ABOVE_KEYBOARD } from './support/phone';
import { leadTo } from './support/router';
import { accountOf, press } from './support/steps';

const KAMERA = { permissions: ['camera', 'geolocation'] };

/** Finds one task in the box by its code, which its card shows before the kind of work. */
async function cariTugas(page: Page, kode: string) {
  await page.getByPlaceholder('Cari kode, objek, wilayah, jenis…').fill(kode);
  const kartu = page.getByLabel(new RegExp(` ${kode}, `));
  await kartu.first().waitFor();
  return kartu.first();
}

journey(
  'proposals become work orders: one is reported without a signal, corrected and approved, the other is refused and cancelled',
  async ({ server, context, page, secondPhone }) => {
    const pemimpin = await secondPhone('TL_ULP');
    await pemimpin.goto('/work-order/usulan');
    const lama = new Set(server.state.workOrder.keys());
    await press(pemimpin, 'Pilih beberapa gardu sejenis');
    const usulan = pemimpin.getByRole('checkbox', { name: /^Usulan Pemeliharaan/ });
    await usulan.nth(0).tap();
    await usulan.nth(1).tap();
    await press(pemimpin, 'Buat 2 WO');
    await pemimpin.getByText('Dari usulan pengukuran · satu WO per gardu').waitFor();
    // Proposals that are sent untouched at once are asked about, as after a double tap.
    await pemimpin.getByRole('textbox', { name: 'Catatan untuk Pelaksana' }).fill('Periksa bersama nameplate');
    await press(pemimpin, 'Buat 2 WO');
    await pemimpin.getByText('2 Work Order dibuat').waitFor();
    await press(pemimpin, 'OK');
    const [satu, dua] = [...server.state.workOrder.values()].filter(({ id }) => !lama.has(id));

    await page.goto('/work-order');
    await (await cariTugas(page, satu!.kode)).tap();
    await page.getByRole('button', { name: 'Mulai Kerjakan' }).waitFor();
    await context.setOffline(true);
    await page.reload();
    await page.getByText(/^Data tersimpan di HP/).waitFor();
    await leadTo(page, '/work-order');
    await (await cariTugas(page, satu!.kode)).tap();
    await press(page, 'Mulai Kerjakan');
    await page.getByText(`Dari Work Order ${satu!.kode}`).waitFor();
    await mulaiPekerjaan(page, 'NH fuse');
    await press(page, 'Simpan item');
    await potret(page, 'Foto Sebelum');
    await potret(page, 'Foto Sesudah');
    await press(page, 'Simpan & Ajukan');
    await page.getByText('Laporan belum terkirim').waitFor();

    await page.close();
    const petugas = await context.newPage();
    await petugas.goto(`/work-order/${satu!.id}`);
    await petugas.getByText('Laporan menunggu terkirim').waitFor();
    await petugas.getByText('Laporan Anda tersimpan di HP ini dan menunggu terkirim.').waitFor();
    expect(await petugas.getByRole('button', { name: /^(Mulai Kerjakan|Tolak)$/ }).count()).toBe(0);
    await context.setOffline(false);
    await sampai(() => satu!.status === 'PENDING');
    await petugas.getByText('Menunggu persetujuan TL').waitFor();

    const laporan = [...server.state.laporan['pemeliharaan-gardu'].values()].find(
      ({ workOrderId }) => workOrderId === satu!.id,
    )!;
    const { putuskan } = await pelapor(server, accountOf(server, 'TL_ULP').username, 'pemeliharaan-gardu');
    await putuskan(laporan.id, 'reject', 'Nameplate belum difoto.');
    await leadTo(petugas, `/work-order/${satu!.id}`);
    await petugas.getByText('Nameplate belum difoto.').first().waitFor();
    await press(petugas, 'Perbaiki Laporan');
    await petugas.getByRole('group', { name: 'ITEM #1' }).waitFor();
    await petugas.getByRole('textbox', { name: 'Keterangan', exact: true }).fill('Nameplate sudah tidak terbaca.');
    await press(petugas, 'Simpan & Kirim Revisi');
    await sampai(() => satu!.status === 'REVISION');
    await putuskan(laporan.id, 'approve');

    // The form still has to close: its step back would end the next navigation.
    await petugas.waitForURL((url) => !url.pathname.endsWith('/create'));
    await leadTo(petugas, `/work-order/${dua!.id}`);
    await press(petugas, 'Tolak');
    await petugas.getByLabel('Alasan', { exact: true }).fill('Butuh pemadaman.');
    await press(petugas, 'Tolak WO');
    await petugas.getByText('Work Order ditolak', { exact: true }).waitFor();

    await leadTo(pemimpin, '/work-order');
    await cariTugas(pemimpin, dua!.kode);
    await press(pemimpin, 'Pilih banyak tugas untuk aksi massal');
    await (await cariTugas(pemimpin, dua!.kode)).tap();
    await press(pemimpin, 'Batalkan WO (1)');
    await pemimpin.getByLabel('Alasan pembatalan').fill('Dijadwalkan ulang');
    await pemimpin.setViewportSize(ABOVE_KEYBOARD);
    await press(pemimpin, 'Batalkan 1 WO');
    await sampai(() => dua!.status === 'CANCELLED');

    await pemimpin.goto('/wo-gardu');
    await pemimpin.getByRole('tab', { name: 'Rekap Data' }).tap();
    await pemimpin.getByPlaceholder('Cari kode, gardu, segmen, catatan…').fill(satu!.kode);
    await pemimpin.getByLabel(`${satu!.kode}, Selesai`).waitFor();
  },
  // The open detail asks for the report before the server has it.
  { ...KAMERA, as: 'HAR_KONSTRUKSI', at: null, refusals: true },
);

journey(
  'reports that were sent back are corrected without a signal from their work orders, also one that this phone never had',
  async ({ server, officer, context, page }) => {
    const petugas = [...server.state.accounts.values()].find(({ username }) => username === officer.username)!;
    const [dikenal, asing] = [...server.state.laporan['pemeliharaan-gardu'].values()].filter(
      ({ workOrderId, status, ulp }) =>
        status === 'PENDING' && ulp === petugas.ulp && server.state.workOrder.get(workOrderId as string),
    );
    for (const laporan of [dikenal!, asing!]) Object.assign(laporan, { createdBy: petugas.id });
    // The phone takes all tasks along, one after the other.
    const dicari = [dikenal!, asing!].map(({ workOrderId }) => workOrderId);
    for (const id of [...server.state.workOrder.keys()]) if (!dicari.includes(id)) server.state.workOrder.delete(id);
    server.state.temuan.clear();
    await page.goto(`/pemeliharaan-gardu/${dikenal!.id}`);
    await page.getByText(dikenal!.idLaporan).first().waitFor();
    const { putuskan } = await pelapor(server, accountOf(server, 'TL_ULP').username, 'pemeliharaan-gardu');
    for (const { id } of [dikenal!, asing!]) await putuskan(id, 'reject', 'Nameplate belum difoto.');

    // He is on another screen when his tasks come.
    server.fail({ path: '/api/kotak-tugas', how: { lateMs: 5000 } });
    await leadTo(page, '/');
    await openSettings(page);
    await page.getByText('Siap', { exact: true }).waitFor();
    await context.setOffline(true);
    for (const { workOrderId } of [dikenal!, asing!]) {
      await page.goto(`/work-order/${String(workOrderId)}`);
      await press(page, 'Perbaiki Laporan');
      await page.getByRole('group', { name: 'ITEM #1' }).waitFor();
      await page.getByRole('textbox', { name: 'Keterangan', exact: true }).fill('Nameplate sudah tidak terbaca.');
      await press(page, 'Simpan & Kirim Revisi');
      await page.getByText('Laporan menunggu terkirim').waitFor();
    }
    await context.setOffline(false);
    await sampai(() => [dikenal!, asing!].every(({ status }) => status === 'REVISION'));
    expect([dikenal, asing]).toMatchObject(Array(2).fill({ keterangan: 'Nameplate sudah tidak terbaca.' }));
  },
  // What the phone has listed before is gone from the server.
  { as: 'HAR_KONSTRUKSI', at: null, refusals: true },
);

async function bawaTugas({ server, context, page }: Journey): Promise<void> {
  await page.goto('/work-order');
  const kartu = page.getByRole('button', { name: /^Eksekusi ROW/ }).filter({ hasText: 'Siap offline' });
  await kartu.first().waitFor();
  const [, kode] = /(WO-\S+),/.exec((await kartu.first().getAttribute('aria-label'))!)!;
  const wo = [...server.state.workOrder.values()].find((satu) => satu.kode === kode)!;
  const temuan = server.state.temuan.get(wo.temuanId!)!;

  await context.setOffline(true);
  await page.goto(`/temuan/${temuan.id}`);
  await page.getByText(temuan.idLaporan).first().waitFor();
  await page.waitForFunction(() =>
    [...document.images].some(({ src, naturalWidth }) => src.startsWith('blob:') && naturalWidth > 0),
  );
  await leadTo(page, `/eksekusi-row/create?fromTemuan=${temuan.id}`);
  await page
    .getByText(temuan.segmen as string)
    .first()
    .waitFor();
}

journey('an officer takes the findings of the task box along, and reports one without a signal', bawaTugas, {
  as: 'HAR_ROW',
  at: null,
});
