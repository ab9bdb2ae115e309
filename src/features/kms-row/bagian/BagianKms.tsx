import MapPin from 'lucide-react-native/icons/map-pin';
import Ruler from 'lucide-react-native/icons/ruler';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { FormSection } from '@/components/form/FormSection';
import { BarisJumlah, KmsStepperHint } from '@/components/form/KmsStepper';
import { BarisPilihan } from '@/components/form/PilihanSegmen';
import { BagianCatatan } from '@/components/laporan/form/BagianCatatan';
import { KartuTanggal } from '@/components/laporan/form/KartuTanggal';
import { PilihanTingkat } from '@/components/laporan/form/PilihanTingkat';
import { useScopeForm } from '@/components/laporan/form/use-scope-form';
import { tingkatMilikSendiri, WILAYAH_KOSONG } from '@/components/laporan/form/wilayah';
import type { Form } from '@/shared/form/form';
import { useField, useValue } from '@/shared/form/use-form';
import { STATUS_PADAM_KMS, TAHAP_KMS } from '@/shared/schemas/kms-row';
import { showDialog } from '@/shared/ui/dialog/dialog';
import type { WilayahEntry } from '@/shared/wilayah/wilayah-memory';

import { pilihUnit, type IsianKms } from '../form/isian';
import { adaSegmen } from '../ruas';
import { EditorRuas } from './EditorRuas';

interface Props {
  form: Form<IsianKms>;
}

/** All fields of a KMS report, for a new one and for an edit. */
export function BagianKms({ form, recent }: Props & { recent: readonly WilayahEntry[] }) {
  return (
    <>
      <KartuTanggal form={form}>
        <Tahap form={form} />
      </KartuTanggal>
      <Unit form={form} />
      <EditorRuas form={form} recent={recent} />
      <Panjang form={form} />
      <BagianCatatan form={form} />
    </>
  );
}

function Tahap({ form }: Props) {
  const [tahap, ubahTahap] = useField(form, 'tahap');
  const [padam, ubahPadam] = useField(form, 'statusPadam');
  return (
    <WilayahPickerGroup>
      <BarisPilihan label="Tahap" required options={TAHAP_KMS} value={tahap} onChange={ubahTahap} lebar={216} />
      <BarisPilihan label="Padam" required options={STATUS_PADAM_KMS} value={padam} onChange={ubahPadam} lebar={216} />
    </WilayahPickerGroup>
  );
}

/** Segments belong to their unit, so another one asks before they go. */
function gantiUnit(form: Form<IsianKms>, tingkat: 'up3' | 'ulp', nilai: string): void {
  const ganti = () => form.change((lama) => pilihUnit(lama, tingkat, nilai));
  const isian = form.read();
  const terisi = isian.ruas.filter(adaSegmen).length;
  if (terisi === 0 || isian[tingkat] === nilai) return ganti();
  showDialog(`Ganti ${tingkat.toUpperCase()}?`, `${terisi} segmen dibuang dari laporan ini.`, [
    { label: 'Batal', kind: 'cancel' },
    { label: 'Ganti', kind: 'destructive', onPress: ganti },
  ]);
}

/** Only for a user who reports for more than one ULP. */
function Unit({ form }: Props) {
  const wilayah = useValue(form, ({ up3, ulp }) => ({ ...WILAYAH_KOSONG, up3, ulp }));
  const sendiri = tingkatMilikSendiri(wilayah, useScopeForm(form));
  if (sendiri.ulp) return null;
  return (
    <FormSection Icon={MapPin} title="Wilayah" required>
      <PilihanTingkat
        wilayah={wilayah}
        tetap={{ up3: sendiri.up3, penyulang: true, zona: true, segmen: true }}
        onPilih={(tingkat, nilai) => gantiUnit(form, tingkat === 'up3' ? 'up3' : 'ulp', nilai)}
      />
    </FormSection>
  );
}

const KM = { required: true, satuan: 'km', step: 0.1 };

function Panjang({ form }: Props) {
  const [rencana, ubahRencana] = useField(form, 'rencanaKms');
  const [realisasi, ubahRealisasi] = useField(form, 'realisasiKms');
  const dikerjakan = useValue(form, ({ tahap }) => tahap === 'Realisasi');
  return (
    <FormSection Icon={Ruler} title="KMS" required>
      <WilayahPickerGroup>
        <BarisJumlah {...KM} label="Rencana" value={rencana} onChangeText={ubahRencana} />
        {dikerjakan && <BarisJumlah {...KM} label="Realisasi" value={realisasi} onChangeText={ubahRealisasi} />}
      </WilayahPickerGroup>
      <KmsStepperHint />
    </FormSection>
  );
}
