import { v7 as uuidv7 } from 'uuid';

import type { Terbaca } from '@/components/form/layar/use-muat-edit';
import { materialDari } from '@/components/laporan/form/rincian/baris';
import { garduDariLaporan, type GarduKurang } from '@/features/gardu/form/isian';
import { nilaiDari } from '@/features/pengukuran-gardu/aturan/fase';
import { jurusanBelumTermuat, jurusanLaporan } from '@/features/pengukuran-gardu/aturan/jurusan';
import { slotDariLaporan } from '@/features/pengukuran-gardu/form/slot-foto';
import { storedPhoto } from '@/shared/form/photos';
import { getFotoAntrean, type FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { tanyakanFoto } from '@/shared/foto-queue/worker/tanya';
import { bungkus } from '@/shared/laporan/rekaman';

import { JENIS_EVIDEN } from '../aturan/alamat-eviden';
import { evidenDiragukan, evidenLaporan } from '../aturan/eviden';
import { perSisi, sisiJurusan, type BarisBacaan } from '../aturan/sisi';
import type { RekamanSeimbang } from '../data';
import { FIELD_FOTO_FASA, SISI_KOSONG, type IsianSeimbang } from './isian';

type Kurang = GarduKurang | 'tanggal' | 'eksekutor' | 'pelaksana' | 'usulan' | 'usulanDipakai';

const nilaiTersimpan = (baris: BarisBacaan) => perSisi((sisi) => nilaiDari(sisiJurusan(baris, sisi)));

/** The materials stand beside the report. A copy that is only the bare report has them inside it. */
export function materialRekaman(rekaman: RekamanSeimbang) {
  const { laporan, materials }: Partial<RekamanSeimbang> = bungkus(rekaman);
  return materialDari(materials ?? laporan?.materials);
}

/** Fills the form of an edit. */
export async function muatIsian(rekaman: RekamanSeimbang): Promise<Terbaca<IsianSeimbang, Kurang>> {
  const { laporan } = bungkus(rekaman);
  const bacaAntrean = () => getFotoAntrean('laporan_penyeimbangan_gardu', laporan.id);
  await tanyakanFoto(evidenDiragukan(laporan, await bacaAntrean()));
  return isianDariRekaman(rekaman, await bacaAntrean());
}

/** The values of a report that is edited. `antrean` has its photos in the upload queue. */
export function isianDariRekaman(
  rekaman: RekamanSeimbang,
  antrean: readonly FotoAntrean[],
): Terbaca<IsianSeimbang, Kurang> {
  const { laporan } = bungkus(rekaman);
  if (jurusanBelumTermuat(laporan)) return 'tidak-lengkap';
  const modeUkur = laporan.mode === 'JURUSAN' ? 'JURUSAN' : 'INDUK';
  const jurusan = jurusanLaporan(laporan).map((baris) => ({ ...baris, id: baris.id || uuidv7() }));
  const evidenAwal = evidenLaporan(laporan, antrean);
  const eviden = JENIS_EVIDEN.map(({ group }) => {
    const milik = evidenAwal.filter((foto) => foto.group === group);
    return [group, milik.map(({ uri, hash }, ke) => ({ ...storedPhoto(uri, ke), hash }))] as const;
  });
  return {
    ...garduDariLaporan(laporan),
    ...(laporan.tanggal && { tanggal: laporan.tanggal }),
    keterangan: laporan.keterangan ?? '',
    modeUkur,
    modeAwal: modeUkur,
    // Per direction the report's own columns are totals, which nobody has measured at the busbar.
    induk: modeUkur === 'INDUK' ? nilaiTersimpan(laporan) : SISI_KOSONG,
    jurusan: jurusan.map((baris) => ({
      id: baris.id,
      diseimbangkan: baris.diseimbangkan === true,
      ...nilaiTersimpan(baris),
    })),
    materials: materialRekaman(rekaman),
    evidenAwal,
    photos: { ...slotDariLaporan(FIELD_FOTO_FASA, { laporan, jurusan, antrean }), ...Object.fromEntries(eviden) },
  };
}
