import Axe from 'lucide-react-native/icons/axe';
import Camera from 'lucide-react-native/icons/camera';
import ImageIcon from 'lucide-react-native/icons/image';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { FormSection } from '@/components/form/FormSection';
import { PratinjauKolase } from '@/components/form/foto/PratinjauKolase';
import { SlotFoto } from '@/components/form/foto/SlotFoto';
import type { Kolase } from '@/components/form/foto/use-collage-builder';
import { PickerModal } from '@/components/form/PickerModal';
import { BarisJenisPohon, BarisJumlahPohon, KolomKondisi } from '@/components/laporan/form/vegetasi';
import type { Form } from '@/shared/form/form';
import { newPhotoAt } from '@/shared/form/photos';
import { useField, useValue } from '@/shared/form/use-form';
import { useMasterDropdownOptions } from '@/shared/master/dropdown';
import { isiDaftar } from '@/shared/master/saring';
import { KotakPesan } from '@/shared/ui/KotakPesan';

import { JUDUL_KOLASE, RASIO_KOLASE } from '../aturan';
import type { IsianTebang } from '../form/isian';

// The sections that the form of a new report and the edit dialog share.

interface Props {
  form: Form<IsianTebang>;
}

/** In an edit, `foto` has the photos that the report has. */
export function Penebangan({ form, foto }: Props & { foto?: Record<'sesudah' | 'batang', string | null> }) {
  const required = form.opening.kind !== 'edit';
  return (
    <FormSection Icon={Axe} title="Penebangan" description="Foto sesudah & batang, lalu detail pohon">
      <SlotFoto form={form} required={required} tempat="sesudah" label="Foto Sesudah" tersimpan={foto?.sesudah} />
      <SlotFoto form={form} required={required} tempat="batang" label="Foto Batang (Ø)" tersimpan={foto?.batang} />
      <WilayahPickerGroup>
        <BarisJenisPohon form={form} />
        <BarisDiameter form={form} />
        <BarisJumlahPohon form={form} />
      </WilayahPickerGroup>
      <KolomKondisi form={form} />
    </FormSection>
  );
}

function BarisDiameter({ form }: Props) {
  const [value, onChange] = useField(form, 'diameter');
  const { data, isLoading } = useMasterDropdownOptions('diameter_pohon');
  return (
    <PickerModal
      value={value}
      onChange={onChange}
      variant="row"
      label="Diameter Batang"
      required
      options={isiDaftar(data?.options)}
      emptyText={isLoading ? 'Memuat...' : 'Master diameter_pohon kosong'}
    />
  );
}

/** In a new report it appears with the second photo. An edit shows it when the report has one, as `tersimpan`. */
export function CollageDokumentasi({ form, kolase, tersimpan }: Props & { kolase: Kolase; tersimpan?: string }) {
  const { sepasang, batang } = useValue(form, (isian) => ({
    sepasang: Boolean(newPhotoAt(isian, 'sebelum') && newPhotoAt(isian, 'sesudah')),
    batang: Boolean(newPhotoAt(isian, 'batang')),
  }));
  if (!sepasang && !tersimpan) return null;
  return (
    <FormSection
      Icon={Camera}
      title="Collage Dokumentasi"
      description="Otomatis digabungkan: Sebelum · Sesudah · Batang"
    >
      {batang || tersimpan ? (
        <PratinjauKolase kolase={kolase} tersimpan={tersimpan} judul={JUDUL_KOLASE} rasio={RASIO_KOLASE} />
      ) : (
        <KotakPesan
          nada="netral"
          Icon={ImageIcon}
          judul="Ambil Foto Batang dulu"
          pesan="Collage akan dibuat setelah 3 foto lengkap"
        />
      )}
    </FormSection>
  );
}
