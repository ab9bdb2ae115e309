import Camera from 'lucide-react-native/icons/camera';
import { type ReactNode, useMemo } from 'react';

import { ChipSelect } from '@/components/form/ChipSelect';
import { FormSection, FormField } from '@/components/form/FormSection';
import { SlotFoto } from '@/components/form/foto/SlotFoto';
import { BarisJumlah } from '@/components/form/KmsStepper';
import { PickerModal } from '@/components/form/PickerModal';
import { PilihanSegmen } from '@/components/form/PilihanSegmen';
import type { Form } from '@/shared/form/form';
import type { WithPhotos } from '@/shared/form/photos';
import { useField } from '@/shared/form/use-form';
import { useSaranJenisPohon } from '@/shared/form/use-suggestions';
import { useMasterJenisPohon } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';
import { KONDISI_PEKERJAAN_ROW, STATUS_PADAM_ROW } from '@/shared/schemas/eksekusi';
import { toProperCase } from '@/shared/util/teks';

// The fields that all reports on trees have.

export function KolomPadam({ form }: { form: Form<{ statusPadam: string }> }) {
  const [value, onChange] = useField(form, 'statusPadam');
  return (
    <FormField label="Status Padam" required>
      <PilihanSegmen
        options={STATUS_PADAM_ROW}
        renderLabel={toProperCase}
        lebar="100%"
        value={value}
        onChange={onChange}
      />
    </FormField>
  );
}

/** The species that can be chosen. */
export function useDaftarPohon() {
  const { data, isLoading } = useMasterJenisPohon();
  const master = isiDaftar(data?.jenisPohon);
  const options = useMemo(() => master.filter(({ aktif }) => aktif !== false).map(({ nama }) => nama), [master]);
  return { options, isLoading };
}

/** A row of a `WilayahPickerGroup`. Only a species of the master list can be locked. */
export function BarisJenisPohon({ form, terkunci }: { form: Form<{ jenisPohon: string }>; terkunci?: boolean }) {
  const [value, onChange] = useField(form, 'jenisPohon');
  const { options, isLoading } = useDaftarPohon();
  const disabled = terkunci && options.includes(value);
  return (
    <PickerModal
      value={value}
      onChange={onChange}
      options={options}
      disabled={disabled}
      variant="row"
      label={disabled ? 'Jenis Pohon 🔒' : 'Jenis Pohon'}
      required
      searchable
      saran={useSaranJenisPohon(options)}
      emptyText={isLoading ? 'Memuat...' : 'Master jenis pohon kosong'}
    />
  );
}

const JUMLAH_MAKS = 9999;

/** A row of a `WilayahPickerGroup`. 0 stands for "not entered", and shows as an empty field. */
export function BarisJumlahPohon({ form }: { form: Form<{ jumlah: number }> }) {
  const [jumlah, ubah] = useField(form, 'jumlah');
  return (
    <BarisJumlah
      label="Jumlah Pohon"
      required
      value={jumlah > 0 ? String(jumlah) : ''}
      max={JUMLAH_MAKS}
      onChangeText={(teks) => ubah(Math.min(JUMLAH_MAKS, Math.max(0, parseInt(teks, 10) || 0)))}
    />
  );
}

export function KolomKondisi({ form }: { form: Form<{ kondisi: string[] }> }) {
  const [value, onChange] = useField(form, 'kondisi');
  return (
    <FormField label="Kondisi Pekerjaan" required>
      <ChipSelect multi compact size="sm" options={KONDISI_PEKERJAAN_ROW} value={value} onChange={onChange} />
    </FormField>
  );
}

/** The photo before the work. The children are the point that follows from it. */
export function KondisiAwal({
  form,
  foto,
  children,
}: {
  form: Form<WithPhotos>;
  foto?: string | null;
  children: ReactNode;
}) {
  return (
    <FormSection Icon={Camera} title="Kondisi Awal" description="Foto lokasi sebelum eksekusi + koordinat GPS">
      <SlotFoto
        form={form}
        tempat="sebelum"
        label="Foto Sebelum"
        required={form.opening.kind !== 'edit'}
        tersimpan={foto}
      />
      {children}
    </FormSection>
  );
}
