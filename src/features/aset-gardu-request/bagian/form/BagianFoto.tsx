import Camera from 'lucide-react-native/icons/camera';
import { useMemo } from 'react';

import { FormSection } from '@/components/form/FormSection';
import { FotoMultiEditor } from '@/components/form/foto/FotoMultiEditor';
import type { LightboxImage } from '@/components/foto/lightbox/jenis';
import { PhotoLightbox } from '@/components/foto/lightbox/PhotoLightbox';
import { useGaleriFoto } from '@/components/foto/use-galeri-foto';
import { JENIS_FOTO } from '@/features/gardu/foto';
import { photosAt, type FormPhoto } from '@/shared/form/photos';
import { useFormState, useValue } from '@/shared/form/use-form';
import { useAuthToken } from '@/shared/foto/use-auth-token';

import { jenisTanpaFoto, type FormPengajuan } from '../../form/isian';

const baru = ({ stage }: FormPhoto) => stage !== 'stored';

/** The five kinds of photos that a request needs before an approver sees it. */
export function BagianFoto({ form }: { form: FormPengajuan }) {
  const kurang = useValue(form, jenisTanpaFoto);
  const photos = useValue(form, (isian) => isian.photos);
  const ditandai = useValue(form, (isian) => isian.fotoKurang);
  // An edit sends only the data, so a photo that the request has already can't be taken out of it.
  const bisaHapusTersimpan = useValue(form, ({ status }) => status === null);
  const sibuk = useFormState(form, ({ status }) => status !== 'filling');
  const token = useAuthToken();
  const semua = useMemo(
    () =>
      JENIS_FOTO.flatMap((jenis) => {
        const foto = photosAt({ photos }, jenis);
        const label = (daftar: readonly FormPhoto[], kata: string): LightboxImage[] =>
          daftar.map(({ uri }, ke) => ({ url: uri, label: `${jenis}${kata} ${ke + 1}` }));
        return [
          ...label(
            foto.filter((satu) => !baru(satu)),
            '',
          ),
          ...label(foto.filter(baru), ' baru'),
        ];
      }),
    [photos],
  );
  const galeri = useGaleriFoto(semua);
  return (
    <FormSection
      Icon={Camera}
      title="Foto Eviden"
      subtitle={`${JENIS_FOTO.length - kurang.length} dari ${JENIS_FOTO.length} jenis terisi`}
    >
      {JENIS_FOTO.map((jenis) => (
        <FotoMultiEditor
          key={jenis}
          form={form}
          tempat={jenis}
          label={jenis}
          required
          compact
          tanpaStempel
          ajakan="Tambah"
          galat={ditandai && kurang.includes(jenis) ? 'Wajib diisi' : null}
          hanyaBaca={sibuk}
          bisaDihapus={(foto) => bisaHapusTersimpan || baru(foto)}
          onPreview={galeri.buka}
        />
      ))}
      <PhotoLightbox {...galeri.props} authToken={token} />
    </FormSection>
  );
}
