import type { LightboxImage } from '@/components/foto/lightbox/jenis';
import { FASE_KEYS } from '@/features/pengukuran-gardu/aturan/fase';
import { urutkanJurusan } from '@/features/pengukuran-gardu/aturan/jurusan';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { alamatBerversi, buildFotoPenyeimbanganUrl, PHOTO_WIDTH, versiFoto } from '@/shared/foto/alamat';
import type { FotoMetaRef } from '@/shared/foto/foto-meta';
import type { PenyeimbanganGardu } from '@/shared/schemas/penyeimbangan-gardu';

import { alamatEviden, JENIS_EVIDEN } from './aturan/eviden';
import {
  fieldFotoSeimbang,
  jurusanBelumTermuat,
  LABEL_SISI,
  perSisi,
  SISI_SEIMBANG,
  urlFotoSeimbang,
  type BarisBacaan,
  type PerSisi,
} from './aturan/sisi';

/** One photo of a report. `url` is its full size. */
export interface FotoSeimbang extends LightboxImage {
  label: string;
  tersimpan: string;
  ubin: string;
}

/** The readings of the whole substation, or of one direction, with their photos in the order of the phases. */
export interface BlokFotoUkur {
  nomor: number | null;
  diseimbangkan: boolean;
  bacaan: BarisBacaan;
  foto: PerSisi<(FotoSeimbang | null)[]>;
}

/** The directions in the order of their numbers. None for a report that was measured at the busbar. */
export function jurusanLaporan({ mode, jurusan }: PenyeimbanganGardu) {
  return mode === 'JURUSAN' && Array.isArray(jurusan) ? urutkanJurusan(jurusan) : [];
}

interface Tempat {
  label: string;
  field: string;
  jurusanId?: string;
  index?: number;
}

function fotoDi(id: string, tersimpan: string, { label, field, ...tempat }: Tempat): FotoSeimbang {
  const opsi = { ...tempat, width: PHOTO_WIDTH.FULL, version: versiFoto(tersimpan) };
  const url = isLocalUri(tersimpan) ? tersimpan : buildFotoPenyeimbanganUrl(id, field, opsi);
  return { label, url, tersimpan, ubin: alamatBerversi(tersimpan) };
}

function blokFoto(laporan: PenyeimbanganGardu, jurusan?: ReturnType<typeof jurusanLaporan>[number]): BlokFotoUkur {
  const bacaan = jurusan ?? laporan;
  const awalan = jurusan ? `Jurusan ${jurusan.nomor} · ` : '';
  const foto = perSisi((sisi) =>
    FASE_KEYS.map((fase) => {
      const tersimpan = urlFotoSeimbang(bacaan, { fase, sisi });
      const label = `${awalan}${fase.toUpperCase()} ${LABEL_SISI[sisi]}`;
      const tempat = { label, field: fieldFotoSeimbang(fase, sisi), jurusanId: jurusan?.id };
      return tersimpan === null ? null : fotoDi(laporan.id, tersimpan, tempat);
    }),
  );
  return { nomor: jurusan?.nomor ?? null, diseimbangkan: jurusan?.diseimbangkan === true, bacaan, foto };
}

function semuaBlok(laporan: PenyeimbanganGardu): BlokFotoUkur[] {
  if (jurusanBelumTermuat(laporan)) return [];
  const jurusan = jurusanLaporan(laporan);
  return jurusan.length > 0 ? jurusan.map((satu) => blokFoto(laporan, satu)) : [blokFoto(laporan)];
}

/** A kind without photos keeps one empty tile. */
function ubinEviden(laporan: PenyeimbanganGardu): { label: string; foto: FotoSeimbang | null }[] {
  return JENIS_EVIDEN.flatMap((jenis) => {
    const alamat = alamatEviden(laporan, jenis);
    if (alamat.length === 0) return { label: jenis.label, foto: null };
    return alamat.map((tersimpan, index): ReturnType<typeof ubinEviden>[number] => {
      const label = alamat.length > 1 ? `${jenis.label} ${index + 1}` : jenis.label;
      return { label, foto: fotoDi(laporan.id, tersimpan, { label, field: jenis.group, index }) };
    });
  });
}

/** The photos of a report as its detail shows them. The readings' photos and the evidence have a gallery each. */
export function fotoSeimbang(laporan: PenyeimbanganGardu) {
  const blok = semuaBlok(laporan);
  const eviden = ubinEviden(laporan);
  const galeriUkur = blok.flatMap(({ foto }) => SISI_SEIMBANG.flatMap((sisi) => foto[sisi])).filter((satu) => !!satu);
  const galeriEviden = eviden.flatMap(({ foto }) => foto ?? []);
  const semua = [...galeriUkur, ...galeriEviden];
  const meta: FotoMetaRef[] = semua
    .filter(({ tersimpan }) => !isLocalUri(tersimpan))
    .map(({ tersimpan, url }) => ({ storageUrl: tersimpan, proxyUrl: url }));
  return { blok, eviden, galeriUkur, galeriEviden, jumlah: semua.length, meta };
}
