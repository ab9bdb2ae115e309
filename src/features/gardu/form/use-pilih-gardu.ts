import { useEffect, useRef } from 'react';

import type { DetailWorkOrder } from '@/features/work-order/rekaman';
import { garduSama, garduTerkunciTautan } from '@/features/work-order/tautan';
import { useTautanWorkOrder } from '@/features/work-order/use-tautan';
import type { Form } from '@/shared/form/form';
import { useFormState, useValue } from '@/shared/form/use-form';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { useAdaGardu, useBarisBerkode, type LingkupGardu } from '../data/pilihan';
import { useGarduDetailPS } from '../data/replika';
import { rowToAsetGardu, type AsetGardu, type BarisReplika } from '../rekaman';
import { lingkupUnit, pilihAset, type IsianGardu, type MulaiGardu } from './isian';

interface OpsiPilihGardu<Isian> {
  mulai: MulaiGardu;
  /** Locks the substation that the link named, also without a work order. */
  kunciPreset?: boolean;
  /** For reports whose edit can't send another substation. */
  tetapSaatEdit?: boolean;
  /** What else changes with the substation. It is given the values with the new one in them, and those before. */
  lengkapi?: (gardu: AsetGardu, isian: Isian, lama: Isian) => Partial<Isian>;
  /** Called for the user's pick and for the preset alike. */
  onDipilih?: (gardu: AsetGardu) => void;
}

export interface PilihGardu {
  /** The work order that a new report answers, once it is read. */
  wo: DetailWorkOrder | null;
  /** Why the substation can't be changed. */
  kunci: string | undefined;
  pilih(this: void, gardu: AsetGardu): void;
}

const SELURUH_REGISTER: LingkupGardu = { userUp3: null, userUlp: null, scopeAll: true };

/** A work order's substation as the order itself describes it. Its transformer is that of the row that is left under the same code. */
function garduMilikWo(
  { asetGarduId: id, kodeGardu, namaGardu, subUlp, ...letak }: DetailWorkOrder,
  sekode?: BarisReplika,
): AsetGardu {
  return rowToAsetGardu({ ...sekode, ...letak, id, kode_gardu: kodeGardu, alamat: namaGardu, sub_ulp: subUlp });
}

/** The substation of a report's form: preset by the link or its work order, picked by the user, or locked. */
export function usePilihGardu<Isian extends IsianGardu>(form: Form<Isian>, opsi: OpsiPilihGardu<Isian>): PilihGardu {
  const { mulai, kunciPreset, tetapSaatEdit, lengkapi, onDipilih } = opsi;
  const baru = form.opening.kind === 'new';
  const wo = useTautanWorkOrder(form as Form<IsianGardu>);
  const sudahDipilih = useRef(false);

  const terapkan = useFungsiStabil((gardu: AsetGardu, tulis: Form<Isian>['fill']) => {
    if (form.getState().status !== 'filling') return;
    sudahDipilih.current = true;
    tulis((lama) => {
      const isian = { ...lama, ...pilihAset(gardu, lama) };
      return { ...isian, ...lengkapi?.(gardu, isian, lama) };
    });
    onDipilih?.(gardu);
  });

  // The row may come late, with the first sync. By then the user's own pick counts.
  const idPreset = useFormState(form, ({ status, values }) =>
    status === 'filling' && !values.asetGarduId ? (baru && mulai.asetGarduId) || values.workOrder?.asetGarduId : null,
  );
  const { data: terdaftar, isLoading } = useGarduDetailPS(idPreset || null);
  // The office removes doubles from the register. A work order for one of them can't be answered on any other substation.
  const dihapus = !terdaftar && !isLoading && garduSama(idPreset ?? null, wo?.asetGarduId ?? null);
  const adaRegister = useAdaGardu(SELURUH_REGISTER, { enabled: dihapus });
  const sekode = useBarisBerkode(adaRegister ? wo?.kodeGardu : null, lingkupUnit(null, wo ?? {}));
  const milikWo = adaRegister && !sekode.isLoading;
  useEffect(() => {
    const preset = terdaftar ?? (wo && milikWo ? garduMilikWo(wo, sekode.baris) : null);
    if (preset && !sudahDipilih.current) terapkan(preset, form.fill);
  }, [form, terdaftar, wo, milikWo, sekode.baris, terapkan]);

  const kunci = useValue(form, ({ workOrder, asetGarduId }) => {
    if (form.opening.kind === 'edit') return tetapSaatEdit ? 'Tidak bisa diubah' : undefined;
    const dariLink = baru && kunciPreset && !workOrder?.asetGarduId && garduSama(mulai.asetGarduId, asetGarduId);
    return dariLink || garduTerkunciTautan(workOrder, asetGarduId) ? 'Dari WO' : undefined;
  });
  return { wo, kunci, pilih: useFungsiStabil((gardu: AsetGardu) => terapkan(gardu, form.change)) };
}
