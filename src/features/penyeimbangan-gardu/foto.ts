import type { LightboxImage } from '@/components/foto/lightbox/jenis';
import { FASE_KEYS } from '@/features/pengukuran-gardu/aturan/fase';
import { jurusanBelumTermuat, jurusanLaporan } from '@/features/pengukuran-gardu/aturan/jurusan';
import { fieldFotoUkur, urlFotoJurusan } from '@/features/pengukuran-gardu/foto';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { alamatBerversi, buildFotoPenyeimbanganUrl, PHOTO_WIDTH, versiFoto } from '@/shared/foto/alamat';
import type { FotoMetaRef } from '@/shared/foto/foto-meta';
import type { PenyeimbanganGardu, PenyeimbanganJurusan } from '@/shared/schemas/penyeimbangan-gardu';

import { alamatEviden, JENIS_EVIDEN } from './aturan/alamat-eviden';
import { LABEL_SISI, perSisi, SISI_SEIMBANG, type BarisBacaan, type PerSisi } from './aturan/sisi';

/** One photo of a report. `url` is its full size. */
export interface FotoSeimbang extends LightboxImage {
  label: string;
  /** Its address as the record has it. */
  tersimpan: string;
  /** The address for a tile. */
  ubin: string;
}

/** The readings of the whole substation, or of one direction, with their photos in the order of the phases. */
export interface BlokFotoUkur {
  nomor: number | null;
  diseimbangkan: boolean;
  bacaan: BarisBacaan;
  foto: PerSisi<(FotoSeimbang | null)[]>;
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

function blokFoto(laporan: PenyeimbanganGardu, jurusan?: PenyeimbanganJurusan): BlokFotoUkur {
  const bacaan = jurusan ?? laporan;
  const awalan = jurusan ? `Jurusan ${jurusan.nomor} · ` : '';
  const foto = perSisi((sisi) =>
    FASE_KEYS.map((fase) => {
      const tersimpan = urlFotoJurusan(bacaan, { fase, sisi });
      const label = `${awalan}${fase.toUpperCase()} ${LABEL_SISI[sisi]}`;
      const tempat = { label, field: fieldFotoUkur({ fase, sisi }), jurusanId: jurusan?.id };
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

export interface EntriFotoSeimbang {
  label: string;
  foto: FotoSeimbang | null;
}

/** A kind without photos keeps one empty tile. */
function ubinEviden(laporan: PenyeimbanganGardu): EntriFotoSeimbang[] {
  return JENIS_EVIDEN.flatMap((jenis) => {
    const alamat = alamatEviden(laporan, jenis);
    if (alamat.length === 0) return { label: jenis.label, foto: null };
    return alamat.map((tersimpan, index): EntriFotoSeimbang => {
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
