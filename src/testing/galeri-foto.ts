import type { GaleriFotoItem } from '@/features/galeri-foto/data';

/** A photo as the gallery's server lists it. */
export function fotoGaleri(id: string, lain: Partial<GaleriFotoItem> = {}): GaleriFotoItem {
  const laporan = {
    modul: 'temuan',
    modulLabel: 'Temuan',
    kodeLaporan: 'TMN/2026/07',
    recordId: '0123456789',
    lokasi: '',
    penyulang: 'Melati',
  };
  return { id, tanggal: '2026-03-05', grup: id, fotoPath: `/foto/${id}.jpg`, url: '', ...laporan, ...lain };
}
