import type { LightboxImage } from '@/components/foto/lightbox/jenis';
import { isSatuFasa } from '@/features/gardu/aturan/beban';
import { alamatBerversi } from '@/shared/foto/alamat';
import type { FotoMetaRef } from '@/shared/foto/foto-meta';
import type { Laporan } from '@/shared/laporan/rekaman';
import type { PengukuranGardu } from '@/shared/schemas/pengukuran-gardu';
import { angkaAtauNull } from '@/shared/util/nilai';
import { gabungTeks } from '@/shared/util/teks';

import { bacaanDari, FASE_KEYS, SPEK_UKUR, faseDiukur } from './aturan/fase';
import { jurusanLaporan } from './aturan/jurusan';
import { fasaGardu } from './aturan/snapshot';
import { urlFotoJurusan } from './foto';

export const pembuatLaporan = ({ createdByName, createdByEmail, createdBy }: Laporan) =>
  createdByName ?? createdByEmail ?? createdBy;

/** The time of day with its tariff period. */
export function labelWaktu({ waktu, data }: Pick<PengukuranGardu, 'waktu' | 'data'>): string | undefined {
  const nilai = waktu ?? data?.waktu;
  if (!nilai) return undefined;
  return nilai === 'Malam' ? 'Malam · LWBP' : 'Siang · WBP';
}

/** The sets of readings: one for each direction, or else the report's own, which has no number. */
function setUkur(laporan: PengukuranGardu) {
  const jurusan = jurusanLaporan(laporan);
  return jurusan.length > 0
    ? jurusan.map((baris) => ({ baris, nomor: baris.nomor }))
    : [{ baris: laporan, nomor: null }];
}

/** The photo card of a report: a grid for each set of readings, and all their photos in one row for the viewer. */
export function susunFotoUkur(laporan: PengukuranGardu) {
  const semua = setUkur(laporan);
  const satuFasa = isSatuFasa(fasaGardu(laporan.garduSnapshot));
  // What was recorded is shown even where the register says that the substation has no such phase.
  const tampil = FASE_KEYS.filter(
    (fase) =>
      faseDiukur(satuFasa).includes(fase) ||
      semua.some(({ baris }) => angkaAtauNull(baris[fase]) !== null || urlFotoJurusan(baris, { fase })),
  );

  const galeri: LightboxImage[] = [];
  const kelompok = semua.map(({ baris, nomor }) => {
    const bacaan = bacaanDari(baris);
    const sel = tampil.map((fase) => {
      const { labelSingkat, satuan } = SPEK_UKUR[fase];
      const tersimpan = urlFotoJurusan(baris, { fase });
      const uri = tersimpan && alamatBerversi(tersimpan);
      const diGaleri = galeri.length;
      if (uri)
        galeri.push({ url: uri, label: gabungTeks(' · ', [nomor !== null && `Jurusan ${nomor}`, labelSingkat]) });
      return { label: fase.toUpperCase(), unit: satuan, nilai: bacaan[fase], uri, diGaleri };
    });
    return { nomor, sel, kurang: sel.filter(({ uri }) => !uri).length };
  });

  return {
    judul: satuFasa ? 'Foto ukur · 1 fasa' : 'Foto ukur',
    keterangan: gabungTeks(' · ', [
      semua[0]?.nomor === null && labelWaktu(laporan),
      `${galeri.length} dari ${semua.length * tampil.length} foto`,
    ]),
    kelompok,
    galeri,
  };
}

export function metaFotoUkur({ laporan }: { laporan: PengukuranGardu }): FotoMetaRef[] {
  return setUkur(laporan)
    .flatMap(({ baris }) => FASE_KEYS.flatMap((fase) => urlFotoJurusan(baris, { fase }) ?? []))
    .map((storageUrl) => ({ storageUrl, proxyUrl: alamatBerversi(storageUrl) }));
}
