/*
 * Draws the transformer and substation rows of the request form in two groups. Each row subscribes
 * to its own column with useValue and writes back through ubahIsian, so the form object holds the
 * state and the rows hold none. Columns with master data share BarisMaster, which chooses between
 * a stepper and a picker. The year and the serial number have rows of their own, because one takes
 * a computed list and the other is typed.
 */
import Settings2 from 'lucide-react-native/icons/settings-2';
import { useMemo } from 'react';

import { WilayahInputRow, WilayahPickerGroup } from '@/components/form/BarisForm';
import { FormSection } from '@/components/form/FormSection';
import { PickerModal } from '@/components/form/PickerModal';
import { FIELD_LABEL } from '@/features/gardu/rekaman';
import { useValue } from '@/shared/form/use-form';
import { useMasterDropdownOptions } from '@/shared/master/dropdown';

import { MASTER_DROPDOWN_NAMA, tahunOptions, type KolomPilihan } from '../../aturan/model';
import { ubahIsian, type FormPengajuan } from '../../form/isian';
import { KolomBaris, PickerOrFreeText } from './Baris';
import { BarisLangkahDaftar } from './BarisLangkahDaftar';

/** Lists of neighbouring sizes, which a gloved thumb steps through faster than it picks from a sheet. */
const BERTINGKAT: readonly KolomPilihan[] = ['kapasitas', 'tap'];
/**
 * These columns get a decimal keypad when they are typed. That matters only where PickerOrFreeText
 * falls back to its text input; a list of options needs no keyboard.
 */
const BERANGKA: readonly KolomPilihan[] = ['kapasitas', 'fasa'];

/** The transformer and the state of the substation. */
export function BagianSpesifikasi({ form }: { form: FormPengajuan }) {
  return (
    <FormSection Icon={Settings2} title="Spesifikasi">
      <WilayahPickerGroup>
        <BarisMaster form={form} kolom="jenis" />
        <BarisMaster form={form} kolom="merk" />
        <BarisMaster form={form} kolom="kapasitas" />
        <BarisMaster form={form} kolom="fasa" />
        <BarisMaster form={form} kolom="tap" />
        <BarisTahun form={form} />
        <BarisNoSeri form={form} />
        <BarisMaster form={form} kolom="arahSequence" />
        <BarisMaster form={form} kolom="owner" />
      </WilayahPickerGroup>
      <WilayahPickerGroup>
        <BarisMaster form={form} kolom="statusOperasi" />
        <BarisMaster form={form} kolom="statusGardu" />
      </WilayahPickerGroup>
    </FormSection>
  );
}

/**
 * A stepper needs at least one option, so kapasitas and tap get it only once their list has some.
 * With an empty list they go to PickerOrFreeText like the other columns, which shows a loading
 * sheet first and a text input if the list stays empty.
 */
function BarisMaster({ form, kolom }: { form: FormPengajuan; kolom: KolomPilihan }) {
  const value = useValue(form, (isian) => isian[kolom]);
  const { options, isLoading } = useMasterDropdownOptions(MASTER_DROPDOWN_NAMA[kolom]);
  // The computed key makes a patch of this one column, so a choice here names no other column of
  // the form.
  const onChange = (nilai: string) => ubahIsian(form, { [kolom]: nilai });
  const baris = { label: FIELD_LABEL[kolom], value, options, onChange };
  return (
    <KolomBaris form={form} nama={kolom}>
      {BERTINGKAT.includes(kolom) && options.length > 0 ? (
        <BarisLangkahDaftar {...baris} required />
      ) : (
        <PickerOrFreeText
          {...baris}
          loading={isLoading}
          keyboardType={BERANGKA.includes(kolom) ? 'decimal-pad' : undefined}
        />
      )}
    </KolomBaris>
  );
}

function BarisTahun({ form }: { form: FormPengajuan }) {
  const value = useValue(form, (isian) => isian.tahun);
  // The list is built once per mount, so the picker gets the same array on each render.
  const options = useMemo(() => tahunOptions(), []);
  return (
    <KolomBaris form={form} nama="tahun">
      <PickerModal
        variant="row"
        required
        label={FIELD_LABEL.tahun}
        value={value}
        options={options}
        placeholder="Pilih"
        onChange={(tahun) => ubahIsian(form, { tahun })}
      />
    </KolomBaris>
  );
}

/**
 * The capitals are a request to the keyboard. The text itself goes into the form just as the input
 * reports it.
 */
function BarisNoSeri({ form }: { form: FormPengajuan }) {
  const value = useValue(form, (isian) => isian.noSeriTrafo);
  return (
    <KolomBaris form={form} nama="noSeriTrafo">
      <WilayahInputRow
        label={FIELD_LABEL.noSeriTrafo}
        required
        placeholder="Ketik no. seri"
        autoCapitalize="characters"
        value={value}
        onChangeText={(noSeriTrafo) => ubahIsian(form, { noSeriTrafo })}
      />
    </KolomBaris>
  );
}
