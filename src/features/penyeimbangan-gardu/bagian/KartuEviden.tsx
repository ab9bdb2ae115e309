import Camera from 'lucide-react-native/icons/camera';
import ImageIcon from 'lucide-react-native/icons/image';
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { InAppCameraModal } from '@/components/camera/InAppCameraModal';
import { FormField, FormSection } from '@/components/form/FormSection';
import { UbinFoto, UKURAN_UBIN } from '@/components/form/foto/UbinFoto';
import { hapusDariForm } from '@/components/form/hapus-beruntun';
import { PhotoPreviewModal } from '@/components/foto/PhotoPreviewModal';
import { PhotoUploadEmpty } from '@/components/foto/PhotoUploadEmpty';
import type { Form } from '@/shared/form/form';
import { changePhotos, isNewPhoto, newPhoto, photosAt, type WithPhotos } from '@/shared/form/photos';
import { useValue } from '@/shared/form/use-form';
import type { PickedPhoto } from '@/shared/foto/picked-photo';
import { FOTO_PER_GRUP } from '@/shared/laporan/foto-form';
import { Lencana } from '@/shared/ui/Chip';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { spacing } from '@/shared/ui/token';

import { JENIS_EVIDEN, type JenisEviden } from '../aturan/alamat-eviden';

/** The photos of the substation and of the work. They get no stamp. */
export function KartuEviden({ form }: { form: Form<WithPhotos> }) {
  return (
    <FormSection Icon={ImageIcon} title="Foto Eviden" required description="Gardu & pekerjaan · minimal 1 tiap jenis">
      {JENIS_EVIDEN.map((jenis) => (
        <EvidenMultiSection key={jenis.group} form={form} jenis={jenis} />
      ))}
    </FormSection>
  );
}

function EvidenMultiSection({ form, jenis: { group, label } }: { form: Form<WithPhotos>; jenis: JenisEviden }) {
  const daftar = useValue(form, (isian) => photosAt(isian, group));
  const [kamera, setKamera] = useState(false);
  const [dilihat, setDilihat] = useState<number | null>(null);
  // Only the new ones count: each save numbers its own photos, and the queue takes no more than these.
  const penuh = daftar.filter(isNewPhoto).length >= FOTO_PER_GRUP;

  const tambah = (dipilih: PickedPhoto) =>
    form.change(changePhotos(group, (lama) => [...lama, newPhoto(dipilih, { stamp: false })]));
  function hapus(key: string, nama: string): void {
    const tanpaFoto = changePhotos(group, (lama) => lama.filter((foto) => foto.key !== key));
    hapusDariForm(form, nama, tanpaFoto);
  }

  return (
    <FormField
      label={label}
      aksi={<Lencana label={`${daftar.length} foto`} />}
      hint={penuh ? `Maksimal ${FOTO_PER_GRUP} foto baru sekali simpan.` : undefined}
    >
      <GulirSamping showsHorizontalScrollIndicator contentContainerStyle={gaya.deret}>
        {daftar.map((foto, ke) => (
          <UbinFoto
            key={foto.key}
            foto={foto}
            nama={`${label} ${ke + 1}`}
            ukuran="persegi"
            tandaiBaru
            onLihat={() => setDilihat(ke)}
            onHapus={() => hapus(foto.key, `${label} ${ke + 1}`)}
          />
        ))}
        <PhotoUploadEmpty
          {...UKURAN_UBIN.persegi}
          compact
          Icon={Camera}
          label="Tambah Foto"
          disabled={penuh}
          onPress={() => setKamera(true)}
        />
      </GulirSamping>
      <InAppCameraModal visible={kamera} onClose={() => setKamera(false)} onCapture={tambah} />
      <PhotoPreviewModal
        visible={dilihat !== null}
        photos={daftar.map(({ uri }) => uri)}
        initialIndex={dilihat ?? 0}
        title={label}
        onClose={() => setDilihat(null)}
      />
    </FormField>
  );
}

const gaya = StyleSheet.create({ deret: { gap: spacing.md } });
