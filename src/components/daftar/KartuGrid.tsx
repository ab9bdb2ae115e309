import ImageIcon from 'lucide-react-native/icons/image';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { CachedImage } from '@/components/foto/CachedImage';
import { buatGaya } from '@/shared/ui/gaya';
import type { Ikon } from '@/shared/ui/ikon';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { RADIUS_KARTU } from './ukuran';

/** The photo of a row, or an icon in its place. A module's own icon stands on the accent's tint. */
export function ThumbBox({ uri, Icon, onError }: { uri?: string | null; Icon?: Ikon; onError?: () => void }) {
  const palet = useWarna();
  const gaya = gayaKartu(palet);
  if (uri) return <CachedImage uri={uri} onError={onError} style={gaya.kecil} />;
  return (
    <View style={[gaya.kecil, gaya.kosong, Icon && { backgroundColor: palet.aksenTint }]}>
      {Icon ? <Icon size={18} color={palet.aksen} /> : <ImageIcon size={18} color={palet.pudar} />}
    </View>
  );
}

interface Props {
  uri?: string | null;
  judul: string;
  keterangan: string;
  /** Stands under the two texts. */
  tambahan?: ReactNode;
  /** The left and the right of the last line. */
  status?: ReactNode;
  jam: string;
  onPress: () => void;
}

/** A record as a photo with its texts below, half the screen wide. */
export function KartuGrid({ uri, judul, keterangan, tambahan, status, jam, onPress }: Props) {
  const palet = useWarna();
  const gaya = gayaKartu(palet);
  return (
    <Sentuh onPress={onPress} style={gaya.kartu}>
      {uri ? (
        <CachedImage uri={uri} style={gaya.foto} />
      ) : (
        <View style={[gaya.foto, gaya.kosong]}>
          <ImageIcon size={28} color={palet.pudar} />
        </View>
      )}
      <View style={gaya.isi}>
        <Text variant="label" numberOfLines={1} style={gaya.judul}>
          {judul}
        </Text>
        <Text variant="keterangan" warna="sekunderLembut" numberOfLines={1}>
          {keterangan}
        </Text>
        {tambahan}
        <View style={gaya.kaki}>
          {status}
          <Text variant="keterangan" style={gaya.jam}>
            {jam}
          </Text>
        </View>
      </View>
    </Sentuh>
  );
}

const gayaKartu = buatGaya((palet) =>
  StyleSheet.create({
    kecil: { width: 42, height: 42, borderRadius: radius.md, overflow: 'hidden' },
    kosong: { alignItems: 'center', justifyContent: 'center', backgroundColor: palet.abu[200] },
    kartu: { flexGrow: 1, borderRadius: RADIUS_KARTU, overflow: 'hidden', backgroundColor: palet.permukaan },
    foto: { width: '100%', aspectRatio: 4 / 3 },
    isi: { flexGrow: 1, gap: 1, paddingHorizontal: 10, paddingVertical: spacing.md },
    judul: { fontWeight: '700' },
    kaki: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: spacing.sm,
      marginTop: 'auto',
      paddingTop: 2,
    },
    jam: { marginLeft: 'auto', fontSize: 11, fontVariant: ['tabular-nums'] },
  }),
);
