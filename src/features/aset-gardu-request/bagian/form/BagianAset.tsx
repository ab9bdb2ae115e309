import Building from 'lucide-react-native/icons/building';

import { WilayahInputRow, WilayahPickerGroup } from '@/components/form/BarisForm';
import { CariSegmen } from '@/components/form/CariSegmen';
import { FormSection } from '@/components/form/FormSection';
import { PickerModal } from '@/components/form/PickerModal';
import { useKodeGarduTerpakai } from '@/features/gardu/data/replika';
import { FIELD_LABEL } from '@/features/gardu/rekaman';
import { useValue } from '@/shared/form/use-form';

import type { ModePengajuan } from '../../aturan/model';
import {
  gantiWilayah,
  opsiWilayah,
  tanpaSubUlp,
  terapkanSegmen,
  unitBerlaku,
  WILAYAH_FIELDS,
  type UnitTetap,
} from '../../aturan/wilayah';
import { ubahIsian, type FormPengajuan } from '../../form/isian';
import { BarisTerkunci, KolomBaris } from './Baris';
import { useSumberWilayah } from './use-sumber-wilayah';

interface BagianAsetProps {
  form: FormPengajuan;
  mode: ModePengajuan;
  tetap: UnitTetap;
}

/** What the substation is called, and where it hangs in the network. */
export function BagianAset({ form, mode, tetap }: BagianAsetProps) {
  return (
    <FormSection Icon={Building} title="Data Aset" subtitle="Kode gardu dan letaknya di jaringan">
      <CariSegmen
        batasUlp={tetap.ulp}
        onPick={(segmen) => ubahIsian(form, terapkanSegmen(form.read(), segmen, tetap))}
      />
      <WilayahPickerGroup>
        <BarisKode form={form} mode={mode} />
        <BarisSsot form={form} />
        {WILAYAH_FIELDS.map((kolom) => (
          <BarisWilayah key={kolom} kolom={kolom} form={form} tetap={tetap} />
        ))}
      </WilayahPickerGroup>
    </FormSection>
  );
}

function BarisKode({ form, mode }: Omit<BagianAsetProps, 'tetap'>) {
  const kode = useValue(form, (isian) => isian.kodeGardu);
  const terpakai = useKodeGarduTerpakai(mode === 'create' ? kode : '');
  return (
    <KolomBaris form={form} nama="kodeGardu" hint={terpakai ? 'Kode ini sudah dipakai gardu lain' : null}>
      <WilayahInputRow
        label={FIELD_LABEL.kodeGardu}
        required
        placeholder="Ketik kode gardu"
        autoCapitalize="characters"
        value={kode}
        onChangeText={(kodeGardu) => ubahIsian(form, { kodeGardu })}
      />
    </KolomBaris>
  );
}

function BarisSsot({ form }: { form: FormPengajuan }) {
  const nilai = useValue(form, (isian) => isian.ssotNumber);
  return (
    <KolomBaris form={form} nama="ssotNumber">
      <WilayahInputRow
        label={FIELD_LABEL.ssotNumber}
        placeholder="Opsional"
        keyboardType="number-pad"
        value={nilai}
        onChangeText={(ssotNumber) => ubahIsian(form, { ssotNumber })}
      />
    </KolomBaris>
  );
}

interface BarisWilayahProps {
  form: FormPengajuan;
  kolom: (typeof WILAYAH_FIELDS)[number];
  tetap: UnitTetap;
}

function BarisWilayah({ form, kolom, tetap }: BarisWilayahProps) {
  const { sumber, memuat } = useSumberWilayah();
  const isi = useValue(form, ({ up3, ulp, subUlp, penyulang: feeder, zona, segmen }) =>
    unitBerlaku({ up3, ulp, subUlp, penyulang: feeder, zona, segmen }, tetap),
  );
  const terkunci = (kolom === 'up3' || kolom === 'ulp') && tetap[kolom] !== null;
  const ubah = (nilai: string) => nilai !== isi[kolom] && ubahIsian(form, gantiWilayah(kolom, nilai));
  return (
    <KolomBaris form={form} nama={kolom}>
      {terkunci ? (
        <BarisTerkunci label={FIELD_LABEL[kolom]} value={isi[kolom]} />
      ) : kolom === 'subUlp' && isi.ulp && !memuat && tanpaSubUlp(isi, sumber) ? (
        <WilayahInputRow label={FIELD_LABEL.subUlp} placeholder="Opsional" value={isi.subUlp} onChangeText={ubah} />
      ) : (
        <PickerModal
          variant="row"
          required
          label={FIELD_LABEL[kolom]}
          value={isi[kolom]}
          options={opsiWilayah(isi, sumber)[kolom]}
          placeholder={memuat ? 'Memuat...' : 'Pilih'}
          emptyText="Belum ada pilihan. Pilih dulu tingkat di atasnya."
          onChange={ubah}
        />
      )}
    </KolomBaris>
  );
}
