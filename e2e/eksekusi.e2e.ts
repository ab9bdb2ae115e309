import { ambilFoto, isiEksekusi } from './support/form-eksekusi';
import { jalanLaporan } from './support/jalan-laporan';
import { hasStamp } from './support/photo';
import { press } from './support/steps';

const CATATAN = 'Dahan sudah diangkut.';

jalanLaporan({
  rute: 'eksekusi-row',
  role: 'HAR_ROW',
  ubin: 'Eksekusi ROW',
  async isi(page) {
    await ambilFoto(page);
    await isiEksekusi(page);
    await ambilFoto(page);
  },
  async kirim(page) {
    await press(page, 'Simpan & Kirim');
    await press(page, 'Lihat detail');
  },
  foto: ['sebelum', 'sesudah', 'collage'],
  async periksa({ server, page }) {
    for (const { group, hash } of server.ledger.photos) {
      expect([group, await hasStamp(page, server.state.foto.get(hash)!.bytes)]).toEqual([group, true]);
    }
  },
  async revisi(page) {
    await press(page, 'Edit & Ajukan Revisi');
    await page.getByRole('textbox', { name: /Catatan/ }).fill(CATATAN);
    await press(page, /^Simpan/);
    await press(page, 'OK');
  },
  setelahRevisi: { catatan: CATATAN },
});
