import { angkaKoordinat } from '@/components/form/titik/aturan';
import { eksekutorUntukKirim } from '@/components/laporan/form/eksekutor';
import { rincianUntukKirim } from '@/components/laporan/form/rincian/baris';
import { isianTautanCreate } from '@/features/work-order/tautan';
import type { Asal } from '@/shared/form/asal';
import { FotoBerangkatError } from '@/shared/foto-queue/queue/edit';
import { createLaporanWithChildrenV2 } from '@/shared/laporan/buat';
import { editLaporan, mutasiEdit, type EditLaporan } from '@/shared/laporan/edit';
import { prepareLaporanFotoRefs, type FotoRef } from '@/shared/laporan/foto-kirim';
import { kolomFotoSetelahEdit } from '@/shared/laporan/foto-tersimpan';
import type { KolomLaporan } from '@/shared/laporan/kolom';
import { snapshotEviden } from '@/shared/laporan/snapshot';
import type { BarisMaterial } from '@/shared/master/aturan';
import { EVIDENCE } from '@/shared/versi/medan';

import { MODUL, type DetailPemeliharaan } from '../data';
import type { IsianPemeliharaan } from '../form/isian';
import { fotoGardu } from '../foto';
import { bacaSaatSimpan, denganAlamatKini, denganEvidenSusulan, type SaatSimpan } from './form-lain';
import { rencanaFoto } from './foto';

interface Kiriman {
  isian: IsianPemeliharaan;
  asal: Asal;
  /** Links the materials that have no id yet. */
  master: readonly BarisMaterial[];
}

/** What a new report and an edit send alike. */
function kolomLaporan(isian: IsianPemeliharaan) {
  return {
    tanggal: isian.tanggal,
    up3: isian.up3.trim(),
    ulp: isian.ulp.trim(),
    kodeGardu: isian.kodeGardu.trim() || null,
    namaGardu: isian.namaGardu.trim() || null,
    asetGarduId: isian.asetGarduId,
    garduSnapshot: isian.garduSnapshot,
    latitude: angkaKoordinat(isian.latitude),
    longitude: angkaKoordinat(isian.longitude),
    keterangan: isian.catatan.trim() || null,
  } satisfies KolomLaporan<typeof MODUL>;
}

/** Queues a new report with its photos and its submission. Returns its id. */
export async function createPemeliharaanGarduV2(kiriman: Kiriman, role: string | undefined): Promise<string> {
  const { isian, asal, master } = kiriman;
  asal.progress('Menyimpan laporan...');
  const { baru, eviden } = rencanaFoto(isian);
  return createLaporanWithChildrenV2(MODUL, asal, {
    parent: { ...kolomLaporan(isian), ...eksekutorUntukKirim(role, isian), ...isianTautanCreate(isian.workOrder) },
    children: { ...rincianUntukKirim(isian, master), eviden },
    refs: await prepareLaporanFotoRefs(baru),
  });
}

interface Edit {
  /** The record that the form was filled from. */
  asli: DetailPemeliharaan;
  ajukanDari?: string;
}

interface Rencana {
  berhash: readonly FotoRef[];
  ulangi?: boolean;
}

/** An edit whose new photos are hashed already, as it is queued. */
function susunEdit(
  { isian, asal, master }: Kiriman,
  edit: Edit,
  { saat, berhash, ulangi }: Rencana & { saat: SaatSimpan },
): EditLaporan<typeof MODUL> {
  const { baru, menunggu, buang, eviden } = rencanaFoto(isian, saat);
  const changes = kolomLaporan(isian);
  const { items, material } = rincianUntukKirim(isian, master);
  const fotoBaru = berhash.map(({ uri, hash }, ke) => ({ ...baru[ke]!, uri, hash }));
  const antre = menunggu.map(({ id }) => id);
  const foto = kolomFotoSetelahEdit(fotoGardu(edit.asli), isian, fotoBaru);
  // The server takes these three from the register. While the edit waits, screens must not show the old substation's.
  const { penyulang = null, zona = null, segmen = null } = isian.garduSnapshot ?? {};
  const jaringan = isian.asetGarduId !== edit.asli.laporan.asetGarduId && { penyulang, zona, segmen };
  return {
    ...edit,
    modul: MODUL,
    laporanId: asal.id,
    userId: asal.userId,
    draftId: asal.draftId,
    changes,
    children: { items, material, eviden },
    ...(ulangi
      ? { refs: [...menunggu, ...fotoBaru], buangFoto: { ids: [...buang, ...antre] } }
      : { refs: fotoBaru, buangFoto: { ids: buang }, fotoMenyusul: antre }),
    optimisticSnapshot: {
      laporan: { ...changes, ...jaringan, ...foto },
      items,
      materials: material,
      eviden: snapshotEviden(asal.id, eviden, [...menunggu, ...fotoBaru]),
      wajibEviden: null,
    },
  };
}

/**
 * Queues an edit whose new photos are hashed already. Evidence that still waits follows it. With `ulangi` it is queued once more
 * instead, so that it doesn't matter which of it is sent before the edit.
 */
async function antrekanEdit(kiriman: Kiriman, edit: Edit, rencana: Rencana): Promise<void> {
  const saat = await bacaSaatSimpan(edit.asli);
  const isian = denganAlamatKini(kiriman.isian, saat);
  const susun = (isi: IsianPemeliharaan) => susunEdit({ ...kiriman, isian: isi }, edit, { ...rencana, saat });
  const sendiri = susun(isian);
  const { seen = {} } = mutasiEdit(sendiri);
  await editLaporan(EVIDENCE in seen ? susun(denganEvidenSusulan(isian, saat)) : sendiri);
}

/** Queues an edit of `asli`, with its new photos and perhaps its submission. Its rows replace the stored ones. */
export async function editPemeliharaanGardu(kiriman: Kiriman, edit: Edit): Promise<string> {
  const { isian, asal } = kiriman;
  asal.progress('Memperbarui laporan...');
  const saat = await bacaSaatSimpan(edit.asli);
  // Hashing takes seconds, in which the queue goes on sending. Only the order of the new photos is the same afterwards.
  const berhash = await prepareLaporanFotoRefs(rencanaFoto(denganAlamatKini(isian, saat), saat).baru);
  try {
    await antrekanEdit(kiriman, edit, { berhash });
  } catch (failure) {
    if (!(failure instanceof FotoBerangkatError)) throw failure;
    await antrekanEdit(kiriman, edit, { berhash, ulangi: true });
  }
  return asal.id;
}
