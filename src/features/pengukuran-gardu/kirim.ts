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

import { bacaanDari, bacaNilai, numOrNull } from './aturan/fase';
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

/** What a new report and an edit of `asli` send alike. By direction, the report's own readings are the totals. */
function susunUkuran(isian: IsianUkur, asli?: PengukuranGardu) {
  const jurusan = isian.modeUkur === 'JURUSAN' ? susunJurusanPayload(isian.jurusan) : null;
  const tersimpan = asli && {
    jurusan: jurusanLaporan(asli),
    total: { ...bacaanDari(asli), kvaTotal: numOrNull(asli.kvaTotal) },
  };
  const total = jurusan && totalUntukKirim(jurusan, fasaGardu(isian.garduSnapshot), tersimpan);
  const kolom = {
    tanggal: isian.tanggal,
    latitude: angkaKoordinat(isian.latitude),
    longitude: angkaKoordinat(isian.longitude),
    keterangan: isian.keterangan.trim() || null,
    ...(total ? bacaanDari(total) : bacaNilai(isian.nilai)),
    data: { waktu: isian.waktu },
    ...(jurusan && { mode: 'JURUSAN' as const, jurusan }),
  };
  return { kolom, kvaTotal: total?.kvaTotal ?? null };
}

/** What screens show beside the sent fields until the server has worked it out itself. */
function pratinjau(isian: IsianUkur, refs: readonly FotoRef[]) {
  // Screens read `waktu` before `data.waktu`, so an edit that left it out would go on showing the old time.
  const { waktu } = isian;
  const foto = pratinjauFoto(FOTO_UKUR, isian, refs);
  if (isian.modeUkur === 'INDUK') return { waktu, ...foto(null) };
  const jurusan = susunJurusanPayload(isian.jurusan);
  return { waktu, ...tanpaFotoInduk(FOTO_UKUR), jurusan: jurusan.map((baris) => ({ ...baris, ...foto(baris.id) })) };
}

/** Queues a new report with its photos and its submission. Returns its id. */
export async function createPengukuranGarduV2(diisi: IsianUkur, asal: Asal): Promise<string> {
  const isian = ukuranTampil(diisi);
  const { kolom, kvaTotal } = susunUkuran(isian);
  const header = {
    up3: isian.up3.trim(),
    ulp: isian.ulp.trim(),
    kodeGardu: isian.kodeGardu.trim(),
    garduSnapshot: isian.garduSnapshot,
    ...kolom,
    ...isianTautanCreate(isian.workOrder),
  } satisfies KolomLaporan<'pengukuran_gardu'>;
  const daya = isian.modeUkur === 'JURUSAN' && { kvaTotal };
  return simpanBaru('pengukuran_gardu', asal, {
    refs: await siapkanFoto(fotoUkurBaru(FOTO_UKUR, isian), asal, 'Menyimpan laporan...'),
    susun: (refs) => ({
      payload: { laporan: { id: asal.id, ...header }, fotoRefs: fotoRefsUkur(refs) },
      snapshot: { laporan: snapshotBaru(asal, { ...header, ...daya, ...pratinjau(isian, refs) }) },
    }),
  });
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
  const { kolom, kvaTotal } = susunUkuran(isian, laporan);
  const perJurusan = isian.modeUkur === 'JURUSAN';
  const changes = {
    ...kolom,
    ...(perJurusan ? { kvaTotal } : isian.modeAwal === 'JURUSAN' && { mode: 'INDUK' as const }),
  };
  const refs = await siapkanFoto(fotoUkurBaru(FOTO_UKUR, isian), asal, 'Memperbarui laporan...');
  await editLaporan({
    modul: 'pengukuran_gardu',
    laporanId: asal.id,
    userId: asal.userId,
    asli,
    changes,
    // At the busbar `kvaTotal` is null. Otherwise screens would go on showing the power of the old readings.
    optimisticSnapshot: { jurusan: [], ...changes, kvaTotal, ...pratinjau(isian, refs) },
    refs,
    buangFoto: {
      ids: await fotoIndukDilepas(isian, 'laporan_pengukuran_gardu', asal.id),
      anak: jurusanDihapus(isian, laporan.jurusan),
    },
    ajukanDari,
  });
  return asal.id;
}
