import type { Locator, Page } from 'playwright-core';

import { berdiriDi } from './support/form-inspeksi';
import { pilihGardu } from './support/form-pemeliharaan';
import { fotoBacaan, isiBacaan, kolomBacaan, LABEL_FASE, pilihFotoPolos, pilihSegmen } from './support/form-pengukuran';
import { pilihTab } from './support/gardu';
import { untilAllSent } from './support/home';
import { jalanLaporan, sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { leadTo } from './support/router';
import { watchPage } from './support/settle';
import { press, pressUntil } from './support/steps';

const BADGE = [1, 2].flatMap((nomor) => LABEL_FASE.map((label) => `J${nomor} · ${label.toUpperCase()}`));

/** All photos but the first are plain greys from the gallery. Its shade tells which place a photo was meant for. */
const LANGKAH_ABU = 20;

const fotoAbu = (page: Page, tempat: number) => pilihFotoPolos(page, `rgb(${`${tempat * LANGKAH_ABU} `.repeat(3)})`);

/** Waits until a cell of the detail has drawn the grey that was meant for this place. */
async function sampaiAbu(sel: Locator, tempat: number): Promise<void> {
  await sel.scrollIntoViewIfNeeded();
  await sel.page().waitForFunction(
    ({ kotak, abu, selisih }) =>
      [...kotak.querySelectorAll('img')].some((gambar) => {
        if (!gambar.complete || gambar.naturalWidth === 0) return false;
        const kuas = document.createElement('canvas').getContext('2d')!;
        kuas.drawImage(gambar, 0, 0, 10, 10);
        return Math.abs(kuas.getImageData(5, 5, 1, 1).data[0]! - abu) < selisih;
      }),
    { kotak: await sel.elementHandle(), abu: tempat * LANGKAH_ABU, selisih: LANGKAH_ABU / 2 },
  );
}

jalanLaporan({
  rute: 'pengukuran-gardu',
  role: 'INSPEKSI',
  ubin: 'Pengukuran Gardu',
  tombol: { setujui: 'Approve', kirimAlasan: 'Lanjut' },
  async isi(page) {
    await pilihGardu(page);
    await pilihSegmen(page, 'Malam');
    await pilihSegmen(page, 'Per Jurusan');
    await isiBacaan(page, 'Jurusan 1', ['310', '290', '300,5', '12', '400', '230']);
    await isiBacaan(page, 'Jurusan 2', ['300', '100', '200', '', '380', '219']);
    await page.getByText('Belum bisa dikirim — Jurusan 1: foto Fasa R wajib diisi').waitFor();
    // The missing photo is far above. A tap on the button that waits for it leads there, and frames its line.
    await page.getByRole('button', { name: 'Simpan & Ajukan', disabled: true }).tap({ force: true });
    const kolom = await kolomBacaan(page, 'Jurusan 1', 0).elementHandle();
    await page.waitForFunction((satu) => {
      const { x, y } = satu.getBoundingClientRect();
      const bingkai = [...document.querySelectorAll('[aria-hidden]')].map((elemen) => elemen.getBoundingClientRect());
      return (
        y > 0 &&
        bingkai.some(
          ({ left, right, top, height }) => left < x && x < right && top < y && y < top + height && height < 120,
        )
      );
    }, kolom);
    for (const [tempat, badge] of BADGE.entries()) {
      await fotoBacaan(page, badge, tempat === 0 ? undefined : () => fotoAbu(page, tempat));
    }
  },
  async kirim(page) {
    await press(page, 'Simpan & Ajukan');
    await press(page, 'Lihat detail');
  },
  foto: BADGE.map(() => 'phasa'),
  async periksa({ page, server }, id) {
    const laporan = server.state.laporan['pengukuran-gardu'].get(id)!;
    expect(laporan).toMatchObject({ waktu: 'Malam', r: 610, s: 390, t: 500.5, n: 12, ff: 380, fn: 219 });

    await leadTo(page, `/pengukuran-gardu/${id}`);
    await page.getByText('12 dari 12 foto').waitFor();
    await page.getByText(/Jurusan 2 paling tidak seimbang \(33\.3%\)\. Alihkan ± 100\.0 A/).waitFor();
    const sel = page.getByRole('button', { name: /^Perbesar foto pengukuran/ });
    for (let tempat = 1; tempat < BADGE.length; tempat += 1) await sampaiAbu(sel.nth(tempat), tempat);

    await leadTo(page, `/gardu/${String(laporan.asetGarduId)}`);
    await pilihTab(page, 'Pengukuran');
    // 208.0 kVA of the first direction and 131.6 of the second.
    await page
      .getByText(/339\.6/)
      .first()
      .waitFor();
  },
  async revisi(page) {
    await press(page, 'Kirim Revisi');
    await page.getByText('Setelah disimpan, laporan otomatis diajukan sebagai revisi').waitFor();
    await isiBacaan(page, 'Jurusan 2', ['210']);
    await press(page, 'Simpan & Kirim Revisi');
  },
  setelahRevisi: { r: 520, jurusan: [{ r: 310 }, { r: 210, fotoRUrl: expect.stringContaining('/foto/') as string }] },
});

journey(
  'an inspector measures what is due without a signal, and the order for it then waits for approval',
  async ({ server, context, page }) => {
    const wo = [...server.state.workOrder.values()].find(
      ({ peranPenerima, status, ulp }) =>
        peranPenerima === 'INSPEKSI' && status === 'DELEGASI' && ulp === 'Lawaro Kota',
    )!;
    // What was measured long ago is due, and the nearest of it comes first.
    for (const laporan of server.state.laporan['pengukuran-gardu'].values()) {
      if (laporan.asetGarduId === wo.asetGarduId) laporan.tanggal = '2020-01-01';
    }
    await berdiriDi(page, server.state.gardu.get(wo.asetGarduId!)!);
    const settle = watchPage(page);
    await page.goto('/');
    await settle();
    await context.setOffline(true);
    await press(page, /^Pengukuran, \d/);
    await press(page, new RegExp(`^${wo.kodeGardu}`));
    await press(page, 'Ukur Siang');
    await page.getByText(`Dari Work Order ${wo.kode}`).waitFor();

    await isiBacaan(page, null, ['100', '90', '95', '12', '400', '230']);
    for (const [ke, label] of LABEL_FASE.entries()) {
      await fotoBacaan(page, label.toUpperCase(), () => fotoAbu(page, ke + 1));
    }
    await pressUntil(page, 'Simpan & Ajukan', page.getByRole('alert').getByText(/^Pengukuran gardu/));
    await context.setOffline(false);
    await untilAllSent(page);
    await sampai(() => wo.status === 'PENDING');
  },
  { as: 'INSPEKSI', permissions: ['camera', 'geolocation'], at: null, firstTry: true },
);
