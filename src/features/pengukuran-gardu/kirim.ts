import { angkaKoordinat } from '@/components/form/titik/aturan';
import { isianTautanCreate } from '@/features/work-order/tautan';
import type { Asal } from '@/shared/form/asal';
import { newPhotoAt, photosAt } from '@/shared/form/photos';
import { simpanBaru } from '@/shared/laporan/buat';
import { editLaporan } from '@/shared/laporan/edit';
import { prepareLaporanFotoRefs, yangBerhash, type FotoKirim, type FotoRef } from '@/shared/laporan/foto-kirim';
import { bungkus } from '@/shared/laporan/rekaman';
import { fotoPhasaField, snapshotBaru } from '@/shared/laporan/snapshot';
import type { PengukuranGardu } from '@/shared/schemas/pengukuran-gardu';

import { bacaanDari, bacaNilai, FASE_KEYS } from './aturan/fase';
import { hitungTotalJurusan } from './aturan/jurusan';
import { fasaGardu } from './aturan/snapshot';
import { SLOT_INDUK, slotJurusan, susunJurusanPayload, type IsianUkur } from './form/isian';
import { tempatFoto } from './form/jurusan';

/** The photos of the other mode stay behind, and stored ones are never sent again. */
function siapkanFoto(isian: IsianUkur, asal: Asal): Promise<FotoRef[]> {
  const slots = isian.modeUkur === 'JURUSAN' ? slotJurusan(isian) : SLOT_INDUK;
  const foto = slots.flatMap(({ tempat, fase, jurusanId, label }): FotoKirim[] => {
    const uri = newPhotoAt(isian, tempat)?.uri;
    if (!uri) return [];
    return [
      { uri, label: `Foto ${label}`, group: 'phasa', index: 0, phasa: fase, parentChildId: jurusanId ?? undefined },
    ];
  });
  if (foto.length > 0) asal.progres('Menghitung hash foto...');
  return prepareLaporanFotoRefs(foto);
}

/** What a new report and an edit send alike. By direction, the report's own readings are the totals. */
function susunUkuran(isian: IsianUkur) {
  const jurusan = isian.modeUkur === 'JURUSAN' ? susunJurusanPayload(isian.jurusan) : null;
  const total = jurusan && hitungTotalJurusan(jurusan, fasaGardu(isian.garduSnapshot));
  const kolom = {
    tanggal: isian.tanggal,
    latitude: angkaKoordinat(isian.latitude),
    longitude: angkaKoordinat(isian.longitude),
    keterangan: isian.keterangan.trim() || null,
    ...(total ? bacaanDari(total) : bacaNilai(isian.nilai)),
    data: { waktu: isian.waktu },
    ...(jurusan && { mode: 'JURUSAN', jurusan }),
  };
  return { kolom, kvaTotal: total?.kvaTotal ?? null };
}

/** The photo fields of the busbar or of one direction: a new photo by the file that is queued, else the stored one. */
function kolomFotoUkur(isian: IsianUkur, refs: readonly FotoRef[], jurusanId: string | null) {
  return Object.fromEntries(
    FASE_KEYS.flatMap((fase) => {
      const baru = refs.find(({ phasa, parentChildId = null }) => phasa === fase && parentChildId === jurusanId);
      const foto = baru ?? photosAt(isian, tempatFoto(jurusanId, fase))[0];
      return foto ? [[fotoPhasaField(fase), foto.uri]] : [];
    }),
  );
}

/** What screens show beside the sent fields until the server has worked it out itself. */
function pratinjau(isian: IsianUkur, refs: readonly FotoRef[]) {
  // Screens read `waktu` before `data.waktu`, so an edit that left it out would go on showing the old time.
  const { waktu } = isian;
  if (isian.modeUkur === 'INDUK') return { waktu, ...kolomFotoUkur(isian, refs, null) };
  const jurusan = susunJurusanPayload(isian.jurusan);
  return { waktu, jurusan: jurusan.map((baris) => ({ ...baris, ...kolomFotoUkur(isian, refs, baris.id) })) };
}

/** Queues a new report with its photos and its submission. Returns its id. */
export async function kirimPengukuran(isian: IsianUkur, asal: Asal): Promise<string> {
  asal.progres('Menyimpan laporan...');
  const { kolom, kvaTotal } = susunUkuran(isian);
  const header = {
    up3: isian.up3.trim(),
    ulp: isian.ulp.trim(),
    kodeGardu: isian.kodeGardu.trim(),
    garduSnapshot: isian.garduSnapshot,
    ...kolom,
    ...isianTautanCreate(isian.workOrder),
  };
  const daya = isian.modeUkur === 'JURUSAN' && { kvaTotal };
  return simpanBaru('pengukuran_gardu', asal, {
    refs: await siapkanFoto(isian, asal),
    susun: (refs) => ({
      payload: {
        laporan: { id: asal.id, ...header },
        fotoRefs: yangBerhash(refs).map(({ group, phasa, hash, parentChildId }) => ({
          group,
          phasa,
          hash,
          ...(parentChildId && { jurusanId: parentChildId }),
        })),
      },
      snapshot: { laporan: snapshotBaru(asal.id, { ...header, ...daya, ...pratinjau(isian, refs) }) },
    }),
  });
}

export interface EditPengukuran {
  /** The record that the form was filled from. */
  asli: { laporan: PengukuranGardu } | PengukuranGardu;
  ajukanDari?: string;
}

/** Queues an edit. It never carries the units or the substation. Queued photos of directions that are gone go with them. */
export async function editPengukuran(isian: IsianUkur, asal: Asal, { asli, ajukanDari }: EditPengukuran) {
  asal.progres('Memperbarui laporan...');
  const { kolom, kvaTotal } = susunUkuran(isian);
  const perJurusan = isian.modeUkur === 'JURUSAN';
  const changes = { ...kolom, ...(perJurusan ? { kvaTotal } : isian.modeAsli === 'JURUSAN' && { mode: 'INDUK' }) };
  const disimpan = kolom.jurusan?.map(({ id }) => id) ?? [];
  const dibuang = bungkus(asli).laporan.jurusan?.flatMap(({ id }) => (disimpan.includes(id) ? [] : [id]));
  const refs = await siapkanFoto(isian, asal);
  await editLaporan({
    modul: 'pengukuran_gardu',
    laporanId: asal.id,
    asli,
    changes,
    // At the busbar, a stored total would go on standing for the old readings.
    optimisticSnapshot: { jurusan: [], ...changes, kvaTotal, ...pratinjau(isian, refs) },
    refs,
    buangFoto: { anak: dibuang },
    ajukanDari,
  });
  return asal.id;
}
