import Camera from 'lucide-react-native/icons/camera';
import TreePine from 'lucide-react-native/icons/tree-pine';
import type { ReactNode } from 'react';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { FormSection } from '@/components/form/FormSection';
import { PratinjauKolase } from '@/components/form/foto/PratinjauKolase';
import { SlotFoto } from '@/components/form/foto/SlotFoto';
import type { Kolase } from '@/components/form/foto/use-kolase';
import { Kolom } from '@/components/form/Kolom';
import { BarisPilihan } from '@/components/form/PilihanSegmen';
import { BarisJenisPohon, BarisJumlahPohon, KolomKondisi } from '@/components/laporan/form/vegetasi';
import type { Form } from '@/shared/form/form';
import { JENIS_EKSEKUSI_ROW } from '@/shared/schemas/eksekusi';
import { useWarna } from '@/shared/ui/tema';
import { toProperCase } from '@/shared/util/teks';

import type { IsianEksekusi } from '../form/isian';
import { RASIO_KOLASE } from '../foto';

// The sections that the form of a new report and the edit dialog share.

interface BagianProps {
  form: Form<IsianEksekusi>;
  /** In an edit, the photo that the report has. */
  foto?: string | null;
}

export function Pekerjaan({ form, foto, jenisTerkunci }: BagianProps & { jenisTerkunci: boolean }) {
  const { kuning, hijau } = useWarna();
  return (
    <FormSection Icon={TreePine} title="Eksekusi" description="Detail pekerjaan penebangan/pemangkasan">
      <SlotFoto
        form={form}
        tempat="sesudah"
        label="Foto Sesudah"
        required={form.opening.kind !== 'edit'}
        tersimpan={foto}
      />
      <WilayahPickerGroup>
        <Kolom form={form} nama="eksekusi">
          {(value, onChange) => (
            <BarisPilihan
              {...{ value, onChange }}
              label="Jenis Eksekusi"
              required
              options={JENIS_EKSEKUSI_ROW}
              renderLabel={toProperCase}
              warna={(jenis) => (jenis === 'TEBANG' ? kuning : hijau)[700]}
            />
          )}
        </Kolom>
        <BarisJenisPohon form={form} terkunci={jenisTerkunci} />
        <BarisJumlahPohon form={form} />
      </WilayahPickerGroup>
      <KolomKondisi form={form} />
    </FormSection>
  );
}

export function FotoCollage({
  kolase,
  foto,
  children,
}: {
  kolase: Kolase;
  foto?: string | null;
  children?: ReactNode;
}) {
  return (
    <FormSection Icon={Camera} title="Foto Collage" description="Perbandingan sebelum & sesudah">
      <PratinjauKolase kolase={kolase} judul="Collage Sebelum-Sesudah" rasio={RASIO_KOLASE} tersimpan={foto} />
      {children}
    </FormSection>
  );
}
