/*
 * Takes two patrols from their start to what the server keeps of them. The first is worked without
 * a signal: its results are saved, one is deleted and one corrected, across a closed page and a
 * new one, and they arrive when the signal is back. The second adds a measured result while a
 * session of another tier is active as well. Figures read before each patrol are the base for
 * checks after it.
 */
import type { Page } from 'playwright-core';

import { pilihOpsi } from './support/form-eksekusi';
import {
  ambilFotoHasil,
  berdiriDiTiang,
  jalurBelumDisusuri,
  mulaiHasil,
  pilihKondisi,
  simpanHasil,
  tambahItem,
  tiangTerpencil,
} from './support/form-hasil';
import { fotoAlat } from './support/form-inspeksi';
import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { hasStamp, takePhoto } from './support/photo';
import { leadTo } from './support/router';
import { press } from './support/steps';

const BERANDA = '/inspeksi-rutin';
const PETUGAS = {
  permissions: ['camera', 'geolocation'],
  firstTry: true,
  // A running session is asked for also while the server doesn't have it yet.
  refusals: true,
};

const diLembar = (page: Page, name: string | RegExp) => page.getByRole('dialog').getByRole('button', { name }).last();

/** How many segments of the area nobody has ever patrolled. */
async function belumPernah(page: Page): Promise<number> {
  const label = await page.getByRole('button', { name: /^Belum pernah: / }).getAttribute('aria-label');
  // Takes the first run of digits, so a label `Belum pernah: 12. Belum ada kunjungan` gives 12.
  return Number(/\d+/.exec(label!)![0]);
}

journey(
  'a patrol without a signal chooses segment and pole by itself, outlives the page, and arrives once',
  async ({ server, context, page }) => {
    const { jalur, tiang } = jalurBelumDisusuri(server);
    const sebelumnya = server.state.inspeksiRutin.size;
    const jumlahBelum = await belumPernah(page);
    await press(page, 'Mulai Patroli');
    await diLembar(page, /^Penyulang/).tap();
    await page.getByText(jalur.penyulang, { exact: true }).last().tap();
    await press(page, 'Mulai sesi');
    // Both waits belong before the loss of signal: what the patrol still lacks can't be fetched
    // after it.
    await page.getByText(/^Siap offline/).waitFor();
    await page.locator('[data-drawn=true]').first().waitFor();
    await context.setOffline(true);

    await mulaiHasil(page, tiang[0]!);
    await pilihKondisi(page, 'Baik');
    await simpanHasil(page);
    await page.getByText('1 hasil · 1 segmen').waitFor();

    await mulaiHasil(page, tiang[1]!);
    await pilihKondisi(page, 'Terdapat temuan');
    await tambahItem(page, 'Tiang miring');
    await press(page, 'Tambah foto eviden');
    await takePhoto(page);
    await page.getByRole('button', { name: 'Hapus foto eviden' }).waitFor();
    await simpanHasil(page);
    await page.getByText('2 hasil · 1 segmen · 1 temuan').waitFor();

    // The same finding once more, by mistake.
    await mulaiHasil(page, tiang[1]!);
    await pilihKondisi(page, 'Terdapat temuan');
    await tambahItem(page, 'Tiang miring');
    await simpanHasil(page);
    await page.getByText('3 hasil · 1 segmen · 2 temuan').waitFor();
    await page.getByRole('tab', { name: /^Rekap/ }).tap();
    // The server must end up with the finding that has the evidence photo. So the first row has to
    // be the later duplicate, which has none; deleting the other one would fail the check of
    // `fotoEvidenUrls`.
    await page.getByRole('button', { name: 'Detail hasil temuan' }).first().tap();
    await diLembar(page, 'Hapus').tap();
    await page.getByText(/^Hasil dengan temuan di segmen .* dihapus dari sesi ini\.$/).waitFor();
    await press(page, 'Hapus');
    await page.getByText('2 hasil · 1 segmen · 1 temuan').waitFor();
    await page.close();

    const lagi = await context.newPage();
    await lagi.goto(BERANDA);
    await lagi.getByText('2 hasil · 1 segmen · 1 temuan').waitFor();
    await lagi.getByRole('tab', { name: /^Rekap/ }).tap();
    // `nth` counts from 0, so this waits until two results are marked as waiting. The count after
    // it doesn't wait, and would also be 0 on a tab not drawn yet.
    await lagi.getByText('Menunggu kirim').nth(1).waitFor();
    expect(await lagi.getByText('Terkirim', { exact: true }).count()).toBe(0);
    await press(lagi, 'Detail hasil baik');
    await diLembar(lagi, 'Koreksi').tap();
    await lagi.getByRole('textbox', { name: 'Catatan' }).fill('Jalur bersih');
    await simpanHasil(lagi);
    await press(lagi, 'Selesai sesi');
    await diLembar(lagi, 'Selesai sesi').tap();
    await lagi.getByRole('button', { name: 'Mulai Patroli' }).waitFor();

    await context.setOffline(false);
    await sampai(() => server.ledger.photos.length === 3);
    await sampai(() => [...server.state.inspeksiRutin.values()].at(-1)!.status === 'SELESAI');
    expect(server.state.inspeksiRutin.size).toBe(sebelumnya + 1);
    const sesi = [...server.state.inspeksiRutin.values()].at(-1)!;
    const tempat = { penyulang: jalur.penyulangKey, zona: jalur.zona, segmen: jalur.segmen };
    // `toMatchObject` allows extra fields but wants arrays of the same length, so a deleted result
    // that was sent all the same, or a correction added as a third one, fails here.
    expect(sesi).toMatchObject({
      penyulangTujuan: jalur.penyulang,
      hasil: [
        { ...tempat, kondisi: 'BAIK', tiangId: tiang[0]!.id, catatan: 'Jalur bersih' },
        { ...tempat, kondisi: 'TEMUAN', tiangId: tiang[1]!.id, fotoEvidenUrls: [expect.any(String)] },
      ],
    });
    expect([...server.state.temuan.values()].filter(({ inspeksiAsal }) => inspeksiAsal?.id === sesi.id)).toHaveLength(
      1,
    );
    for (const { hash, group } of server.ledger.photos) {
      // The group stands on both sides so that a failure names the photo concerned.
      expect([group, await hasStamp(lagi, server.state.foto.get(hash)!.bytes)]).toEqual([group, true]);
    }

    await leadTo(lagi, BERANDA);
    // The patrolled segment had no visit before, so 12 at the start has to become 11.
    await lagi.getByRole('button', { name: `Belum pernah: ${jumlahBelum - 1}. Belum ada kunjungan` }).waitFor();
    await lagi.getByRole('tab', { name: /^Rekap/ }).tap();
    await lagi.getByText('1 segmen · 2 hasil · 1 temuan').first().waitFor();
    await leadTo(lagi, `${BERANDA}/penyulang?p=${jalur.penyulang}`);
    await lagi.getByRole('tab', { name: /^Patroli/ }).tap();
    await lagi
      .getByText(/· 2 titik · 1 temuan$/)
      .first()
      .waitFor();
  },
  { as: 'INSPEKSI', at: BERANDA, map: true, ...PETUGAS },
);

