import { type FotoBerlabel, fotoBerlabel } from '../foto/alamat';
import { type KeluargaLaporan } from './keluarga';
import { type Laporan } from './laporan';

/** Every photo of a report and of its rows, in the order in which they are shown. */
export function fotoLaporan({ grupFoto }: KeluargaLaporan, laporan: Laporan): FotoBerlabel[] {
  const { jurusan = [], eviden = [] } = laporan;
  return [
    ...fotoBerlabel(laporan, grupFoto),
    ...jurusan.flatMap((baris) => fotoBerlabel(baris, grupFoto, `Jurusan ${String(baris.nomor)}`)),
    ...eviden.flatMap((baris) => fotoBerlabel(baris, grupFoto, String(baris.jenis))),
  ];
}
