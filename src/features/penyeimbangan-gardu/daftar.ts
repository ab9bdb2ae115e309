import { hitungUnbalancePra, teksUnbalanceSeimbang } from '@/features/gardu/aturan/unbalance';
import { urutkanJurusan } from '@/features/pengukuran-gardu/aturan/jurusan';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { alamatBerversi, buildFotoPenyeimbanganUrl, PHOTO_WIDTH, versiFoto } from '@/shared/foto/alamat';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import type { Baris } from '@/shared/laporan/baris-daftar';
import type { PenyeimbanganGardu } from '@/shared/schemas/penyeimbangan-gardu';
import { teksTerisi } from '@/shared/util/teks';

export type BarisSeimbang = Baris<PenyeimbanganGardu>;

export const judulBaris = ({ kodeGardu, penyulang }: BarisSeimbang) => kodeGardu || penyulang || '—';

export function alamatBaris({ garduSnapshot, segmen }: BarisSeimbang): string | null {
  return teksTerisi(garduSnapshot?.alamat)?.trim() ?? teksTerisi(segmen);
}

/** "Unbalance 24% → 6%". A draft holds its readings as texts, and so has no figures yet. */
export function teksUnbalance(row: BarisSeimbang): string {
  const fasa = row.garduSnapshot?.fasa;
  if (typeof fasa === 'number' && fasa < 3) return '1 fasa';
  const sebelum = hitungUnbalancePra(row.rSebelum, row.sSebelum, row.tSebelum);
  const sesudah = hitungUnbalancePra(row.rSesudah, row.sSesudah, row.tSesudah);
  return teksUnbalanceSeimbang(sebelum, sesudah) ?? '—';
}

function fotoPengganti(row: BarisSeimbang): string | null {
  if (row.mode !== 'JURUSAN' && row.modeUkur !== 'JURUSAN') return null;
  const [pertama] = urutkanJurusan(row.jurusan ?? []);
  const eviden: unknown[] = Array.isArray(row.fotoEvidenGarduUrls) ? row.fotoEvidenGarduUrls : [];
  const calon = [pertama?.fotoRSebelumUrl, pertama?.fotoNSebelumUrl, row.fotoEvidenGarduUrl, ...eviden];
  return calon.find((url): url is string => typeof url === 'string' && url !== '') ?? null;
}

/** The photo of phase R before the work, else that of the neutral. Per direction, the first one's or the evidence stands in. */
function pickPenyeimbanganThumbnail(row: BarisSeimbang, width?: number): string | null {
  const induk = row.fotoRSebelumUrl || row.fotoNSebelumUrl;
  const url = induk || fotoPengganti(row);
  if (!url) return null;
  if (isLocalUri(url) || /^https?:\/\//.test(url)) return alamatBerversi(url);
  if (!induk) return null;
  const field = row.fotoRSebelumUrl ? 'r_sebelum' : 'n_sebelum';
  return buildFotoPenyeimbanganUrl(row.id, field, { width, version: versiFoto(url) });
}

/** The address of a row's or a card's photo, at the size in which it is drawn. */
export function fotoPenyeimbangan(row: BarisSeimbang, untuk: 'baris' | 'kartu'): string | null {
  return untuk === 'baris'
    ? fotoKecil(pickPenyeimbanganThumbnail(row), 42)
    : fotoKecil(pickPenyeimbanganThumbnail(row, PHOTO_WIDTH.TILE), 180);
}
