import Camera from 'lucide-react-native/icons/camera';
import ImageIcon from 'lucide-react-native/icons/image';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { InAppCameraModal } from '@/components/camera/InAppCameraModal';
import { BarisProses } from '@/components/form/BarisProses';
import { TandaWajib } from '@/components/form/FormSection';
import type { PickedPhoto } from '@/shared/foto/picked-photo';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { PUTIH } from '@/shared/ui/warna';

import { CachedImage } from './CachedImage';
import { WARNA_LIGHTBOX } from './lightbox/warna';
import { PhotoPreviewModal } from './PhotoPreviewModal';
import { PhotoUploadEmpty } from './PhotoUploadEmpty';

interface Props {
  label?: string;
  required?: boolean;
  /** The new photo. */
  value: PickedPhoto | null;
  onChange: (photo: PickedPhoto | null) => void;
  /** The photo that the record has already, which shows whenever there is no new one. */
  existingUrl?: string | null;
  /** That photo can be removed too. Without this it can only be replaced, and has no X. */
  bisaDihapus?: boolean;
  disabled?: boolean;
  aspectRatio?: number;
  /** The words in the empty place. */
  ajakan?: string;
  /** The photo is still getting its stamp. That shows on it: a line below would move the form under the finger when it goes. */
  distempel?: boolean;
}

/** One photo of a form, with its own camera and preview. It doesn't stamp. */
export function PhotoUploader(props: Props) {
  const {
    label,
    required,
    value,
    onChange,
    existingUrl,
    bisaDihapus = false,
    disabled,
    aspectRatio = 4 / 3,
    ajakan = 'Tap untuk ambil foto',
    distempel = false,
  } = props;
  const { permukaan } = useWarna();
  const [terbuka, setTerbuka] = useState<'kamera' | 'pratinjau' | null>(null);
  const bukaKamera = () => setTerbuka('kamera');
  const tutup = () => setTerbuka(null);
  const uri = value?.uri ?? existingUrl;
  const { latitude, longitude } = value ?? {};
  const nama = label || 'foto';

  return (
    <View style={gaya.kolom}>
      {label ? (
        <Text variant="label" warna="sekunder">
          {label}
          {required && <TandaWajib />}
        </Text>
      ) : null}
      {uri ? (
        <View>
          <Sentuh aria-label={`Lihat ${nama}`} onPress={() => setTerbuka('pratinjau')}>
            <CachedImage uri={uri} style={[gaya.foto, { aspectRatio }]} />
            {distempel && (
              <View style={[gaya.proses, { backgroundColor: permukaan }]}>
                <BarisProses teks="Menstempel foto…" />
              </View>
            )}
          </Sentuh>
          {!disabled && (
            <>
              {(value || bisaDihapus) && (
                <TombolIkon
                  Icon={X}
                  label={`Hapus ${nama}`}
                  sisi={36}
                  ukuranIkon={18}
                  warna={PUTIH}
                  style={gaya.hapus}
                  onPress={() => onChange(null)}
                />
              )}
              <Tombol
                Icon={Camera}
                label="Ganti"
                aria-label={`Ganti ${nama}`}
                ukuran="kecil"
                warna={PUTIH}
                style={gaya.ganti}
                onPress={bukaKamera}
              />
            </>
          )}
        </View>
      ) : (
        <PhotoUploadEmpty
          Icon={ImageIcon}
          label={`${ajakan}${required ? ' (wajib)' : ''}`}
          foto={label}
          height={128}
          onPress={bukaKamera}
          required={required}
          disabled={disabled}
        />
      )}
      {latitude !== undefined && longitude !== undefined && (
        <Text variant="keterangan" warna="okTeks">{`✓ GPS: ${latitude.toFixed(5)}, ${longitude.toFixed(5)}`}</Text>
      )}
      <InAppCameraModal visible={terbuka === 'kamera'} onClose={tutup} onCapture={onChange} />
      <PhotoPreviewModal visible={terbuka === 'pratinjau'} uri={uri} title={label} onClose={tutup} />
    </View>
  );
}

const diAtasFoto = { position: 'absolute', right: spacing.md, backgroundColor: WARNA_LIGHTBOX.tombol } as const;

const gaya = StyleSheet.create({
  kolom: { gap: spacing.sm },
  foto: { width: '100%', borderRadius: radius.lg },
  proses: { position: 'absolute', top: spacing.md, left: spacing.md, padding: spacing.md, borderRadius: radius.md },
  hapus: { ...diAtasFoto, top: spacing.md },
  ganti: { ...diAtasFoto, bottom: spacing.md },
});
