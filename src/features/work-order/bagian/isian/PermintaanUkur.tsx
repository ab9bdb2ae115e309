import Gauge from 'lucide-react-native/icons/gauge';
import { Keyboard } from 'react-native';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { FormSection } from '@/components/form/FormSection';
import { BarisPilihan } from '@/components/form/PilihanSegmen';
import type { Form } from '@/shared/form/form';
import { useField, useFormState, useValue } from '@/shared/form/use-form';

import type { IsianWo } from '../../buat/isian';
import {
  LABEL_MODE_UKUR_WO,
  LABEL_WAKTU_UKUR_WO,
  MODE_UKUR_WO,
  modulPakaiModeUkur,
  modulPakaiWaktuUkur,
  WAKTU_UKUR_WO,
} from '../../buat/tetapan';

/** Stands for no request. */
const BEBAS = 'BEBAS';

interface BarisBebasProps<Nilai extends string> {
  label: string;
  semua: readonly Nilai[];
  sebutan: Readonly<Record<Nilai, string>>;
  nilai: Nilai | null;
  onUbah: (nilai: Nilai | null) => void;
  disabled: boolean;
}

function BarisBebas<Nilai extends string>({ label, semua, sebutan, nilai, onUbah, disabled }: BarisBebasProps<Nilai>) {
  return (
    <BarisPilihan<Nilai | typeof BEBAS>
      label={label}
      options={[BEBAS, ...semua]}
      renderLabel={(satu) => (satu === BEBAS ? 'Bebas' : sebutan[satu])}
      value={nilai ?? BEBAS}
      disabled={disabled}
      onChange={(satu) => {
        Keyboard.dismiss();
        onUbah(satu === BEBAS ? null : satu);
      }}
    />
  );
}

/** When and how a substation should be measured. Only for kinds of work that measure one. */
export function PermintaanUkur({ form }: { form: Form<IsianWo> }) {
  const modul = useValue(form, (isian) => isian.modul);
  const [waktuUkur, setWaktuUkur] = useField(form, 'waktuUkur');
  const [modeUkur, setModeUkur] = useField(form, 'modeUkur');
  const disabled = useFormState(form, ({ status }) => status !== 'filling');
  if (!modul || !modulPakaiModeUkur(modul)) return null;
  return (
    <FormSection
      Icon={Gauge}
      title="Permintaan Pengukuran"
      description="Opsional — dibaca pelaksana sebagai permintaan, tidak menahan laporan."
    >
      <WilayahPickerGroup>
        {modulPakaiWaktuUkur(modul) && (
          <BarisBebas
            label="Waktu ukur"
            semua={WAKTU_UKUR_WO}
            sebutan={LABEL_WAKTU_UKUR_WO}
            nilai={waktuUkur}
            onUbah={setWaktuUkur}
            disabled={disabled}
          />
        )}
        <BarisBebas
          label="Mode"
          semua={MODE_UKUR_WO}
          sebutan={LABEL_MODE_UKUR_WO}
          nilai={modeUkur}
          onUbah={setModeUkur}
          disabled={disabled}
        />
      </WilayahPickerGroup>
    </FormSection>
  );
}
