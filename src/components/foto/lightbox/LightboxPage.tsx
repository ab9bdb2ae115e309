import ImageOff from 'lucide-react-native/icons/image-off';
import { memo, useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { type SharedValue } from 'react-native-reanimated';

import type { HeaderHttp } from '@/shared/auth/header-sesi';
import { useAdaJaringan } from '@/shared/network/net';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { PUTIH } from '@/shared/ui/warna';

import { CachedImage } from '../CachedImage';
import type { LightboxImage } from './jenis';
import { useGerakFoto } from './use-gerak-foto';
import { WARNA_LIGHTBOX as WARNA } from './warna';

interface Props {
  item: LightboxImage;
  headers: HeaderHttp | undefined;
  /** This page is the one in view. */
  aktif: boolean;
  lebar: number;
  tinggi: number;
  dismissProgress: SharedValue<number>;
  onDismiss: () => void;
  onZoom: (zoomed: boolean) => void;
}

/** One photo of the lightbox. For another address, mount it anew. */
export const LightboxPage = memo(function LightboxPage({ item, headers, lebar, onZoom, ...gerak }: Props) {
  const [status, setStatus] = useState<'memuat' | 'tampil' | 'gagal' | 'tanpa-sinyal'>('memuat');
  const adaJaringan = useAdaJaringan();
  // This stays the reason when the signal returns: the server hasn't been asked.
  if (status === 'gagal' && !adaJaringan) setStatus('tanpa-sinyal');
  const { gesture, style, zoomed } = useGerakFoto(gerak);

  useEffect(() => {
    if (!zoomed) return;
    onZoom(true);
    return () => onZoom(false);
  }, [zoomed, onZoom]);

  return (
    // A browser moves the pager only if the page leaves sideways drags to it.
    <GestureDetector gesture={gesture} touchAction={zoomed ? 'none' : 'pan-x'}>
      <View collapsable={false} style={[gaya.halaman, { width: lebar, height: gerak.tinggi }]}>
        <Animated.View style={[StyleSheet.absoluteFill, style]}>
          <View style={gaya.teliti}>
            <CachedImage
              uri={item.url}
              headers={headers}
              placeholder={item.blurhash}
              resizeMode="contain"
              accessibilityLabel={item.label ?? 'Foto'}
              style={gaya.foto}
              onLoad={() => setStatus('tampil')}
              onError={() => setStatus('gagal')}
            />
          </View>
        </Animated.View>
        {status === 'memuat' && (
          <View style={gaya.kabar}>
            <ActivityIndicator size="large" color={PUTIH} />
            <Text variant="isi" style={gaya.keterangan}>
              Memuat foto...
            </Text>
          </View>
        )}
        {(status === 'gagal' || status === 'tanpa-sinyal') && (
          <View style={[gaya.kabar, gaya.gagal]}>
            <ImageOff size={32} color={WARNA.bahaya} />
            <Text variant="subjudul" style={gaya.judulGagal}>
              Foto gagal dimuat
            </Text>
            <Text variant="keterangan" style={gaya.keterangan}>
              {status === 'gagal'
                ? 'File mungkin tidak tersedia di server'
                : 'Foto ini belum ada di HP. Buka lagi saat ada sinyal.'}
            </Text>
          </View>
        )}
      </View>
    </GestureDetector>
  );
});

const gaya = StyleSheet.create({
  halaman: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  // Android reads a photo only as finely as its view is large, and a pinch would find nothing more to show.
  teliti: {
    position: 'absolute',
    top: '-50%',
    left: '-50%',
    width: '200%',
    height: '200%',
    transform: [{ scale: 0.5 }],
  },
  foto: { flex: 1, backgroundColor: 'transparent' },
  kabar: { alignItems: 'center', gap: spacing.md, padding: spacing['3xl'], pointerEvents: 'none' },
  gagal: { borderRadius: radius.xl, backgroundColor: WARNA.latarBahaya },
  judulGagal: { color: WARNA.bahaya },
  keterangan: { color: WARNA.teksLembut },
});
