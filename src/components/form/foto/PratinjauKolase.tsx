import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';

import { CachedImage } from '@/components/foto/CachedImage';
import { PhotoPreviewModal } from '@/components/foto/PhotoPreviewModal';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { radius } from '@/shared/ui/token';

import { BarisProses } from '../BarisProses';
import { Keterangan } from '../FormSection';
import type { Kolase } from './use-collage-builder';

interface PratinjauKolaseProps {
  kolase: Kolase;
  judul: string;
  /** Width to height of the frame until a new collage is there, which shows whole. */
  rasio: number;
  /** The collage that an edited report has. It shows until a new one is built. */
  tersimpan?: string | null;
}

/** The collage of a form. A tap opens it on the whole screen. */
export function PratinjauKolase({ kolase, judul, rasio, tersimpan }: PratinjauKolaseProps) {
  const { uri, isBuilding } = useStore(kolase.keadaan);
  const [terbuka, setTerbuka] = useState(false);
  const [terukur, setTerukur] = useState<{ uri: string; rasio: number }>();
  const aspectRatio = terukur && terukur.uri === uri ? terukur.rasio : rasio;
  const bingkai = [gaya.bingkai, { aspectRatio, backgroundColor: useWarna().permukaanMuda }];
  const tampil = uri ?? tersimpan;
  if (isBuilding || !tampil) {
    return (
      <View style={bingkai}>
        {isBuilding ? <BarisProses teks="Membuat collage..." /> : <Keterangan>Collage belum tersedia</Keterangan>}
      </View>
    );
  }
  return (
    <>
      <Sentuh aria-label={judul} onPress={() => setTerbuka(true)} style={bingkai}>
        <CachedImage
          uri={tampil}
          style={StyleSheet.absoluteFill}
          onLoad={({ source }) => setTerukur({ uri: tampil, rasio: source.width / source.height })}
        />
      </Sentuh>
      <PhotoPreviewModal visible={terbuka} uri={tampil} title={judul} onClose={() => setTerbuka(false)} />
    </>
  );
}

const gaya = StyleSheet.create({
  bingkai: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden', borderRadius: radius.md },
});
