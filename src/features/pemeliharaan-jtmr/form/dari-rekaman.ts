import type { Terbaca } from '@/components/form/layar/use-muat-edit';
import { titikDari, type TitikKurang } from '@/components/form/titik/aturan';
import { materialDari, pekerjaanDari } from '@/components/laporan/form/rincian/baris';
import { buildFotoJtmrUrl } from '@/shared/foto/alamat';
import { antreanUntukForm } from '@/shared/laporan/antrean-edit';
import { grupFotoLaporan } from '@/shared/laporan/foto-grup';
import { fotoTersimpan } from '@/shared/laporan/foto-tersimpan';

import { GRUP_FOTO, JENIS_FOTO, type DetailJtmr } from '../data';
import type { IsianJtmr } from './isian';

type Kurang = TitikKurang | 'tanggal' | 'subUlp' | 'eksekutor' | 'pelaksana';

/**
 * The form of an edit, with the photos that the server has and those that are still in the upload queue. Refuses an
 * offline copy that is only the report's header: saved from that, the edit would wipe the rows.
 */
export async function muatIsian(asli: DetailJtmr): Promise<Terbaca<IsianJtmr, Kurang>> {
  const { laporan, items, materials } = asli;
  if (!laporan || !items || !materials) return 'tidak-lengkap';
  const { id, tanggal, latitude, longitude } = laporan;
  const antrean = await antreanUntukForm({ asli, jenis: JENIS_FOTO, id });
  const foto = grupFotoLaporan(laporan, GRUP_FOTO).map(
    ({ key, urls }) => [key, fotoTersimpan({ id, group: key, urls, alamat: buildFotoJtmrUrl, antrean })] as const,
  );
  return {
    up3: laporan.up3 ?? '',
    ulp: laporan.ulp ?? '',
    penyulang: laporan.penyulang ?? '',
    zona: laporan.zona ?? '',
    segmen: laporan.segmen ?? '',
    ...(tanggal && { tanggal }),
    ...(typeof latitude === 'number' && typeof longitude === 'number' && titikDari({ latitude, longitude }, 'GPS')),
    temuanId: laporan.temuanId ?? null,
    catatan: laporan.keterangan ?? '',
    items: pekerjaanDari(items),
    materials: materialDari(materials),
    photos: Object.fromEntries(foto),
  };
}
