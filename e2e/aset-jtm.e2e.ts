/*
 * Drives the screens of line assets in two journeys. The first walks down the tree of segments,
 * renames one, then draws a new line across a loss of signal and checks it on screen, in the
 * server's state and after an offline load. The second opens a report form with and then without a
 * signal. Waiting for a visible text doubles as the check of each step.
 */
import type { Page } from 'playwright-core';

import { deretBebas, petaEditor } from './support/editor-jtm';
import { drag } from './support/finger';
import { pilihOpsi } from './support/form-eksekusi';
import { journey } from './support/journey';
import { leadTo } from './support/router';
import { press } from './support/steps';

const tab = (page: Page, name: string | RegExp) => page.getByRole('tab', { name }).filter({ visible: true }).tap();
const teks = (page: Page, isi: string | RegExp) => page.getByText(isi).filter({ visible: true }).first().waitFor();

/** Waits until the phone's file of lines has this segment: the app writes it when it has nothing else to do. */
function berkasMemuat(page: Page, segmen: string): Promise<void> {
  // Looks every 200 ms from inside the page, and closes the database after each look. One and the
  // same file has to hold both the lines and the name, so a mention of the segment elsewhere
  // doesn't count. The loop has no limit of its own.
  return page.evaluate(async (nama) => {
    const termuat = () =>
      new Promise<boolean>((resolve) => {
        const buka = indexedDB.open('files');
        buka.onsuccess = () => {
          const semua: IDBRequest<Blob[]> = buka.result.transaction('files').objectStore('files').getAll();
          semua.onsuccess = async () => {
            buka.result.close();
            const tertulis = await Promise.all(semua.result.map((berkas) => berkas.text()));
            resolve(tertulis.some((satu) => satu.includes('"lines":[') && satu.includes(nama)));
          };
        };
      });
    while (!(await termuat())) await new Promise((lanjut) => setTimeout(lanjut, 200));
  }, segmen);
}

async function telusuriPohon(page: Page): Promise<void> {
  await page.goto('/aset-jtm');
  await tab(page, 'Rekap Data');
  await page
    .getByRole('button', { name: /^Jl. Merdeka/ })
    .first()
    .tap();
  await teks(page, '1 cabang · berlanjut · 8 turunan');
  await page.getByRole('button', { name: 'Buka segmen Jembatan Muara' }).first().tap();
  await teks(page, /^tersambung di tiang \d+$/);
}

/** Renames "Jembatan Muara" from its detail, to which the editor returns under the new name. */
async function gantiNama(page: Page): Promise<void> {
  await press(page, 'Ubah line');
  const judulPanel = page.getByRole('button', { name: 'Kecilkan panel' });
  // A trial tap waits until the button could be tapped, which includes that it has stopped moving,
  // but doesn't tap. Without it the box read next could be that of a panel still on its way.
  await judulPanel.tap({ trial: true });
  // The finger goes down 6 pixels above the button's top edge, so that the drag doesn't begin on
  // the button itself.
  await drag(page, { y: (await judulPanel.boundingBox())!.y - 6 }, 300);
  await press(page, 'Buka daftar jalur');

  await press(page, /^Jembatan Muara Anggrek/);
  await press(page, 'Segmen baru');
  await page.getByLabel('Segmen baru').fill('UJUNG');
  await press(page, 'Tambah');
  await page.getByRole('button', { name: /^Segmen \* UJUNG/ }).waitFor();
  await press(page, 'Simpan');

  await tab(page, 'Riwayat');
  // The history gives the whole path on both sides, though only its last part, the segment, has
  // changed.
  await teks(page, 'nama: ANGGREK / Zona 1 / Jembatan Muara → ANGGREK / Zona 1 / UJUNG');
  // Neither the editor nor a detail under the old name is left behind.
  await press(page, 'Kembali');
  await page.getByRole('heading', { name: /^Segmen Jl. Merdeka/ }).waitFor();
}

