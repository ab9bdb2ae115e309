import { angkaKoordinat } from '@/components/form/titik/aturan';
import { eksekutorUntukKirim } from '@/components/laporan/form/eksekutor';
import { rincianUntukKirim } from '@/components/laporan/form/rincian/baris';
import type { Asal } from '@/shared/form/asal';
import { photosAt } from '@/shared/form/photos';
import { antreanUntukSimpan } from '@/shared/laporan/antrean-edit';
import { createLaporanWithChildrenV2 } from '@/shared/laporan/buat';
import { editLaporan } from '@/shared/laporan/edit';
import { grupFotoLaporan } from '@/shared/laporan/foto-grup';
import { prepareLaporanFotoRefs } from '@/shared/laporan/foto-kirim';
import { editGrup, kolomFotoSetelahEdit, TANPA_FOTO, type FotoSebelumEdit } from '@/shared/laporan/foto-tersimpan';
import type { KolomLaporan } from '@/shared/laporan/kolom';
import type { BarisMaterial } from '@/shared/master/aturan';

import { GRUP_FOTO, JENIS_FOTO, MODUL, type DetailJtmr } from './data';
import type { IsianJtmr } from './form/isian';

interface Kiriman {
  isian: IsianJtmr;
  asal: Asal;
  /** Links the materials that have no id yet. */
  master: readonly BarisMaterial[];
}

/** What a new report and an edit send alike. */
function kolomLaporan(isian: IsianJtmr) {
  return {
    tanggal: isian.tanggal,
    up3: isian.up3.trim(),
    ulp: isian.ulp.trim(),
    penyulang: isian.penyulang.trim() || null,
    zona: isian.zona.trim() || null,
    segmen: isian.segmen.trim() || null,
    latitude: angkaKoordinat(isian.latitude),
    longitude: angkaKoordinat(isian.longitude),
    keterangan: isian.catatan.trim() || null,
    ...(isian.temuanId && { temuanId: isian.temuanId }),
  } satisfies KolomLaporan<typeof MODUL>;
}

/** The new photos, and the queue's rows of those that the user has taken out. */
async function siapkanFoto(isian: IsianJtmr, sebelum: FotoSebelumEdit = TANPA_FOTO) {
  const grup = GRUP_FOTO.map((group) => editGrup(photosAt(isian, group), { group, label: `Foto ${group}` }, sebelum));
  return {
    refs: await prepareLaporanFotoRefs(grup.flatMap(({ baru }) => baru)),
    buang: grup.flatMap(({ buang }) => buang),
  };
}

/** Queues a new report with its photos and its submission. Returns its id. */
export async function createPemeliharaanJtmrV2(
  { isian, asal, master }: Kiriman,
  role: string | undefined,
): Promise<string> {
  asal.progress('Menyimpan laporan...');
  const { refs } = await siapkanFoto(isian);
  return createLaporanWithChildrenV2(MODUL, asal, {
    parent: { ...kolomLaporan(isian), ...eksekutorUntukKirim(role, isian) },
    children: rincianUntukKirim(isian, master),
    refs,
  });
}

/** Queues an edit of `asli`, with its new photos and perhaps its submission. Its rows replace the stored ones. */
export async function editPemeliharaanJtmr(
  { isian, asal, master }: Kiriman,
  edit: { asli: DetailJtmr; ajukanDari?: string },
): Promise<string> {
  asal.progress('Memperbarui laporan...');
  const changes = kolomLaporan(isian);
  const children = rincianUntukKirim(isian, master);
  const tersimpan = grupFotoLaporan(edit.asli.laporan);
  const antrean = await antreanUntukSimpan({ asli: edit.asli, jenis: JENIS_FOTO, id: asal.id });
  const { refs, buang } = await siapkanFoto(isian, { tersimpan, ...antrean });
  const foto = kolomFotoSetelahEdit(tersimpan, isian, refs);
  await editLaporan({
    ...edit,
    modul: MODUL,
    laporanId: asal.id,
    userId: asal.userId,
    draftId: asal.draftId,
    changes,
    children,
    refs,
    buangFoto: { ids: buang },
    optimisticSnapshot: { laporan: { ...changes, ...foto }, items: children.items, materials: children.material },
  });
  return asal.id;
}
