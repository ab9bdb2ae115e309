/*
 * Shows a period's ROW or P0 reports as a dashboard and as a recap list. The period feeds one list
 * reading, and that same reading goes to both views, so they work from the same reports. The
 * variant decides the API, the title, the button's colour and whether sub-ULPs separate the
 * reports.
 */
import TreePine from 'lucide-react-native/icons/tree-pine';
import { useMemo } from 'react';

import { usePeriode } from '@/components/daftar/use-periode';
import { DaftarLaporan } from '@/components/laporan/daftar/DaftarLaporan';
import type { Rekap } from '@/components/laporan/daftar/rekap';
import { useDaftarLaporan } from '@/components/laporan/daftar/use-daftar-laporan';
import { PHOTO_WIDTH } from '@/shared/foto/alamat';
import { useWarna } from '@/shared/ui/tema';
import { namaKata } from '@/shared/util/teks';

import { DasborEksekusi } from '../bagian/DasborEksekusi';
import { pickThumbnail, ringkasPekerjaan, seSubUlp, type BarisEksekusi } from '../daftar';
import type { VarianEksekusi } from '../varian';

const LEBAR_FOTO = { baris: PHOTO_WIDTH.LIST, kartu: PHOTO_WIDTH.TILE };

function rekapEksekusi(varian: VarianEksekusi): Rekap<BarisEksekusi> {
  return {
    // An empty segment falls through to the zone, and a row with neither gets a dash, so no row is
    // left without a title.
    isi: (row) => ({ judul: row.segmen || row.zona || '—', teks: ringkasPekerjaan(row) }),
    foto: { alamat: (row, untuk, antre) => pickThumbnail(varian, row, { width: LEBAR_FOTO[untuk], antre }) },
    nama: namaKata,
    kosong: { Icon: TreePine, teks: `Tap tombol + di beranda untuk buat laporan Eksekusi ${varian.nama} pertama.` },
  };
}

/** The ROW or the P0 reports of a period, as a dashboard and as a list. */
export function EksekusiRowScreen({ varian }: { varian: VarianEksekusi }) {
  const { hijau, bahaya } = useWarna();
  const periode = usePeriode('BULAN_INI');
  // Only P0 passes seSubUlp. With it a crew sees its own sub-ULP's reports; for ROW the option is
  // undefined and the sub-ULP plays no part.
  const daftar = useDaftarLaporan(varian.modul, varian.api, periode, {
    seunit: varian.denganSubUlp ? seSubUlp : undefined,
  });
  // rekapEksekusi makes new functions on each call, so the memo keeps the same object between
  // renders until the variant changes.
  const rekap = useMemo(() => rekapEksekusi(varian), [varian]);
  return (
    <DaftarLaporan
      judul={`Eksekusi ${varian.nama}`}
      daftar={daftar}
      aksenFab={varian.nama === 'P0' ? bahaya : hijau[600]}
      dasbor={<DasborEksekusi varian={varian} daftar={daftar} />}
      rekap={rekap}
    />
  );
}
