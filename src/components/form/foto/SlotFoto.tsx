import { memo } from 'react';
import { View } from 'react-native';

import { PhotoUploader } from '@/components/foto/PhotoUploader';
import type { Form } from '@/shared/form/form';
import { changePhotos, isNewPhoto, newPhoto, newPhotoAt, photosAt, type WithPhotos } from '@/shared/form/photos';
import { useValue } from '@/shared/form/use-form';
import type { PickedPhoto } from '@/shared/foto/picked-photo';

import { FormField, Keterangan } from '../FormSection';
import { useBagianBernama } from '../tuju-isian';
import { jagaFotoBaru, tanyaHapusLama } from './tanya-hapus-lama';

interface SlotFotoProps {
  form: Form<WithPhotos>;
  tempat: string;
  label: string;
  required?: boolean;
  /** The address of the photo that the edited report has here. It shows while there is no new one. */
  tersimpan?: string | null;
  /** Only shows the photo: it can't be taken or replaced. */
  hanyaBaca?: boolean;
  /** The words in the empty place. */
  ajakan?: string;
}

/** A place for one photo. A new one replaces the one before. */
export const SlotFoto = memo(function SlotFoto(props: SlotFotoProps) {
  const { form, tempat, label, required, tersimpan, hanyaBaca, ajakan } = props;
  const foto = useValue(form, (isian) => newPhotoAt(isian, tempat));
  // Only an edit that can do without its stored photo has that among its values.
  const lama = useValue(form, (isian) => photosAt(isian, tempat).some((satu) => !isNewPhoto(satu)));
  const view = useBagianBernama(label);

  function ganti(dipilih: PickedPhoto | null): void {
    const taruh = () => form.change(changePhotos(tempat, () => (dipilih ? [newPhoto(dipilih)] : [])));
    if (foto) jagaFotoBaru({ foto, aksi: dipilih ? 'Ganti' : 'Hapus', nama: label }, taruh);
    else if (dipilih) taruh();
    else tanyaHapusLama(taruh);
  }

  if (hanyaBaca && !foto && !tersimpan) {
    return (
      <FormField label={label}>
        <Keterangan>Belum ada foto</Keterangan>
      </FormField>
    );
  }
  return (
    <View ref={view}>
      <PhotoUploader
        label={label}
        required={required}
        value={foto ?? null}
        existingUrl={tersimpan ?? undefined}
        bisaDihapus={lama}
        onChange={ganti}
        disabled={hanyaBaca}
        ajakan={ajakan}
        distempel={foto?.stage === 'waiting'}
      />
    </View>
  );
});
