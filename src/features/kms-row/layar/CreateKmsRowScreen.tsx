import { LayarForm, type TeksForm } from '@/components/form/layar/LayarForm';
import { useKeluar } from '@/components/form/layar/use-keluar';
import { useUnitSendiri } from '@/components/laporan/form/use-unit-sendiri';
import { useWilayahTerakhir } from '@/components/laporan/form/use-wilayah-terakhir';
import type { Opening } from '@/shared/form/opening';
import { useDraft } from '@/shared/form/use-draft';
import { useForm, usePrefill } from '@/shared/form/use-form';
import { useSubmit } from '@/shared/form/use-submit';
import { todayWita } from '@/shared/util/wita';

import { BagianKms } from '../bagian/BagianKms';
import { kmsWilayahMemory } from '../data';
import { DRAF_KMS } from '../form/draf';
import { isianBaru, periksaKms, type IsianKms } from '../form/isian';
import { createKmsRowV2, ingatRuas } from '../kirim';
import { adaSegmen, tambahkanSegmen } from '../ruas';

/** The button names the stage, because a new report begins as a plan, and whoever reports finished work may overlook that. */
const TEKS: TeksForm<IsianKms> = { kirim: ({ tahap }) => `Kirim ${tahap}` };

/** The form of a new KMS report. It starts on the user's last segment. */
export function CreateKmsRowScreen({ opening }: { opening: Opening }) {
  const form = useForm(opening, () => isianBaru(todayWita()));
  const draf = useDraft(form, 'kms-row', DRAF_KMS);
  const keluar = useKeluar(form, { rute: 'kms-row', draf });
  const recent = useWilayahTerakhir(kmsWilayahMemory, form);
  useUnitSendiri(form);
  usePrefill(form, recent[0], (terakhir, { ruas }) =>
    ruas.some(adaSegmen) ? {} : { up3: terakhir.up3, ulp: terakhir.ulp, ruas: tambahkanSegmen(ruas, terakhir).ruas },
  );

  const kirim = useSubmit(form, {
    draft: draf,
    check: periksaKms,
    save: createKmsRowV2,
    done(id, isian) {
      void ingatRuas(form.userId, isian);
      keluar.dialogDibuat(id, 'Laporan KMS berhasil dibuat');
    },
  });

  return (
    <LayarForm form={form} draf={draf} kirim={kirim} keluar={keluar} modul="kms-row" teks={TEKS}>
      <BagianKms form={form} recent={recent} />
    </LayarForm>
  );
}
