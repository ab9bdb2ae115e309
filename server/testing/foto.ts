import { createServer, type IncomingHttpHeaders } from 'node:http';
import { type AddressInfo } from 'node:net';

import { fotoDemo } from '../features/foto/demo/adegan';
import { lukis } from '../gambar/lukis';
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

/** Somebody else's server with one photo. It keeps the headers of each request, to show that no token reached it. */
export async function startForeignHost() {
  const bytes = await lukis({ lebar: 60, tinggi: 80 }, 'JPEG', (kuas) => kuas.kotak([0, 0, 60, 80], '#6b5f55'));
  const headers: IncomingHttpHeaders[] = [];
  const server = createServer((request, response) => {
    headers.push(request.headers);
    const crossOrigin = { 'access-control-allow-origin': '*', 'access-control-allow-headers': 'authorization' };
    response.writeHead(200, { ...crossOrigin, 'content-type': 'image/jpeg', connection: 'close' }).end(bytes);
  });
  await new Promise<void>((resolve) => void server.listen(0, '127.0.0.1', resolve));
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}/foto/asing.jpg`,
    headers,
    close: () => new Promise<void>((resolve) => void server.close(() => resolve())),
  };
}
