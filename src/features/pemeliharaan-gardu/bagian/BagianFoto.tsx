import Camera from 'lucide-react-native/icons/camera';
import Images from 'lucide-react-native/icons/images';
import Plus from 'lucide-react-native/icons/plus';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { TombolTambahDaftar } from '@/components/form/DaftarBaris';
import { FormField, FormSection } from '@/components/form/FormSection';
import { FotoMultiEditor } from '@/components/form/foto/FotoMultiEditor';
import { hapusDariForm } from '@/components/form/hapus-beruntun';
import { KolomTeks } from '@/components/form/KolomTeks';
import { PickerModal } from '@/components/form/PickerModal';
import { BingkaiBaris } from '@/components/laporan/form/rincian/BingkaiBaris';
import type { Form } from '@/shared/form/form';
import type { WithPhotos } from '@/shared/form/photos';
import { useValue } from '@/shared/form/use-form';
import { EVIDEN_GARDU_GROUPS } from '@/shared/foto/alamat';
import { useMasterEvidenGarduListPS } from '@/shared/master/data';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import {
  evidenBaru,
  pilihanJenis,
  tanpaEviden,
  tempatEviden,
  type DenganEviden,
  type EvidenIsian,
} from '../form/eviden';
import type { Grup } from '../foto';

const RAGAM_GRUP = {
  sebelum: { label: 'Foto Sebelum', nada: 'aksen' },
  sementara: { label: 'Foto Sementara', nada: 'pending', helperText: 'Saat pekerjaan berlangsung (opsional)' },
  sesudah: { label: 'Foto Sesudah', nada: 'ok' },
} as const;

interface Props<Isian> {
  form: Form<Isian>;
  onPreview: (uri: string) => void;
}

export function KartuDokumentasi(props: Props<WithPhotos>) {
  return (
    <FormSection
      Icon={Camera}
      title="Dokumentasi Gardu Keseluruhan"
      description="Foto gardu sebelum, saat & sesudah pekerjaan"
    >
      {EVIDEN_GARDU_GROUPS.map((grup) => (
        <FotoMultiEditor
          key={grup}
          {...props}
          {...RAGAM_GRUP[grup]}
          tempat={grup}
          counterSuffix={`foto ${grup}`}
          hanyaDiganti
        />
      ))}
    </FormSection>
  );
}

export function KartuEvidenOpsional({ form, onPreview }: Props<DenganEviden>) {
  const { kontrol } = useWarna();
  const eviden = useValue(form, (isian) => isian.eviden);
  const tambah = () => form.change((isian) => ({ eviden: [...isian.eviden, evidenBaru()] }));
  return (
    <FormSection Icon={Images} title="Eviden Opsional">
      {eviden.map((baris, ke) => (
        <EvidenRowCard key={baris.key} nomor={ke + 1} form={form} baris={baris} onPreview={onPreview} />
      ))}
      {eviden.length > 0 ? (
        <TombolTambahDaftar label="Tambah Eviden" onPress={tambah} />
      ) : (
        <View style={[gaya.kosong, { borderColor: kontrol }]}>
          <Text variant="keterangan" style={gaya.penuh}>
            Belum ada eviden opsional
          </Text>
          <Tombol label="Tambah Eviden" Icon={Plus} rupa="lembut" ukuran="kecil" onPress={tambah} />
        </View>
      )}
    </FormSection>
  );
}

const EvidenRowCard = memo(function EvidenRowCard({
  form,
  baris,
  nomor,
  onPreview,
}: Props<DenganEviden> & { baris: EvidenIsian; nomor: number }) {
  const { key, jenis, keterangan } = baris;
  const masterOptions = useMasterEvidenGarduListPS().data.map(({ nama }) => nama);
  const pilihan = useValue(form, ({ eviden }) => pilihanJenis(masterOptions, eviden, baris));
  const petunjuk =
    masterOptions.length === 0
      ? 'Master eviden belum tersedia'
      : pilihan.length > 0
        ? 'Pilih Jenis...'
        : '— semua jenis sudah dipakai —';

  function ubah(perubahan: Partial<EvidenIsian>): void {
    form.change(({ eviden }) => ({
      eviden: eviden.map((satu) => (satu.key === key ? { ...satu, ...perubahan } : satu)),
    }));
  }
  const foto = (grup: Grup) => (
    <FotoMultiEditor
      form={form}
      onPreview={onPreview}
      {...RAGAM_GRUP[grup]}
      tempat={tempatEviden(key, grup)}
      counterSuffix={grup}
      compact
      tanpaStempel
    />
  );

  return (
    <BingkaiBaris
      judul={`EVIDEN #${nomor}`}
      onHapus={() => hapusDariForm(form, jenis || 'eviden ini', (isian) => tanpaEviden(isian, key))}
    >
      <FormField label="Jenis Eviden" required>
        <PickerModal
          label={`Jenis Eviden #${nomor}`}
          value={jenis}
          options={pilihan}
          placeholder={petunjuk}
          disabled={pilihan.length === 0}
          onChange={(dipilih) => ubah({ jenis: dipilih })}
        />
      </FormField>
      <View style={gaya.berdampingan}>
        <View style={gaya.penuh}>{foto('sebelum')}</View>
        <View style={gaya.penuh}>{foto('sesudah')}</View>
      </View>
      {foto('sementara')}
      <FormField label="Keterangan">
        <KolomTeks
          aria-label={`Keterangan eviden ${nomor}`}
          value={keterangan}
          onChangeText={(teks) => ubah({ keterangan: teks })}
          placeholder="Catatan eviden (opsional)"
          numberOfLines={2}
        />
      </FormField>
    </BingkaiBaris>
  );
});

const gaya = StyleSheet.create({
  kosong: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.lg,
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderRadius: radius.lg,
  },
  berdampingan: { flexDirection: 'row', gap: spacing.md },
  penuh: { flex: 1, minWidth: 0 },
});
