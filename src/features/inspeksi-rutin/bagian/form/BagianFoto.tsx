import Camera from 'lucide-react-native/icons/camera';
import ImagePlus from 'lucide-react-native/icons/image-plus';
import Maximize2 from 'lucide-react-native/icons/maximize-2';
import X from 'lucide-react-native/icons/x';
import { memo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { FormSection } from '@/components/form/FormSection';
import { CachedImage } from '@/components/foto/CachedImage';
import { PhotoLightbox } from '@/components/foto/lightbox/PhotoLightbox';
import { PhotoUploadEmpty } from '@/components/foto/PhotoUploadEmpty';
import { useGaleriFoto } from '@/components/foto/use-galeri-foto';
import type { Form } from '@/shared/form/form';
import { isNewPhoto, type FormPhoto } from '@/shared/form/photos';
import { useValue } from '@/shared/form/use-form';
import { Sentuh } from '@/shared/ui/Sentuh';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { PUTIH, TIRAI_DIALOG } from '@/shared/ui/warna';
import { formatWita } from '@/shared/util/wita';

import { fotoOpsional, fotoUtama, susulan, type IsianHasil } from '../../form/isian';
import type { AksiTitik } from '../../form/use-titik';
import { useSumberFoto } from './use-sumber-foto';

const TINGGI = 180;
const TANPA_GAMBAR = [] as const;
const OPSIONAL = {
  susulan: 'Opsional · dari galeri — lokasi/watermarknya bisa jadi titik hasil',
  koreksi: 'Opsional · tanpa foto baru, titiknya tetap',
};

interface BagianFotoProps {
  form: Form<IsianHasil>;
  aksi: AksiTitik;
}

/** The photo of the checked point, which also tells where that is. */
export const BagianFoto = memo(function BagianFoto({ form, aksi }: BagianFotoProps) {
  const { foto, lampau, opsional } = useValue(form, (isian) => ({
    foto: fotoUtama(isian),
    lampau: susulan(isian),
    opsional: fotoOpsional(isian),
  }));
  const { ambil, kamera } = useSumberFoto({ galeri: lampau }, aksi.pakaiFoto);
  const { buka, props: galeri } = useGaleriFoto(TANPA_GAMBAR);
  const Icon = lampau ? ImagePlus : Camera;
  return (
    <FormSection
      Icon={Icon}
      title="Foto"
      required={!opsional}
      description={opsional ? OPSIONAL[lampau ? 'susulan' : 'koreksi'] : undefined}
    >
      {foto ? (
        <View>
          <Sentuh aria-label="Lihat foto penuh" onPress={() => buka(foto.uri)} style={gaya.foto}>
            <CachedImage uri={foto.uri} style={StyleSheet.absoluteFill} />
            <Pita foto={foto} lampau={lampau} />
          </Sentuh>
          <View style={gaya.aksi}>
            <Tombol
              Icon={Icon}
              label={foto.stage === 'stored' || lampau ? 'Ganti foto' : 'Ambil ulang'}
              ukuran="kecil"
              warna={PUTIH}
              onPress={ambil}
              style={gaya.diAtasFoto}
            />
            {lampau && (
              <TombolIkon
                Icon={X}
                label="Lepas foto"
                sisi={36}
                ukuranIkon={18}
                warna={PUTIH}
                onPress={aksi.lepasFoto}
                style={gaya.diAtasFoto}
              />
            )}
          </View>
        </View>
      ) : (
        <PhotoUploadEmpty
          Icon={Icon}
          label={lampau ? 'Pilih foto dari galeri' : 'Ambil foto hasil inspeksi'}
          hint={lampau ? 'Lokasi atau watermark foto dipakai bila tanpa tiang' : 'Koordinat diambil dari foto'}
          height={128}
          onPress={ambil}
        />
      )}
      {kamera}
      <PhotoLightbox {...galeri} />
    </FormSection>
  );
});

function keterangan(foto: FormPhoto, lampau: boolean): string {
  if (foto.stage === 'waiting') return 'Menyiapkan stempel foto…';
  // When such a photo was taken isn't known.
  if (lampau || (isNewPhoto(foto) && foto.source === 'gallery')) return 'Foto dari galeri';
  return foto.stage === 'stored' ? 'Foto tersimpan' : `Diambil ${formatWita(foto.stampedAt, { withTime: true })}`;
}

/** What is known of the photo, along its lower edge. */
function Pita({ foto, lampau }: { foto: FormPhoto; lampau: boolean }) {
  return (
    <View style={gaya.pita}>
      {foto.stage === 'waiting' && <ActivityIndicator size={14} color={PUTIH} />}
      <Text variant="keterangan" numberOfLines={1} style={gaya.teks}>
        {keterangan(foto, lampau)}
      </Text>
      <Maximize2 size={14} color={PUTIH} />
    </View>
  );
}

const gaya = StyleSheet.create({
  foto: { height: TINGGI, justifyContent: 'flex-end', overflow: 'hidden', borderRadius: radius.lg },
  pita: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.sm,
    backgroundColor: TIRAI_DIALOG,
  },
  teks: { flex: 1, color: PUTIH },
  aksi: { position: 'absolute', top: spacing.md, right: spacing.md, flexDirection: 'row', gap: spacing.md },
  diAtasFoto: { backgroundColor: TIRAI_DIALOG },
});
