import ImageIcon from 'lucide-react-native/icons/image';
import Plus from 'lucide-react-native/icons/plus';
import { useRef, useState } from 'react';
import { type ScrollView, StyleSheet } from 'react-native';

import { InAppCameraModal } from '@/components/camera/InAppCameraModal';
import { PhotoPreviewModal } from '@/components/foto/PhotoPreviewModal';
import { PhotoUploadEmpty } from '@/components/foto/PhotoUploadEmpty';
import type { Form } from '@/shared/form/form';
import { changePhotos, newPhoto, photosAt, type FormPhoto, type WithPhotos } from '@/shared/form/photos';
import { useValue } from '@/shared/form/use-form';
import type { PickedPhoto } from '@/shared/foto/picked-photo';
import { FOTO_PER_GRUP } from '@/shared/laporan/foto-form';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import type { Nada } from '@/shared/ui/nada';
import { spacing } from '@/shared/ui/token';

import { FormField, Keterangan } from '../FormSection';
import { hapusDariForm } from '../hapus-beruntun';
import { tanyaHapusLama } from './tanya-hapus-lama';
import { JANGKAUAN_HAPUS, UbinFoto, UKURAN_UBIN } from './UbinFoto';

const SEKALI_PILIH = 20;
const SETELAH_DIGANTI = 'Foto yang sudah terkirim tetap ada di laporan sampai Anda menambah foto penggantinya. Lanjut?';

interface FotoMultiEditorProps {
  form: Form<WithPhotos>;
  tempat: string;
  label: string;
  required?: boolean;
  /** What the last try to save has found wrong here. */
  galat?: string | null;
  helperText?: string;
  /** The words in the empty place. */
  ajakan?: string;
  /** The words behind the number of photos. */
  counterSuffix?: string;
  /** Marks the first photo in this tone as the main one, and lets the user choose another. */
  utama?: Nada;
  /** For lists whose camera photos stay as they are, such as evidence. */
  tanpaStempel?: boolean;
  compact?: boolean;
  /** The colour of the group, on its empty place. */
  nada?: Nada;
  /** For a report whose edit can't delete a photo: one that is taken out stays until a new one takes its place. */
  hanyaDiganti?: boolean;
  /** Says which photos have a delete button. Without it all have one. */
  bisaDihapus?: (foto: FormPhoto) => boolean;
  /** Only shows the photos: none can be added, deleted or made the main one. */
  hanyaBaca?: boolean;
  /** Fewer than a group can hold, where photos that still wait in the queue have some of its places. */
  maks?: number;
  /** For a form with one viewer over all its photos. Without it the list shows its own. */
  onPreview?: (uri: string) => void;
}

