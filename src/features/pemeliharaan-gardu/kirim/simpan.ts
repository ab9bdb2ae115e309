import { angkaKoordinat } from '@/components/form/titik/aturan';
import { eksekutorUntukKirim } from '@/components/laporan/form/eksekutor';
import { rincianUntukKirim } from '@/components/laporan/form/rincian/baris';
import { isianTautanCreate } from '@/features/work-order/tautan';
import type { Asal } from '@/shared/form/asal';
import { getFotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { createLaporanWithChildrenV2 } from '@/shared/laporan/buat';
import { editLaporan } from '@/shared/laporan/edit';
import { prepareLaporanFotoRefs } from '@/shared/laporan/foto-kirim';
import { kolomFotoSetelahEdit } from '@/shared/laporan/foto-tersimpan';
import { snapshotEviden } from '@/shared/laporan/snapshot';
import type { BarisMaterial } from '@/shared/master/aturan';

import { JENIS_FOTO, MODUL, type DetailPemeliharaan } from '../data';
import type { IsianPemeliharaan } from '../form/isian';
import { fotoGardu } from '../foto';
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
  };
}

/** Queues a new report with its photos and its submission. Returns its id. */
export async function createPemeliharaanGarduV2(kiriman: Kiriman, role: string | undefined): Promise<string> {
  const { isian, asal, master } = kiriman;
  asal.progres('Menyimpan laporan...');
  const { baru, eviden } = rencanaFoto(isian);
  return createLaporanWithChildrenV2(MODUL, asal, {
    parent: { ...kolomLaporan(isian), ...eksekutorUntukKirim(role, isian), ...isianTautanCreate(isian.workOrder) },
    children: { ...rincianUntukKirim(isian, master), eviden },
    refs: await prepareLaporanFotoRefs(baru),
  });
}

/** Hashes the new photos. That takes seconds, in which the queue goes on sending, so their indexes are set afterwards. */
async function siapkanFotoEdit({ isian, asal }: Kiriman) {
  const rencanaKini = async () => rencanaFoto(isian, await getFotoAntrean(JENIS_FOTO, asal.id));
  const berhash = await prepareLaporanFotoRefs((await rencanaKini()).baru);
  const rencana = await rencanaKini();
  const baru = berhash.map((ref, ke) => ({ ...ref, index: rencana.baru[ke]!.index }));
  return { ...rencana, refs: [...rencana.diulang, ...baru] };
}

/** Queues an edit of `asli`, with its new photos and perhaps its submission. Its rows replace the stored ones. */
export async function editPemeliharaanGardu(
  kiriman: Kiriman,
  edit: { asli: DetailPemeliharaan; ajukanDari?: string },
): Promise<string> {
  const { isian, asal, master } = kiriman;
  asal.progres('Memperbarui laporan...');
  const changes = kolomLaporan(isian);
  const { items, material } = rincianUntukKirim(isian, master);
  const { refs, buang, eviden, evidenTampil } = await siapkanFotoEdit(kiriman);
  const foto = kolomFotoSetelahEdit(fotoGardu(edit.asli), isian, refs);
  // The server takes these three from the register. While the edit waits, screens must not show the old substation's.
  const { penyulang = null, zona = null, segmen = null } = isian.garduSnapshot ?? {};
  const jaringan = isian.asetGarduId !== edit.asli.laporan.asetGarduId && { penyulang, zona, segmen };
  await editLaporan({
    ...edit,
    modul: MODUL,
    laporanId: asal.id,
    changes,
    children: { items, material, eviden },
    refs,
    buangFoto: { ids: buang },
    optimisticSnapshot: {
      laporan: { ...changes, ...jaringan, ...foto },
      items,
      materials: material,
      eviden: snapshotEviden(asal.id, evidenTampil, refs),
      wajibEviden: null,
    },
  });
  return asal.id;
}