journey(
  'a team lead browses the network, renames a line, draws one through a loss of signal, and still has it offline',
  async ({ server, context, page }) => {
    await telusuriPohon(page);
    await gantiNama(page);

    const peta = petaEditor(page);
    const deret = deretBebas(server);
    await leadTo(page, '/aset-jtm/editor');
    await peta.menuju(deret[2]!);
    // Drawn from the far end, so that it has to be reversed.
    await press(page, 'Tiang baru');
    // The new pole goes 0.0006 degrees of longitude, at most some 67 metres, east of the last
    // known one. It is the first pole of the drawing, and will be the last of the line.
    await peta.ketuk({ ...deret[3]!, longitude: deret[3]!.longitude! + 0.0006 });
    // The letter is there on purpose: the saved number is expected to be 00777, so it is dropped
    // and the digits are filled up to five.
    await page.getByLabel('Nomor', { exact: true }).fill('77a7');
    await press(page, 'Simpan tiang');
    await teks(page, /^1 tiang$/);
    await press(page, 'Pilih tiang');
    await press(page, 'Kecilkan panel');
    await peta.ketuk(deret[3]!);
    await teks(page, /^2 tiang$/);

    await context.setOffline(true);
    await teks(page, 'Tidak ada koneksi — simpan menunggu sinyal.');
    // Together with the new pole and deret[3], these make five. They are tapped without a signal,
    // in descending order, which continues the drawing from its far end.
    for (const tiang of [deret[2]!, deret[1]!, deret[0]!]) await peta.ketuk(tiang);
    await teks(page, /^5 tiang$/);
    // Going back with an unsaved line raises a question first, and the answer to go on keeps the
    // drawing.
    await press(page, 'Kembali');
    await press(page, 'Lanjut isi');
    await context.setOffline(false);

    await press(page, 'Buka daftar jalur');
    await press(page, /^Segmen belum dipilih/);
    await pilihOpsi(page, 'Penyulang', 'Anggrek');
    await pilihOpsi(page, 'Zona', 'Zona 1');
    await press(page, 'Segmen baru');
    await page.getByLabel('Segmen baru').fill('FCO PASAR');
    await press(page, 'Tambah');
    await pilihOpsi(page, 'Jenis Pilih', 'AAAC');
    await pilihOpsi(page, 'Penampang', '70 mm²');
    await press(page, /^Identitas line/);

    // The span between the new pole and its neighbour gets another wire.
    await press(page, new RegExp(`^2 ${deret[3]!.nomorTiang}`));
    await page.getByRole('checkbox', { name: 'Konduktor bentang ini berbeda' }).tap();
    await pilihOpsi(page, 'JENIS', 'MVTIC');
    await press(page, 'Balik arah');
    // Reversed, the panel counts 4 instead of 5, yet no pole is lost: the saved line still has
    // five, the first of them without a conductor.
    await teks(page, /^4 tiang$/);
    await press(page, 'Simpan');

    await tab(page, 'Tiang (5)');
    await teks(page, 'titik sambung');
    const tersimpan = server.state.jaringan.saluran.filter(({ segmen }) => segmen === 'FCO PASAR');
    const nomor = (tiangId: string) => server.state.jaringan.tiang.get(tiangId)!.nomorTiang;
    // A pole carries the wire of the span that leads to it, so the first has null, the next three
    // have AAAC and the new one MVTIC. That wire was set on deret[3] before the reversal; it
    // belongs to the same span, which now ends at 00777. The single outer entry also proves that
    // the line was saved once.
    expect(
      tersimpan.map(({ tiang }) => tiang.map(({ tiangId, jenisKonduktor }) => [nomor(tiangId), jenisKonduktor])),
    ).toEqual([[...deret.map(({ nomorTiang }, ke) => [nomorTiang, ke === 0 ? null : 'AAAC']), ['00777', 'MVTIC']]]);
    // The editor was opened by its address, so no screen came before the detail.
    await press(page, 'Kembali');
    await page.getByRole('heading', { name: 'Aset JTM' }).waitFor();

    async function temukanDiDaftar(): Promise<void> {
      await tab(page, 'Rekap Data');
      await page.getByPlaceholder(/^Cari penyulang/).fill('mvtic');
      await page.getByRole('button', { name: /^FCO PASAR.*4 tiang.*AAAC 70 mm², MVTIC 70 mm²/ }).waitFor();
    }
    await leadTo(page, '/aset-jtm');
    await temukanDiDaftar();
    // Has to come before the signal is cut: the full load after it empties the page's memory, so
    // the list can then come only from what the phone has stored.
    await berkasMemuat(page, 'FCO PASAR');
    await context.setOffline(true);
    await page.goto('/aset-jtm');
    await temukanDiDaftar();
  },
  { as: 'TL_ULP', at: null, map: true, motion: true },
);

journey(
  'a report form fetches the lines by itself, and suggests the nearest segments offline after a restart',
  async ({ context, page }) => {
    // Each call is a full load, so the second one, offline, can't lean on anything the page held
    // in memory.
    async function lihatSaran(): Promise<void> {
      await page.goto('/eksekusi-row/create');
      await teks(page, 'Terdekat');
      await teks(page, 'Jl. Merdeka');
    }
    await lihatSaran();
    await context.setOffline(true);
    await lihatSaran();
  },
  { as: 'HAR_ROW', at: null, permissions: ['geolocation'] },
);
