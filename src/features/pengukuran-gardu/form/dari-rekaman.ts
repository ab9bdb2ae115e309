import { v7 as uuidv7 } from 'uuid';

import type { Terbaca } from '@/components/form/layar/use-muat-edit';
import { garduDariLaporan, type GarduKurang } from '@/features/gardu/form/isian';
import { getFotoAntrean, type FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { bungkus } from '@/shared/laporan/rekaman';
import type { PengukuranGardu } from '@/shared/schemas/pengukuran-gardu';

import { nilaiKosong, nilaiDari } from '../aturan/fase';
import { jurusanBelumTermuat, jurusanLaporan } from '../aturan/jurusan';
import { bacaWaktu, FOTO_UKUR, type IsianUkur } from './isian';
import { slotDariLaporan } from './slot-foto';

/** Fills the form of an edit. */
export async function muatIsian(rekaman: { laporan: PengukuranGardu } | PengukuranGardu) {
  const { laporan } = bungkus(rekaman);
  return isianDariLaporan(laporan, await getFotoAntrean('laporan_pengukuran_gardu', laporan.id));
}

/** The values of a report that is edited. `antrean` has its photos in the upload queue. */
export function isianDariLaporan(
  laporan: PengukuranGardu,
  antrean: readonly FotoAntrean[],
): Terbaca<IsianUkur, GarduKurang | 'tanggal'> {
  if (jurusanBelumTermuat(laporan)) return 'tidak-lengkap';
  const modeUkur = laporan.mode === 'JURUSAN' ? 'JURUSAN' : 'INDUK';
  const jurusan = jurusanLaporan(laporan).map((baris) => ({ ...baris, id: baris.id || uuidv7() }));
  return {
    ...garduDariLaporan(laporan),
    ...(laporan.tanggal && { tanggal: laporan.tanggal }),
    waktu: bacaWaktu(laporan.waktu ?? laporan.data?.waktu),
    keterangan: laporan.keterangan ?? '',
    modeUkur,
    modeAwal: modeUkur,
    // By direction, the report's own values are totals, which nobody has measured at the busbar.
    nilai: modeUkur === 'INDUK' ? nilaiDari(laporan) : nilaiKosong,
    jurusan: jurusan.map((baris) => ({ id: baris.id, nilai: nilaiDari(baris) })),
    photos: slotDariLaporan(FOTO_UKUR, { laporan, jurusan, antrean }),
  };
}
