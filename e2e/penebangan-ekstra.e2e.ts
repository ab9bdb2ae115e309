import { ambilFoto, isiEksekusi, pilihOpsi } from './support/form-eksekusi';
import { jalanLaporan } from './support/jalan-laporan';
import { press } from './support/steps';

jalanLaporan({
  rute: 'penebangan-ekstra',
  role: 'HAR_ROW',
  ubin: 'Penebangan Ekstra',
  async isi(page) {
    await ambilFoto(page);
    await isiEksekusi(page);
    await pilihOpsi(page, 'Diameter Batang');
    await ambilFoto(page);
    await ambilFoto(page);
  },
  async kirim(page) {
    await press(page, 'Simpan & Kirim');
    await press(page, 'Lihat detail');
  },
  foto: ['sebelum', 'sesudah', 'batang', 'collage'],
  async revisi(page) {
    await press(page, 'Edit & Ajukan Revisi');
    await page.getByRole('textbox', { name: 'Jumlah Pohon' }).fill('4');
    await press(page, /^Simpan/);
    await press(page, 'OK');
  },
  setelahRevisi: { jumlahPohon: 4 },
});
