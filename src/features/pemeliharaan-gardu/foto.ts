import type { PetaFotoDiHp } from '@/shared/foto-queue/hooks';
import { evidenSubPath } from '@/shared/foto-queue/kunci-slot';
import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import {
  buildFotoGarduEvidenUrl,
  buildFotoGarduUrl,
  type EVIDEN_GARDU_GROUPS,
  urlFotoLebar,
} from '@/shared/foto/alamat';
import type { FotoMetaRef } from '@/shared/foto/foto-meta';
import { fotoTampil, grupFotoLaporan, metaFotoGrup, type AlamatFoto, type GrupFoto } from '@/shared/laporan/foto-grup';
import type { GarduPemeliharaanEviden } from '@/shared/schemas/pemeliharaan-gardu';

import type { DetailPemeliharaan } from './data';

/** Before, during and after the work. The report and each of its evidence rows have all three. */
export type Grup = (typeof EVIDEN_GARDU_GROUPS)[number];

/**
 * The photos of the whole substation. The server keeps them in a mandatory evidence row. A report in the outbox has no
 * such row yet, and holds the lists itself.
 */
export function fotoGardu({ laporan, wajibEviden }: DetailPemeliharaan): GrupFoto[] {
  return grupFotoLaporan({ ...(wajibEviden ?? laporan), fotoTambahanUrls: laporan.fotoTambahanUrls });
}

export const urlsGrup = (groups: readonly GrupFoto[], grup: Grup) => groups.find(({ key }) => key === grup)?.urls ?? [];

export function alamatEviden(evidenId: string): AlamatFoto {
  return (id, group, opsi) => buildFotoGarduEvidenUrl(id, evidenId, group, opsi);
}

/** Whether a queued photo is of the evidence row with one of these ids: the server's, or one that this phone gave it. */
export const milikEviden = ({ parentChildId, parentChildTempId }: FotoAntrean, ids: readonly unknown[]) =>
  [parentChildId, parentChildTempId].some((id) => id !== null && ids.includes(id));

/** Whether the row comes from a save on this phone. Only those rows have `laporan_id`; the server's have `laporanId`. */
export const dariSimpanan = (eviden: GarduPemeliharaanEviden): boolean => 'laporan_id' in eviden;

const TANPA_ANTREAN: PetaFotoDiHp = new Map();

/** All photos of an evidence row, each with its caption for the lightbox. */
export function fotoEviden(laporanId: string, eviden: GarduPemeliharaanEviden, antre: PetaFotoDiHp) {
  return grupFotoLaporan(eviden).flatMap((grup) => {
    // While an edit waits, the server still has the photos at their old indexes, so their stored addresses are used.
    const langsung: AlamatFoto = (id, group, opsi = {}) => {
      const url = grup.urls[opsi.index ?? 0] ?? '';
      return url.startsWith('http') ? urlFotoLebar(url, opsi.width ?? 0) : alamatEviden(eviden.id)(id, group, opsi);
    };
    const sumber = dariSimpanan(eviden)
      ? { alamat: langsung, antre: TANPA_ANTREAN }
      : { alamat: alamatEviden(eviden.id), antre };
    const nama = grup.key.toUpperCase();
    return fotoTampil(grup, { ...sumber, id: laporanId, subPath: evidenSubPath(eviden.id) }).map(
      ({ kecil, penuh }, ke, semua) => ({
        kecil,
        url: penuh,
        label: `${eviden.jenis} · ${nama}`,
        meta: `Foto ${ke + 1} dari ${semua.length} (${nama})`,
      }),
    );
  });
}

export function metaFoto(detail: DetailPemeliharaan): FotoMetaRef[] {
  const { laporan, eviden = [] } = detail;
  return [
    ...metaFotoGrup(laporan.id, fotoGardu(detail), buildFotoGarduUrl),
    ...eviden.flatMap((baris) => metaFotoGrup(laporan.id, grupFotoLaporan(baris), alamatEviden(baris.id))),
  ];
}
