import type { PendingFotoOverride } from '@/shared/foto-queue/hooks';
import { fotoSlot } from '@/shared/laporan/foto-slot';

import type { Eksekusi } from './data';
import type { VarianEksekusi } from './varian';

/** Width to height: two upright photos side by side. */
export const RASIO_KOLASE = 1.5;

/** A report made on the phone has a field only for the groups in which it has photos. */
type BerFoto = Pick<Eksekusi, 'id'> & Partial<Pick<Eksekusi, 'fotoSebelumUrls' | 'fotoSesudahUrls' | 'collageUrl'>>;

export function fotoEksekusi(varian: VarianEksekusi, laporan: BerFoto, antre?: PendingFotoOverride) {
  return fotoSlot({
    id: laporan.id,
    grup: {
      sebelum: { judul: 'Foto Sebelum Eksekusi', tersimpan: laporan.fotoSebelumUrls },
      sesudah: { judul: 'Foto Sesudah Eksekusi', tersimpan: laporan.fotoSesudahUrls },
      collage: { judul: 'Collage Sebelum-Sesudah', tersimpan: [laporan.collageUrl] },
    },
    alamatFoto: varian.buildFotoProxyUrl,
    antre,
  });
}
