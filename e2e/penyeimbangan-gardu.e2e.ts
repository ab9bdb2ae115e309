import { randomUUID } from 'node:crypto';

import { pelapor } from '../server/testing/laporan';
import { pilihGardu } from './support/form-pemeliharaan';
import { isiBacaan, kolomBacaan } from './support/form-pengukuran';
import { isiSemuaFoto } from './support/form-seimbang';
import { jalanLaporan, sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { leadTo } from './support/router';
import { press } from './support/steps';

const KOLOM_FOTO = ['R', 'S', 'T', 'N', 'Ff', 'Fn'].flatMap((fase) => [
  `foto${fase}SebelumUrl`,
  `foto${fase}SesudahUrl`,
]);

jalanLaporan({
  rute: 'penyeimbangan-gardu',
  role: 'HAR_KONSTRUKSI',
  ubin: 'Penyeimbangan Gardu',
  async isi(page) {
    await pilihGardu(page);
    await isiBacaan(page, 'Sebelum', [100, 50, 30, 45, 395, 228]);
    await isiBacaan(page, 'Sesudah', [60, 60, 60, 3, 398, 230]);
    await isiSemuaFoto(page);
  },
  async kirim(page) {
    await press(page, 'Simpan & Ajukan');
    await press(page, 'Lihat detail');
  },
  foto: [...KOLOM_FOTO.map(() => 'phasa'), 'eviden_gardu', 'eviden_pekerjaan'],
  async revisi(page) {
    await press(page, 'Kirim Revisi');
    await page.getByRole('button', { name: 'Lihat Eviden Gardu 1' }).waitFor();
    await kolomBacaan(page, 'Sesudah', 0).fill('61,5');
    await press(page, 'Simpan & Kirim Revisi');
  },
  setelahRevisi: { rSebelum: 100, rSesudah: 61.5, fotoEvidenGarduUrls: { length: 1 } },
  tombol: { setujui: 'Approve', kirimAlasan: 'Lanjut' },
});

journey(
  'a balancing takes its readings before the work from the last measurement, and shows the comparison without a signal',
  async ({ server, context, page }) => {
    const gardu = [...server.state.gardu.values()].find(({ ulp, fasa }) => ulp === 'Lawaro Kota' && fasa === 3)!;
    const diukur = [
      { r: 100, s: 50, t: 30, n: 45, ff: 400, fn: 230 },
      { r: 40, s: 40, t: 40, n: 1, ff: 390, fn: 225 },
    ];
    const pengukur = await pelapor(server, 'fajar', 'pengukuran-gardu');
    server.state.laporan['pengukuran-gardu'].clear();
    const pengukuran = await pengukur.buat({
      mode: 'JURUSAN',
      kodeGardu: gardu.kodeGardu,
      garduSnapshot: { id: gardu.id, fasa: 3 },
      jurusan: diukur.map((bacaan, ke) => ({ id: randomUUID(), nomor: ke + 1, ...bacaan })),
    });
    await pengukur.pindahkan(pengukuran.laporan.id, { action: 'submit_new', targetStatus: 'PENDING' });

    await page.goto(`/penyeimbangan-gardu/create?asetGarduId=${gardu.id}`);
    await press(page, 'Isi otomatis');
    await context.setOffline(true);
    expect(await kolomBacaan(page, 'Jurusan 2 sebelum', 4).inputValue()).toBe('390');
    await page.getByText('Belum bisa dikirim — Jurusan 1 (sebelum): foto Fasa R wajib diisi').waitFor();

    await page.getByLabel('Jurusan ini diseimbangkan').first().tap();
    await isiBacaan(page, 'Jurusan 1 sesudah', [62, 60, 58, 3, 400, 230]);
    await isiBacaan(page, 'Jurusan 2 sesudah', [40, 40, 40, 1, 390, 225]);
    await isiSemuaFoto(page);
    await press(page, 'Simpan & Ajukan');
    await press(page, 'Lihat detail');
    for (const teks of ['Laporan belum terkirim', '26 foto tersimpan', 'Unb 44.4%', 'Unb 2.2%', '26.7%', '-38']) {
      await page.getByText(teks, { exact: true }).first().waitFor();
    }
    await page.getByText('• Diseimbangkan: Jurusan 1.').waitFor();

    const id = page.url().split('/').at(-1)!;
    await leadTo(page, '/');
    await context.setOffline(false);
    await sampai(() => server.ledger.photos.length === 26);
    const laporan = server.state.laporan['penyeimbangan-gardu'].get(id)!;
    expect(laporan).toMatchObject({ status: 'PENDING', rSebelum: 140, rSesudah: 102, ffSebelum: 390 });
    const dibuat = server.ledger.applied.filter(({ type }) => type === 'penyeimbangan_gardu.create');
    expect(dibuat).toHaveLength(1);
    // The payload names the photos in the order of these fields, and a stored address holds its photo's hash.
    const hash = (dibuat[0]!.payload as { fotoRefs: { hash: string }[] }).fotoRefs.map((ref) => ref.hash);
    const alamat = laporan.jurusan!.flatMap((jurusan) => KOLOM_FOTO.map((kolom) => String(jurusan[kolom])));
    expect(alamat.map((url) => url.split('/').at(-2))).toEqual(hash);
    expect(new Set(hash).size).toBe(24);
  },
  { as: 'HAR_KONSTRUKSI', at: null, permissions: ['camera', 'geolocation'] },
);
