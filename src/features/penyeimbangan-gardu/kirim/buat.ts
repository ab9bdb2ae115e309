import { eksekutorUntukKirim } from '@/components/laporan/form/eksekutor';
import { isianTautanCreate } from '@/features/work-order/tautan';
import type { Asal } from '@/shared/form/asal';
import { simpanBaru } from '@/shared/laporan/buat';
import { prepareLaporanFotoRefs, yangBerhash, type FotoRef } from '@/shared/laporan/foto-kirim';
import { snapshotBaru } from '@/shared/laporan/snapshot';
import type { BarisMaterial } from '@/shared/master/aturan';

import type { IsianSeimbang } from '../form/isian';
import { fotoBaru, kolomDasar, pratinjauEviden, pratinjauMaterial, susunMaterialPayload, susunUkur } from './susun';

interface LaporanBaru {
  asal: Asal;
  role: string | undefined;
  master: readonly BarisMaterial[];
}

/** A payload names only the photos of the readings. Evidence goes through the photo queue alone. */
function refsPayload(refs: readonly FotoRef[]) {
  return yangBerhash(refs)
    .filter(({ group }) => group === 'phasa')
    .map(({ group, phasa, whenSlot, hash, parentChildId }) => ({
      group,
      phasa,
      when: whenSlot,
      hash,
      ...(parentChildId && { jurusanId: parentChildId }),
    }));
}

/** Queues a new report with its photos and its submission. Returns its id. */
export async function buatPenyeimbangan(isian: IsianSeimbang, { asal, role, master }: LaporanBaru): Promise<string> {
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
      payload: { laporan: { id, ...laporan, ...(materials.length > 0 && { materials }) }, fotoRefs: refsPayload(refs) },
      snapshot: {
        laporan: snapshotBaru(id, { ...laporan, ...pratinjau, ...pratinjauEviden(isian, refs) }),
        materials: pratinjauMaterial(materials),
      },
    };
  }

  asal.progres('Menghitung hash foto...');
  const refs = await prepareLaporanFotoRefs(fotoBaru(isian));
  asal.progres('Menyimpan laporan...');
  return simpanBaru('penyeimbangan_gardu', asal, { refs, susun });
}
