import { fotoDemo } from '../features/foto/demo/adegan';
import { type StandIn } from '../index';
import { pelapor } from './laporan';

/** Adds ROW reports of one day with so many photos in all, two to a report. On an empty server they are the gallery. */
export async function isiGaleri(server: StandIn, { jumlah, tanggal }: { jumlah: number; tanggal: string }) {
  const petugas = await pelapor(server, 'joko', 'eksekusi-row');
  for (let sisa = jumlah; sisa > 0; sisa -= 2) {
    const { laporan } = await petugas.buat({ tanggal });
    laporan.fotoSebelumUrls = [fotoDemo(laporan.idLaporan, 'pohon')];
    if (sisa > 1) laporan.fotoSesudahUrls = [fotoDemo(laporan.idLaporan, 'pangkas')];
  }
}
