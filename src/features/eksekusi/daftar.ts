import type { PendingFotoOverride } from '@/shared/foto-queue/hooks';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { versiFoto } from '@/shared/foto/alamat';
import type { Baris } from '@/shared/laporan/baris-daftar';
import { angka } from '@/shared/util/angka';
import { kataBesar, namaKata } from '@/shared/util/teks';
import type { UlpScope } from '@/shared/wilayah/scope';

import type { Eksekusi } from './data';
import type { VarianEksekusi } from './varian';

export type BarisEksekusi = Baris<Eksekusi>;

/** Unlike the other reports, those of P0 are seen only by the crew of their own sub-ULP. */
export function seSubUlp({ ulp, up3, subUlp }: Eksekusi, scope: UlpScope): boolean {
  return scope.matchesRecord(ulp, up3, subUlp);
}

export const jumlahPohon = ({ jumlah }: BarisEksekusi) => angka(jumlah);
export const jenisEksekusi = ({ eksekusi }: BarisEksekusi) => eksekusi && kataBesar(eksekusi);
export const pohonDipangkas = (row: BarisEksekusi) => (jenisEksekusi(row) === 'PANGKAS' ? jumlahPohon(row) : 0);
export const pohonDitebang = (row: BarisEksekusi) => (jenisEksekusi(row) === 'TEBANG' ? jumlahPohon(row) : 0);

/** "Pangkas Mangga × 3". */
export function ringkasPekerjaan({ eksekusi, jenisPohon, jumlah }: BarisEksekusi): string {
  return [namaKata(eksekusi), jenisPohon, Number(jumlah) > 0 && `× ${jumlah}`].filter(Boolean).join(' ') || '—';
}

/** The photo that stands for a report: the collage if there is one, and a photo in the queue before a stored one. */
export function pickThumbnail(
  varian: VarianEksekusi,
  row: BarisEksekusi,
  { width, antre }: { width: number; antre?: PendingFotoOverride },
): string | null {
  const diAntrean = antre?.collage ?? antre?.sesudah ?? antre?.sebelum;
  if (diAntrean) return diAntrean;
  const tersimpan = Object.entries({
    collage: row.collageUrl,
    thumbnail: row.thumbnailUrl,
    sesudah: row.fotoSesudahUrls?.[0],
    sebelum: row.fotoSebelumUrls?.[0],
  });
  const [grup, url] = tersimpan.find(([, alamat]) => alamat) ?? [];
  if (!grup || !url) return null;
  // A report that waits in the outbox names its photos' files on the phone.
  return isLocalUri(url) ? url : varian.buildFotoProxyUrl(row.id, grup, { width, version: versiFoto(url) });
}
