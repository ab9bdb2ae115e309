import Users from 'lucide-react-native/icons/users';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { FormSection } from '@/components/form/FormSection';
import { PickerModal } from '@/components/form/PickerModal';
import type { Form } from '@/shared/form/form';
import { useFormState, useValue } from '@/shared/form/use-form';
import { useOnline } from '@/shared/network/net';

import type { IsianWo } from '../../buat/isian';
import { PERAN_BERSUB_ULP, type PilihanSubUlp, type SubUlpTerpilih } from '../../buat/sub-ulp';
import { labelPeranPenerima, peranTerpilihWo } from '../../buat/tetapan';
import { useOpsiSubUlp } from '../../data/sub-ulp';
import { jenisWo } from '../../jenis';
import type { OpsiSubUlpWo } from '../../rekaman';
import { PilihSubUlp } from './PilihSubUlp';

export interface DenganSubUlp {
  pilihanSubUlp: PilihanSubUlp | null;
}

export interface PenerimaWoProps {
  form: Form<IsianWo & DenganSubUlp>;
  /** The one ULP of the work, or null. */
  ulpKey: string | null;
  tanpaUlp: string;
  /** Works out which sub-ULP the choice comes to. */
  susunSubUlp: (masukan: { pilihan: PilihanSubUlp | null; data: OpsiSubUlpWo | undefined }) => SubUlpTerpilih;
}

/** Who gets the work orders: a role, and for service crews their sub-ULP. */
export function PenerimaWo({ form, ulpKey, tanpaUlp, susunSubUlp }: PenerimaWoProps) {
  const online = useOnline();
  const terkunci = useFormState(form, ({ status }) => status !== 'filling');
  const { modul, peran, pilihan } = useValue(form, (isian) => ({
    modul: isian.modul,
    peran: peranTerpilihWo(isian.modul, isian.peranPilihan),
    pilihan: isian.pilihanSubUlp,
  }));
  const bersubUlp = peran === PERAN_BERSUB_ULP;
  const q = useOpsiSubUlp(ulpKey, bersubUlp);
  const roles = jenisWo(modul)?.peranPenerima ?? [];
  const { nilai, labelBawaan } = susunSubUlp({ pilihan, data: q.data });

  return (
    <FormSection Icon={Users} title="Penerima" required>
      <WilayahPickerGroup>
        <PickerModal
          variant="row"
          label="Peran"
          required
          searchable={false}
          value={peran && labelPeranPenerima(peran)}
          options={roles.map(labelPeranPenerima)}
          disabled={terkunci || roles.length <= 1}
          onChange={(label) => form.change({ peranPilihan: roles.find((role) => labelPeranPenerima(role) === label) })}
        />
      </WilayahPickerGroup>
      {bersubUlp && (
        <PilihSubUlp
          ulpKey={ulpKey}
          tanpaUlp={tanpaUlp}
          q={q}
          nilai={nilai}
          labelBawaan={labelBawaan}
          online={online}
          disabled={terkunci}
          keterangan="Hanya Yantek sub ULP ini yang menerima dan melihat WO."
          onUbah={(dipilih) => form.change({ pilihanSubUlp: { ulp: ulpKey, nilai: dipilih } })}
        />
      )}
    </FormSection>
  );
}
