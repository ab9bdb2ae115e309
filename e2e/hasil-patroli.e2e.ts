import {
  ambilFotoHasil,
  berdiriDiTiang,
  jalurBelumDisusuri,
  pilihKondisi,
  sesiBerjalan,
  simpanHasil,
  tiangTerpencil,
} from './support/form-hasil';
import { pilihFotoPolos } from './support/form-pengukuran';
import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { SCREEN } from './support/phone';
import { press } from './support/steps';

const PEMIMPIN = { as: 'TL_ULP' as const, at: null, permissions: ['camera', 'geolocation'], firstTry: true };

journey(
  'a team lead adds two points to an officer’s running patrol, each behind the last',
  async ({ server, context, page }) => {
    const sesi = sesiBerjalan(server);
    const sebelumnya = sesi.hasil.length;
    await berdiriDiTiang(page, tiangTerpencil(server));
    await page.goto(`/inspeksi-rutin/${sesi.id}`);
    await page.getByRole('button', { name: 'Tambah hasil', disabled: false }).waitFor();
    // The length that was walked shows that the phone has the lines by now. Without them, no segment is chosen by itself.
    await page.getByText(/^Disusuri /).waitFor();
    await context.setOffline(true);
    for (const catatan of ['Titik pertama', 'Titik kedua']) {
      await press(page, 'Tambah hasil');
      await ambilFotoHasil(page);
      await page.getByRole('radio', { name: 'Baik' }).tap();
      await page.getByRole('textbox', { name: 'Catatan' }).fill(catatan);
      await page.getByText('Belum bisa disimpan: Alasan wajib (minimal 3 huruf)').waitFor();
      await page.getByLabel('Alasan menambah hasil').fill('Petugas lupa mencatat');
      await press(page, 'Simpan hasil');
      await page.getByRole('heading', { name: /^Tambah Hasil/ }).waitFor({ state: 'detached' });
    }
    await context.setOffline(false);
    await sampai(() => server.ledger.photos.length === 2);
    expect(sesi.hasil.slice(sebelumnya)).toMatchObject([
      { catatan: 'Titik pertama', urutan: sebelumnya },
      { catatan: 'Titik kedua', urutan: sebelumnya + 1 },
    ]);
  },
  PEMIMPIN,
);

journey(
  'a team lead in the office adds a forgotten point with a photo from WhatsApp, and it lies at the pole that he has chosen',
  async ({ server, page }) => {
    const sesi = sesiBerjalan(server);
    const { jalur, tiang } = jalurBelumDisusuri(server);
    await page.goto(`/inspeksi-rutin/hasil?sesi=${sesi.id}&tambah=1&alasan=1`);
    await page.getByText(/^Dari GPS perangkat/).waitFor();
    await press(page, 'Ambil foto hasil inspeksi');
    await pilihFotoPolos(page, 'green');
    await page.getByText('Foto dari galeri').waitFor();
    await page.getByText(/^Koordinat tidak terbaca dari foto — pilih di peta/).waitFor();
    await page.getByText('Belum bisa disimpan: Lokasi wajib').waitFor();
    await page.getByText('Cari segmennya di bawah.').waitFor();
    await press(page, 'Semua penyulang');
    await page.getByPlaceholder('Cari segmen, penyulang, atau zona…').fill(jalur.segmen);
    await page
      .getByRole('button', { name: new RegExp(`^${jalur.segmen}.*${jalur.zona}`) })
      .first()
      .tap();
    await page.getByRole('radio', { name: new RegExp(`^Tiang ${tiang[1]!.nomorTiang}$`) }).tap();
    await press(page, /^Pilih di peta/);
    await press(page, 'Pakai Titik Ini');
    await page.getByText('Dipilih di peta').waitFor();
    await pilihKondisi(page, 'Baik');
    await page.getByLabel('Alasan menambah hasil').fill('Petugas lupa mencatat');
    await simpanHasil(page);
    await sampai(() => server.ledger.photos.length === 1);
    const { latitude, longitude, ...hasil } = sesi.hasil.at(-1)!;
    expect(hasil).toMatchObject({ tiangId: tiang[1]!.id, segmen: jalur.segmen });
    expect(latitude).toBeCloseTo(tiang[1]!.latitude!, 4);
    expect(longitude).toBeCloseTo(tiang[1]!.longitude!, 4);
  },
  { ...PEMIMPIN, map: true },
);

journey(
  'a team lead corrects a measured result: its value, one of its photos and its note',
  async ({ server, page }) => {
    const sesi = [...server.state.inspeksiRutin.values()].find(
      ({ alat, status, hasil }) => alat.length === 2 && status !== 'DIBATALKAN' && hasil.some(terukurBaik),
    )!;
    const hasil = sesi.hasil.find(terukurBaik)!;
    const semula = { tiangId: hasil.tiangId, segmen: hasil.segmen, fotoUrl: hasil.fotoUrl };
    const [fotoLama] = hasil.pengukuran![0]!.fotoUrls;
    await page.goto(`/inspeksi-rutin/hasil?koreksi=${hasil.id}&sesi=${sesi.id}&alasan=1`);
    await page.getByRole('textbox', { name: /^Suhu titik/ }).fill('95');
    await page.getByText('Terdapat temuan · tingkat Kritis').waitFor();
    const termovisi = page.getByRole('group', { name: 'Thermovision' });
    await termovisi.getByRole('button', { name: 'Hapus foto' }).tap();
    await termovisi.getByRole('button', { name: /^Tambah foto/ }).tap();
    await pilihFotoPolos(page, 'red');
    await termovisi.getByText('Baru', { exact: true }).waitFor();
    await page.getByRole('textbox', { name: 'Uraian temuan' }).fill('Klem panas');
    await page.getByLabel('Alasan koreksi').fill('Salah baca alat');
    await press(page, 'Simpan koreksi');
    await sampai(() => server.ledger.photos.length === 1);
    expect(hasil).toMatchObject({ ...semula, kondisi: 'TEMUAN', catatan: 'Klem panas' });
    const [termo, pd] = hasil.pengukuran!;
    expect(termo).toMatchObject({
      suhuTitikC: 95,
      tingkat: 'KRITIS',
      fotoUrls: [expect.not.stringMatching(fotoLama!)],
    });
    expect(pd!.fotoUrls).toHaveLength(1);
  },
  PEMIMPIN,
);

journey(
  'an officer whose correction came too late reads the whole reason beside the result',
  async ({ server, page }) => {
    const sesi = sesiBerjalan(server);
    await page.getByRole('tab', { name: /^Rekap/ }).tap();
    const hasil = page.getByRole('button', { name: /^Detail hasil/ }).first();
    await hasil.tap();
    await press(page, 'Koreksi');
    await page.getByRole('textbox', { name: /^(Catatan|Uraian temuan)$/ }).fill('Dari petugas');
    for (const satu of sesi.hasil) satu.catatan = 'Dari TL';
    await press(page, 'Simpan koreksi');
    await page.getByText(/^Ditolak: Sudah diubah orang lain/).waitFor();
    await hasil.tap();
    const alasan = await page
      .getByRole('dialog')
      .getByText(/^Ditolak: Sudah diubah orang lain/)
      .boundingBox();
    expect(alasan!.x + alasan!.width).toBeLessThan(SCREEN.width);
  },
  { as: 'INSPEKTOR', at: '/inspeksi-rutin/sesi', permissions: ['geolocation'], firstTry: true },
);

function terukurBaik({ pengukuran, kondisi }: { pengukuran: object[] | null; kondisi: string }): boolean {
  return pengukuran?.length === 2 && kondisi === 'BAIK';
}
