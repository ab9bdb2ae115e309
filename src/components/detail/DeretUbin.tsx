import { StyleSheet, View } from 'react-native';

import { CachedImage } from '@/components/foto/CachedImage';
import type { LightboxImage } from '@/components/foto/lightbox/jenis';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { Lencana } from '@/shared/ui/Chip';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { PUTIH } from '@/shared/ui/warna';

import { useBukaFoto } from './LayarDetail';
import { LATAR_ANTRE } from './warna';

const LEBAR_MUAT = 140;
const SISI = 72;

export interface FotoRincian extends LightboxImage {
  /** Waits on this phone for the server. */
  antre: boolean;
}

interface DeretUbinProps {
  foto: readonly FotoRincian[];
  /** All photos of the screen, in which the viewer can go on. */
  semua: readonly FotoRincian[];
}

/** The photos of one card. */
export function DeretUbin({ foto, semua }: DeretUbinProps) {
  const bukaFoto = useBukaFoto();
  const { permukaanMuda } = useWarna();
  if (foto.length === 0) return null;
  return (
    <View style={gaya.deret}>
      {foto.map((satu) => (
        <Sentuh
          key={satu.url}
          aria-label={satu.label}
          onPress={() => bukaFoto(semua, semua.indexOf(satu))}
          style={[gaya.ubin, { backgroundColor: permukaanMuda }]}
        >
          <CachedImage uri={fotoKecil(satu.url, LEBAR_MUAT)} style={StyleSheet.absoluteFill} />
          {satu.antre && <Lencana label="Antre" warna={PUTIH} style={gaya.antre} gayaLabel={gaya.teksAntre} />}
        </Sentuh>
      ))}
    </View>
  );
}

const gaya = StyleSheet.create({
  deret: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  ubin: { width: SISI, height: SISI, overflow: 'hidden', borderRadius: radius.md },
  antre: {
    position: 'absolute',
    top: 3,
    left: 3,
    paddingHorizontal: 5,
    paddingVertical: 0,
    backgroundColor: LATAR_ANTRE,
  },
  teksAntre: { fontSize: fontSize.badge, lineHeight: 15 },
});