journey(
  'while patrols of both tiers run, a measured result lands in the one with the instruments',
  async ({ server, page }) => {
    // Looks at the server's sessions at each call, so `aktif(2)` below finds the one that this
    // journey starts. A `Map` keeps the order of insertion, which makes the last match the one
    // added last.
    const aktif = (tier: number) =>
      [...server.state.inspeksiRutin.values()].filter((sesi) => sesi.tier === tier && sesi.status === 'AKTIF').at(-1);
    const visual = aktif(1)!;
    const sebelumnya = visual.hasil.length;
    await press(page, 'Mulai Patroli');
    await press(page, 'Mulai sesi');
    await page.getByText(/^Siap offline/).waitFor();
    await berdiriDiTiang(page, tiangTerpencil(server));
    await press(page, 'Tambah hasil');
    await ambilFotoHasil(page);
    await page.getByRole('checkbox', { name: 'Thermovision' }).tap();
    await pilihOpsi(page, 'Titik ukur', 'Isolator');
    // Typed with a decimal comma, and expected on the server as the number 38.5.
    await page.getByRole('textbox', { name: /^Suhu titik/ }).fill('38,5');
    await fotoAlat(page, 'red');
    await simpanHasil(page);
    await sampai(() => server.ledger.photos.length === 2);
    // No condition was chosen for this result, yet it has to arrive as `BAIK`.
    expect(aktif(2)).toMatchObject({
      hasil: [
        { kondisi: 'BAIK', pengukuran: [{ alat: 'THERMOVISION', suhuTitikC: 38.5, fotoUrls: [expect.any(String)] }] },
      ],
    });
    expect(visual.hasil).toHaveLength(sebelumnya);
  },
  { as: 'INSPEKTOR', at: '/inspeksi-tier-2', ...PETUGAS },
);