/** A place for several photos, as a strip that ends in a tile to add more. */
export function FotoMultiEditor(props: FotoMultiEditorProps) {
  const {
    label,
    required,
    galat,
    helperText,
    counterSuffix = 'foto',
    utama,
    compact = false,
    ajakan = 'Tap untuk ambil foto',
    bisaDihapus = () => true,
    hanyaBaca,
    nada,
    onPreview,
  } = props;
  const { daftar, sisa, tambah, hapus, setPrimary } = useIsiDaftar(props);
  const [kamera, setKamera] = useState(false);
  const [dilihat, setDilihat] = useState<number | null>(null);
  const deret = useRef<ScrollView>(null);
  const lebarDeret = useRef(0);
  const ukuran = compact ? 'kecil' : 'biasa';

  const ambil = { compact, nada, onPress: () => setKamera(true), disabled: sisa <= 0 };
  return (
    <FormField label={label} required={required} error={galat}>
      {helperText ? <Keterangan>{helperText}</Keterangan> : null}
      {daftar.length === 0 && hanyaBaca ? (
        <Keterangan>Belum ada foto</Keterangan>
      ) : daftar.length === 0 ? (
        <PhotoUploadEmpty {...ambil} Icon={ImageIcon} label={ajakan} foto={label} height={compact ? 88 : 128} />
      ) : (
        <>
          <GulirSamping
            showsHorizontalScrollIndicator
            ref={deret}
            style={gaya.gulir}
            contentContainerStyle={gaya.deret}
            // On a narrow phone a few photos fill the strip exactly, and nothing would show that "TAMBAH" follows them.
            onContentSizeChange={(lebar) => {
              if (lebar > lebarDeret.current && !hanyaBaca) deret.current?.scrollToEnd();
              lebarDeret.current = lebar;
            }}
          >
            {daftar.map((foto, urutan) => (
              <UbinFoto
                key={foto.key}
                foto={foto}
                nama={`${label} ${urutan + 1}`}
                ukuran={ukuran}
                utama={urutan === 0 ? utama : undefined}
                onLihat={() => (onPreview ? onPreview(foto.uri) : setDilihat(urutan))}
                onHapus={!hanyaBaca && bisaDihapus(foto) ? () => hapus(foto) : undefined}
                onSetPrimary={utama && !hanyaBaca && urutan > 0 ? () => setPrimary(foto) : undefined}
              />
            ))}
            {!hanyaBaca && (
              <PhotoUploadEmpty
                {...ambil}
                {...UKURAN_UBIN[ukuran]}
                compact
                Icon={Plus}
                label="TAMBAH"
                aria-label={`Tambah ${label}`}
              />
            )}
          </GulirSamping>
          <Keterangan>{`${daftar.length} ${counterSuffix}${sisa <= 0 && !hanyaBaca ? ' · sudah maksimal' : ''}`}</Keterangan>
        </>
      )}
      <InAppCameraModal
        visible={kamera}
        onClose={() => setKamera(false)}
        onCapture={tambah}
        allowMultipleGallery
        multipleGalleryLimit={Math.max(1, Math.min(SEKALI_PILIH, sisa))}
      />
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

type IsiDaftar = Pick<FotoMultiEditorProps, 'form' | 'tempat' | 'label' | 'maks' | 'tanpaStempel' | 'hanyaDiganti'>;

/** The photos of the place, and what can be done with them. */
function useIsiDaftar({ form, tempat, label, maks = FOTO_PER_GRUP, tanpaStempel, hanyaDiganti }: IsiDaftar) {
  const daftar = useValue(form, (isian) => photosAt(isian, tempat));
  const ubah = (cara: (lama: readonly FormPhoto[]) => readonly FormPhoto[]) => form.change(changePhotos(tempat, cara));
  const tanpa = (lama: readonly FormPhoto[], foto: FormPhoto) => lama.filter(({ key }) => key !== foto.key);
  const tambah = (dipilih: PickedPhoto) =>
    ubah((lama) => (lama.length < maks ? [...lama, newPhoto(dipilih, { stamp: !tanpaStempel })] : lama));
  const setPrimary = (foto: FormPhoto) =>
    ubah((lama) => [...lama.filter(({ key }) => key === foto.key), ...tanpa(lama, foto)]);

  /** Asks first for a photo that the report has already. */
  function hapus(foto: FormPhoto): void {
    const tanpaFoto = changePhotos(tempat, (lama) => tanpa(lama, foto));
    if (foto.stage !== 'stored') return hapusDariForm(form, `${label} ${daftar.indexOf(foto) + 1}`, tanpaFoto);
    tanyaHapusLama(() => form.change(tanpaFoto), hanyaDiganti ? SETELAH_DIGANTI : undefined);
  }

  return { daftar, sisa: maks - daftar.length, tambah, setPrimary, hapus };
}

/** A scroll view takes no touches beyond its edges, and the delete button of a tile reaches so far above it. */
const RUANG_HAPUS = JANGKAUAN_HAPUS.kecil.top;

const gaya = StyleSheet.create({
  gulir: { marginTop: -RUANG_HAPUS, paddingTop: RUANG_HAPUS },
  deret: { alignItems: 'flex-start', gap: spacing.md },
});
