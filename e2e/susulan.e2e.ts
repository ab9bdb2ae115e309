import { jalurBelumDisusuri, pilihFotoDiTiang, pilihKondisi, simpanHasil } from './support/form-hasil';
import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { press } from './support/steps';

const BERANDA = '/inspeksi-rutin';
const HARI_MS = 86_400_000;
const WITA_MS = 8 * 3_600_000;

journey(
  'a past patrol is put together over two visits, and saved without a signal arrives once',
  async ({ server, context, page }) => {
    const { jalur, tiang } = jalurBelumDisusuri(server);
    const [belumDigambar] = server.state.segmenTambahan;
    const kemarin = new Date(Date.now() + WITA_MS - HARI_MS).toISOString().slice(0, 10);
    await page.getByText('Pilih tanggal patroli').tap();
    await page.locator('input[type=date]').fill(kemarin, { force: true });
    await page.getByText('0 hasil · 0 segmen · draf').waitFor();

    await press(page, 'Tambah hasil');
    const cari = page.getByPlaceholder('Cari segmen, penyulang, atau zona…');
    await cari.fill(jalur.penyulang);
    await page
      .getByRole('button', { name: new RegExp(`^${jalur.segmen}.*${jalur.zona}`) })
      .first()
      .tap();
    await page
      .getByRole('radio', { name: /^Tiang / })
      .first()
      .tap();
    await page.getByText('Titik hasil = koordinat tiang terpilih').waitFor();
    await pilihKondisi(page, 'Baik');
    await simpanHasil(page);

    await press(page, 'Tambah hasil');
    await pilihFotoDiTiang(page, tiang[0]!);
    await page.getByText(/^Titik dari lokasi foto/).waitFor();
    // The line beside the photo has poles. A segment that isn't drawn has none, and leaves the photo's own point.
    await press(page, 'Ubah wilayah');
    await cari.fill(belumDigambar!.segmen);
    await page
      .getByRole('button', { name: /belum digambar/ })
      .first()
      .tap();
    await pilihKondisi(page, 'Baik');
    await simpanHasil(page);
    await page.getByText('2 hasil · 2 segmen · draf').waitFor();
    await page.close();

    const lagi = await context.newPage();
    await lagi.goto(BERANDA);
    await context.setOffline(true);
    await lagi.getByText('2 hasil di draf, belum disimpan').waitFor();
    await lagi.getByText('Lanjutkan susulan').tap();
    await lagi.getByRole('button', { name: 'Detail hasil baik' }).nth(1).waitFor();
    await lagi.waitForFunction(() =>
      [...document.images].some(({ src, naturalWidth }) => src.startsWith('blob:') && naturalWidth > 0),
    );
    await press(lagi, 'Simpan susulan');
    await lagi.getByPlaceholder(/^Catatan sesi/).fill('HP tertinggal');
    await lagi.getByRole('dialog').getByRole('button', { name: 'Simpan susulan' }).dblclick();
    await lagi.getByText('Susulan tersimpan').waitFor();
    await press(lagi, 'OK');
    await lagi.getByText('Catat susulan', { exact: true }).waitFor();

    await context.setOffline(false);
    await sampai(() => server.ledger.photos.length === 1 && server.ledger.applied.length >= 4);
    expect(server.ledger.applied.map(({ type }) => type.replace('inspeksi_rutin.', ''))).toEqual([
      ...['mulai', 'hasil', 'hasil', 'selesai'],
    ]);
    const tersimpan = server.state.inspeksiRutin.get(server.ledger.applied[0]!.resourceId)!;
    expect(tersimpan).toMatchObject({ sumber: 'WEB', tanggalInspeksi: kemarin, catatan: 'HP tertinggal' });
    const [diTiang, dariFoto] = tersimpan.hasil;
    expect(diTiang).toMatchObject({ tiangId: jalur.tiang[0]!.tiangId, segmen: jalur.segmen, fotoUrl: null });
    expect(dariFoto).toMatchObject({ tiangId: null, segmen: belumDigambar!.segmen, fotoUrl: expect.any(String) });
    expect(dariFoto!.latitude).toBeCloseTo(tiang[0]!.latitude!, 4);
  },
  { as: 'INSPEKSI', at: `${BERANDA}/susulan`, permissions: ['geolocation'], firstTry: true },
);
