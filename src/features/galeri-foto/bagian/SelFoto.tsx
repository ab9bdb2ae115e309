import Check from 'lucide-react-native/icons/check';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { CachedImage } from '@/components/foto/CachedImage';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { PUTIH } from '@/shared/ui/warna';

import { galeriFotoUrl, type GaleriFotoItem } from '../data';
import { WARNA_GALERI } from './warna';

const TEKAN_LAMA_MS = 280;

interface Props {
  foto: GaleriFotoItem;
  sisi: number;
  /** Undefined outside selection mode. */
  terpilih: boolean | undefined;
  onKetuk: (id: string) => void;
  onTekanLama: (id: string) => void;
}

export const SelFoto = memo(function SelFoto({ foto, sisi, terpilih, onKetuk, onTekanLama }: Props) {
  const gaya = gayaSel(useWarna());
  const memilih = terpilih !== undefined;
  return (
    <Sentuh
      role={memilih ? 'checkbox' : 'button'}
      aria-checked={terpilih}
      aria-label={[foto.modulLabel, foto.kodeLaporan, foto.grup].filter(Boolean).join(' · ')}
      onPress={() => onKetuk(foto.id)}
      onLongPress={() => onTekanLama(foto.id)}
      delayLongPress={TEKAN_LAMA_MS}
      style={{ width: sisi, height: sisi }}
    >
      <CachedImage uri={galeriFotoUrl(foto, 2 * sisi)} style={[gaya.foto, terpilih && gaya.fotoTerpilih]} />
      {memilih ? (
        <View style={[gaya.tanda, terpilih && gaya.tandaTerpilih]}>
          {terpilih && <Check size={15} strokeWidth={3} color={PUTIH} />}
        </View>
      ) : (
        <View style={gaya.pita}>
          <Text variant="keterangan" numberOfLines={1} style={gaya.grup}>
            {foto.grup}
          </Text>
        </View>
      )}
    </Sentuh>
  );
});

const gayaSel = buatGaya((palet) =>
  StyleSheet.create({
    foto: { flex: 1, backgroundColor: palet.abu[200] },
    fotoTerpilih: { opacity: 0.65 },
    pita: {
      position: 'absolute',
      left: 0,
      right: 0,
      bottom: 0,
      paddingHorizontal: spacing.sm,
      paddingVertical: 2,
      backgroundColor: WARNA_GALERI.pita,
    },
    grup: { fontSize: fontSize.tiny, fontWeight: '600', color: PUTIH },
    tanda: {
      position: 'absolute',
      top: spacing.sm,
      right: spacing.sm,
      width: 26,
      height: 26,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 2,
      borderRadius: radius.full,
      borderColor: PUTIH,
      backgroundColor: WARNA_GALERI.tanda,
    },
    tandaTerpilih: { backgroundColor: palet.aksenIsi },
  }),
);
