import Camera from 'lucide-react-native/icons/camera';
import TreePine from 'lucide-react-native/icons/tree-pine';
import { StyleSheet, View } from 'react-native';

import { LATAR_LABEL_FOTO } from '@/components/detail/warna';
import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { FormSection } from '@/components/form/FormSection';
import { PratinjauKolase } from '@/components/form/foto/PratinjauKolase';
import { SlotFoto } from '@/components/form/foto/SlotFoto';
import type { Kolase } from '@/components/form/foto/use-collage-builder';
import { Kolom } from '@/components/form/Kolom';
import { BarisPilihan } from '@/components/form/PilihanSegmen';
import { BarisJenisPohon, BarisJumlahPohon, KolomKondisi } from '@/components/laporan/form/vegetasi';
import type { Form } from '@/shared/form/form';
import { JENIS_EKSEKUSI_ROW } from '@/shared/schemas/eksekusi';
import { Lencana } from '@/shared/ui/Chip';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize } from '@/shared/ui/token';
import { PUTIH } from '@/shared/ui/warna';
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
              value={value}
              onChange={onChange}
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

/** The collage of both photos. An edit passes the stored one as `foto`, which shows until a photo is replaced. */
export function FotoCollage({ kolase, foto }: { kolase: Kolase; foto?: string }) {
  return (
    <FormSection Icon={Camera} title="Foto Collage" description="Perbandingan sebelum & sesudah">
      <View>
        <PratinjauKolase kolase={kolase} judul="Collage Sebelum-Sesudah" rasio={RASIO_KOLASE} tersimpan={foto} />
        {foto && <Lencana label="COLLAGE" warna={PUTIH} style={gaya.lencana} gayaLabel={gaya.teksLencana} />}
      </View>
      {foto && (
        <Text variant="keterangan" style={gaya.miring}>
          Otomatis di-generate ulang kalau ganti foto sebelum/sesudah.
        </Text>
      )}
    </FormSection>
  );
}

const gaya = StyleSheet.create({
  // It stands below the label "SEBELUM" that is printed in the collage's own corner.
  lencana: { position: 'absolute', top: 22, left: 5, backgroundColor: LATAR_LABEL_FOTO, pointerEvents: 'none' },
  teksLencana: { fontSize: fontSize.badge, lineHeight: 14 },
  miring: { fontStyle: 'italic' },
});
