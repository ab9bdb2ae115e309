import { useEffect, useRef } from 'react';
import { type ScrollView, StyleSheet } from 'react-native';

import type { HeaderHttp } from '@/shared/auth/header-sesi';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { useLebarAplikasi } from '@/shared/ui/KolomAplikasi';
import { Sentuh } from '@/shared/ui/Sentuh';
import { radius, spacing } from '@/shared/ui/token';
import { PUTIH } from '@/shared/ui/warna';

import { CachedImage } from '../CachedImage';
import type { LightboxImage } from './jenis';
import { WARNA_LIGHTBOX as WARNA } from './warna';

const SISI = 48;
const SELA = 6;
const TEPI = spacing.lg;

interface Props {
  images: readonly LightboxImage[];
  currentIndex: number;
  headers: HeaderHttp | undefined;
  onJump: (index: number) => void;
}

/** All photos in small, with the one in view kept in the middle. */
export function ThumbStrip({ images, currentIndex, headers, onJump }: Props) {
  const strip = useRef<ScrollView>(null);
  const x = Math.max(0, TEPI + currentIndex * (SISI + SELA) + (SISI - useLebarAplikasi()) / 2);
  useEffect(() => strip.current?.scrollTo({ x }), [x]);

  return (
    <GulirSamping
      ref={strip}

      onContentSizeChange={() => strip.current?.scrollTo({ x, animated: false })}
      style={gaya.strip}
      contentContainerStyle={gaya.isi}
    >
      {images.map(({ url }, index) => (
        <Sentuh
          key={`${index}:${url}`}
          aria-label={`Foto ${index + 1}`}
          aria-selected={index === currentIndex}
          onPress={() => onJump(index)}
          style={[gaya.bingkai, index === currentIndex && gaya.terpilih]}
        >
          <CachedImage uri={fotoKecil(url, SISI)} headers={headers} style={gaya.foto} />
        </Sentuh>
      ))}
    </GulirSamping>
  );
}

const gaya = StyleSheet.create({
  strip: { flexGrow: 0, maxHeight: 64 },
  isi: { flexGrow: 1, justifyContent: 'center', gap: SELA, paddingHorizontal: TEPI },
  bingkai: { width: SISI, height: SISI, borderWidth: 2, borderRadius: radius.md, borderColor: 'transparent' },
  terpilih: { borderColor: PUTIH },
  foto: { flex: 1, borderRadius: radius.md - 2, backgroundColor: WARNA.gambarKecil },
});
