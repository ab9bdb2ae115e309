import { isiKms } from './support/form-kms';
import { jalanLaporan } from './support/jalan-laporan';
import { press } from './support/steps';

jalanLaporan({
  rute: 'kms-row',
  role: 'TL_ULP',
  penyetuju: 'TL_UP3',
  ubin: 'KMS ROW',
  isi: isiKms,
  async kirim(page) {
    await press(page, 'Kirim Realisasi');
    await press(page, 'Lihat detail');
  },
  foto: [],
  async revisi(page) {
    await press(page, 'Aksi lainnya');
    await press(page, /Edit & Kirim Revisi/);
    await page.getByRole('textbox', { name: 'Realisasi' }).fill('1,8');
    await press(page, /^Simpan/);
    await press(page, 'OK');
  },
  setelahRevisi: { rencanaKms: 2, realisasiKms: 1.8, ruas: [{}, { segmen: 'Sekolah Kenari' }] },
});
