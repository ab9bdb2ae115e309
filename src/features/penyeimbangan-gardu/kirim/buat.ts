import { eksekutorUntukKirim } from '@/components/laporan/form/eksekutor';
import { fotoRefsUkur, siapkanFoto } from '@/features/pengukuran-gardu/kirim-foto';
import { isianTautanCreate } from '@/features/work-order/tautan';
import type { Asal } from '@/shared/form/asal';
import { simpanBaru } from '@/shared/laporan/buat';
import type { FotoRef } from '@/shared/laporan/foto-kirim';
import { snapshotBaru } from '@/shared/laporan/snapshot';
import type { BarisMaterial } from '@/shared/master/aturan';

import { ukuranTampil, type IsianSeimbang } from '../form/isian';
import { fotoBaru, kolomDasar, pratinjauEviden, pratinjauMaterial, susunMaterialPayload, susunUkur } from './susun';

interface LaporanBaru {
  asal: Asal;
  role: string | undefined;
  master: readonly BarisMaterial[];
}

/** Queues a new report with its photos and its submission. Returns its id. */
export async function createPenyeimbanganGarduV2(
  diisi: IsianSeimbang,
  { asal, role, master }: LaporanBaru,
): Promise<string> {
  const isian = ukuranTampil(diisi);
  const { id } = asal;
  const materials = susunMaterialPayload(isian.materials, master);

  function susun(refs: readonly FotoRef[]) {
    const { kirim, pratinjau } = susunUkur(isian, refs);
    const laporan = {
      ...kolomDasar(isian),
      up3: isian.up3.trim(),
      ulp: isian.ulp.trim(),
      kodeGardu: isian.kodeGardu.trim() || null,
      garduSnapshot: isian.garduSnapshot,
      ...kirim,
      ...eksekutorUntukKirim(role, isian),
      ...isianTautanCreate(isian.workOrder),
    };
    return {
      payload: {
        laporan: { id, ...laporan, ...(materials.length > 0 && { materials }) },
        fotoRefs: fotoRefsUkur(refs),
      },
      snapshot: {
        laporan: snapshotBaru(asal, { ...laporan, ...pratinjau, ...pratinjauEviden(isian, refs) }),
        materials: pratinjauMaterial(materials),
      },
    };
  }

  const refs = await siapkanFoto(fotoBaru(isian), asal, 'Menyimpan laporan...');
  return simpanBaru('penyeimbangan_gardu', asal, { refs, susun });
}
