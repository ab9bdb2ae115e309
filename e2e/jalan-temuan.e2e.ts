import type { Page } from 'playwright-core';

import type { StandIn } from '../server';
import { tanggalWita } from '../server/demo/waktu';
import { signIn } from '../server/testing/client';
import { ambilFoto, pilihOpsi } from './support/form-eksekusi';
import { mulaiHasil, pilihKondisi, simpanHasil, tambahItem, tiangPada } from './support/form-hasil';
import { openModule, untilAllSent } from './support/home';
import { journey, type Journey } from './support/journey';
import { leadTo } from './support/router';
import { accountOf, pilihPeriode, press, pressUntil } from './support/steps';

/** The demo's patrols have stayed away from it for more than 90 days. */
const JALUR = { penyulang: 'Anggrek', zona: 'Zona 3', segmen: 'Simpang Tiga Cemara' };
const CATATAN = 'Dahan menyentuh fasa R.';

const diLembar = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name }).last();

/** From the inspector's queue to the sheet that starts a patrol of the segment. */
async function pilihSegmen(page: Page): Promise<void> {
  await press(page, /^Segmen, \d+$/);
  await segmenJatuhTempo(page).tap();
  await press(page, 'Mulai patroli');
}
const segmenJatuhTempo = (page: Page) =>
  page.getByRole('button', { name: /^Simpang Tiga Cemara Lewat jatuh tempo \d+ hari.*Anggrek · Zona 3/ });

/** Goes on patrol without a signal and finds a tree. The page is killed before the signal returns. Returns the finding. */
async function patroli({ server, context, page }: Journey) {
  await pilihSegmen(page);
  await press(page, 'Perbarui data offline');
  await page.getByText('Siap dipakai tanpa sinyal', { exact: true }).waitFor();
  await context.setOffline(true);
  await page.goto('/');
  await pilihSegmen(page);
  await press(page, 'Mulai sesi');
  await mulaiHasil(page, tiangPada(server, JALUR));
  await pilihKondisi(page, 'Terdapat temuan');
  await tambahItem(page, 'Pohon');
  await page.getByRole('textbox', { name: 'Uraian temuan' }).fill(CATATAN);
  await simpanHasil(page);
  await press(page, 'Selesai sesi');
  await diLembar(page, 'Selesai sesi').tap();
  await page.waitForURL((url) => !url.pathname.endsWith('/sesi'));
  await page.close();

  const lagi = await context.newPage();
  await lagi.goto('/');
  await press(lagi, /^Segmen, \d+$/);
  await segmenJatuhTempo(lagi).waitFor({ state: 'hidden' });
  await context.setOffline(false);
  await untilAllSent(lagi);
  await lagi.close();
  return [...server.state.temuan.values()].find(({ deskripsi }) => deskripsi === CATATAN)!;
}

/** Takes the work from the queue without a signal, and reports it. */
async function tebang(page: Page): Promise<void> {
  const context = page.context();
  await page.goto('/');
  const tugas = page.getByRole('button', { name: /^1 Pohon.*Simpang Tiga Cemara · Anggrek · Zona 3/ });
  await tugas.waitFor();
  // The greeting gives way to what isn't ready for work without a signal.
  await page.getByText(/^Selamat /).waitFor();
  await context.setOffline(true);
  await tugas.tap();
  await press(page, 'Mulai');
  await ambilFoto(page);
  await pilihOpsi(page, 'Jenis Pohon', 'Mangga');
  await page.getByRole('checkbox', { name: 'Cuaca Cerah' }).tap();
  await ambilFoto(page);
  await pressUntil(page, 'Simpan & Kirim', page.getByText(/^Terkirim otomatis saat ada sinyal/));
  await context.setOffline(false);
  await untilAllSent(page);
}

/** How many trees of this year the feeder's book counts. */
async function pohonBuku(server: StandIn): Promise<number> {
  const kirim = await signIn(server, accountOf(server, 'TL_ULP').username);
  const tahun = tanggalWita(Date.now()).slice(0, 4);
  const { body } = await kirim(`GET /api/buku-penyulang?penyulang=ANGGREK&dari=${tahun}-01-01`);
  return (body as { row: { pohon: number } }).row.pohon;
}

/** How many findings the open summary calls done. */
async function temuanSelesai(page: Page): Promise<number> {
  const pola = /terselesaikan \(([\d.]+) dari/;
  return Number(pola.exec(await page.getByText(pola).innerText())![1]!.replace('.', ''));
}

journey(
  'a tree goes from the patrol that finds it to the crew that cuts it, and counts once for everybody',
  async (jalan) => {
    const { server, secondPhone } = jalan;
    const pohon = await pohonBuku(server);
    const [temuan, pemimpin, penebang] = await Promise.all([
      patroli(jalan),
      secondPhone('TL_ULP'),
      secondPhone('HAR_ROW'),
    ]);

    await pemimpin.goto('/');
    await openModule(pemimpin, 'Ringkasan');
    const selesai = await temuanSelesai(pemimpin);
    // A young year has no old findings yet.
    await pilihPeriode(pemimpin, '2 Tahun');
    await press(pemimpin, /^(Kritis|Perhatian): .* temuan berumur/);
    await pemimpin.getByRole('tab', { name: 'Rekap Data' }).tap();
    await pemimpin
      .getByRole('button', { name: /^Simpang Tiga Cemara Open Pohon.*Fajar Nugroho/ })
      .first()
      .tap();
    await pemimpin.getByText(temuan.idLaporan).first().waitFor();
    await press(pemimpin, 'Buat Work Order');
    await pemimpin.getByRole('radio', { name: /^Eksekusi ROW/ }).tap();
    await press(pemimpin, `Tambah ${CATATAN}`);
    await press(pemimpin, 'Buat WO');
    await press(pemimpin, 'OK');

    await tebang(penebang);
    const wo = [...server.state.workOrder.values()].find(({ temuanId }) => temuanId === temuan.id)!;
    const laporan = [...server.state.laporan['eksekusi-row'].values()].find(({ temuanId }) => temuanId === temuan.id)!;
    await pemimpin.goto('/');
    await press(pemimpin, /^Notifikasi, \d+ belum dibaca$/);
    await press(pemimpin, new RegExp(`^Belum dibaca\\. Menunggu persetujuan.*${laporan.idLaporan}`));
    await press(pemimpin, 'Setujui');
    await press(pemimpin, 'Lanjut');
    await press(pemimpin, 'OK');
    expect([temuan.status, wo.status]).toEqual(['CLOSED', 'CLOSED']);

    await leadTo(pemimpin, '/');
    await openModule(pemimpin, 'Ringkasan');
    await pemimpin.getByText(`(${(selesai + 1).toLocaleString('id-ID')} dari`).waitFor();
    await press(pemimpin, 'Kembali');
    await openModule(pemimpin, 'Buku Penyulang');
    await press(pemimpin, /^Anggrek/);
    await pemimpin
      .getByText(`ROW ${(pohon + 1).toLocaleString('id-ID')} · P0`)
      .first()
      .waitFor();
    await press(penebang, 'Tampilkan tombol peta');
    await press(penebang, 'Penilaian kinerja');
    await press(penebang, /^Peringkat \d+, Lawaro Kota/);
    await penebang.getByText(laporan.idLaporan).first().waitFor();
    expect(await penebang.getByText(laporan.idLaporan).count()).toBe(1);
  },
  // The running patrol is asked for before the server has it.
  { as: 'INSPEKSI', permissions: ['camera', 'geolocation'], firstTry: true, refusals: true },
);
