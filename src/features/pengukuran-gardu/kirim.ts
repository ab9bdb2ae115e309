import { angkaKoordinat } from '@/components/form/titik/aturan';
import { isianTautanCreate } from '@/features/work-order/tautan';
import type { Asal } from '@/shared/form/asal';
import { simpanBaru } from '@/shared/laporan/buat';
import { editLaporan } from '@/shared/laporan/edit';
import type { FotoRef } from '@/shared/laporan/foto-kirim';
import type { KolomLaporan } from '@/shared/laporan/kolom';
import { bungkus } from '@/shared/laporan/rekaman';
import { snapshotBaru } from '@/shared/laporan/snapshot';
import type { PengukuranGardu } from '@/shared/schemas/pengukuran-gardu';
import { angkaAtauNull } from '@/shared/util/nilai';

import { bacaanDari, bacaNilai } from './aturan/fase';
import { jurusanLaporan, totalUntukKirim } from './aturan/jurusan';
import { fasaGardu } from './aturan/snapshot';
import { FOTO_UKUR, susunJurusanPayload, ukuranTampil, type IsianUkur } from './form/isian';
import {
  fotoRefsUkur,
  fotoIndukDilepas,
  fotoUkurBaru,
  jurusanDihapus,
  pratinjauFoto,
  siapkanFoto,
  tanpaFotoInduk,
} from './kirim-foto';

/**
 * What a new report and an edit of `asli` send alike, and what screens show besides until the server has worked it out itself. By
 * direction, the report's own readings are the totals.
 */
function susunUkur(isian: IsianUkur, refs: readonly FotoRef[], asli?: PengukuranGardu) {
  const { tanggal, waktu } = isian;
  const kolom = {
    tanggal,
    latitude: angkaKoordinat(isian.latitude),
    longitude: angkaKoordinat(isian.longitude),
    keterangan: isian.keterangan.trim() || null,
    data: { waktu },
  };
  const foto = pratinjauFoto(FOTO_UKUR, isian, refs);
  // Screens read `waktu` before `data.waktu`, so an edit that left it out would go on showing the old time. In the same way
  // they would go on showing the power of the old readings.
  if (isian.modeUkur === 'INDUK') {
    return { kirim: { ...kolom, ...bacaNilai(isian.nilai) }, pratinjau: { waktu, kvaTotal: null, ...foto(null) } };
  }
  const jurusan = susunJurusanPayload(isian.jurusan);
  const tersimpan = asli && {
    jurusan: jurusanLaporan(asli),
    total: { ...bacaanDari(asli), kvaTotal: angkaAtauNull(asli.kvaTotal) },
  };
  const { kvaTotal, ...total } = totalUntukKirim(jurusan, fasaGardu(isian.garduSnapshot), tersimpan);
  return {
    kirim: { ...kolom, ...total, mode: 'JURUSAN' as const, jurusan },
    pratinjau: {
      waktu,
      kvaTotal,
      ...tanpaFotoInduk(FOTO_UKUR),
      jurusan: jurusan.map((baris) => ({ ...baris, ...foto(baris.id) })),
    },
  };
}

/** Queues a new report with its photos and its submission. Returns its id. */
export async function createPengukuranGarduV2(diisi: IsianUkur, asal: Asal): Promise<string> {
  const isian = ukuranTampil(diisi);
  function susun(refs: readonly FotoRef[]) {
    const { kirim, pratinjau } = susunUkur(isian, refs);
    const laporan = {
      up3: isian.up3.trim(),
      ulp: isian.ulp.trim(),
      kodeGardu: isian.kodeGardu.trim(),
      garduSnapshot: isian.garduSnapshot,
      ...kirim,
      ...isianTautanCreate(isian.workOrder),
    } satisfies KolomLaporan<'pengukuran_gardu'>;
    return {
      payload: { laporan: { id: asal.id, ...laporan }, fotoRefs: fotoRefsUkur(refs) },
      snapshot: { laporan: snapshotBaru(asal, { ...laporan, ...pratinjau }) },
    };
  }
  const refs = await siapkanFoto(fotoUkurBaru(FOTO_UKUR, isian), asal, 'Menyimpan laporan...');
  return simpanBaru('pengukuran_gardu', asal, { refs, susun });
}

export interface EditPengukuran {
  /** The record that the form was filled from. */
  asli: { laporan: PengukuranGardu } | PengukuranGardu;
  ajukanDari?: string;
}

/**
 * Queues an edit. It never carries the units or the substation, and keeps what the report has of phases that the form hides.
 * Queued photos of directions that are gone go with them, and those of the busbar when the report moves to directions.
 */
export async function editPengukuran(isian: IsianUkur, asal: Asal, { asli, ajukanDari }: EditPengukuran) {
  const { laporan } = bungkus(asli);
  const refs = await siapkanFoto(fotoUkurBaru(FOTO_UKUR, isian), asal, 'Memperbarui laporan...');
  const { kirim, pratinjau } = susunUkur(isian, refs, laporan);
  const changes = {
    ...kirim,
    ...(isian.modeUkur === 'JURUSAN'
      ? { kvaTotal: pratinjau.kvaTotal }
      : isian.modeAwal === 'JURUSAN' && { mode: 'INDUK' as const }),
  };
  await editLaporan({
    modul: 'pengukuran_gardu',
    laporanId: asal.id,
    userId: asal.userId,
    draftId: asal.draftId,
    asli,
    changes,
    optimisticSnapshot: { jurusan: [], ...changes, ...pratinjau },
    refs,
    buangFoto: {
      ids: await fotoIndukDilepas(isian, 'laporan_pengukuran_gardu', asal.id),
      anak: jurusanDihapus(isian, laporan.jurusan),
    },
    ajukanDari,
  });
  return asal.id;
}
