import ChevronRight from 'lucide-react-native/icons/chevron-right';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import type { Ikon } from './ikon';
import { warnaNada, type Nada } from './nada';
import { Sentuh, type SentuhProps } from './Sentuh';
import { useWarna } from './tema';
import { Text } from './Text';
import { radius, spacing } from './token';

export interface BarisItemProps extends Pick<SentuhProps, 'role' | 'aria-label' | 'aria-checked' | 'style' | 'sibuk'> {
  judul: string;
  keterangan?: string;
  Icon?: Ikon;
  /** Colours the icon; 'bahaya' also the title. */
  nada?: Nada;
  /** Stands in the icon's place: a picture, an avatar. */
  awal?: ReactNode;
  /** Stands at the end. A row that can be tapped has a chevron there unless this is given; null leaves it empty. */
  ujung?: ReactNode;
  onPress?: () => void;
  disabled?: boolean;
}

/**
 * One line of a menu or a list: an icon, a title with an explanation under it, and something at the end. While it is
 * `sibuk`, a spinner stands in the icon's place.
 */
export function BarisItem({ judul, keterangan, Icon, nada = 'aksen', awal, ujung, style, ...sentuh }: BarisItemProps) {
  const palet = useWarna();
  const Dasar = sentuh.onPress ? Sentuh : View;
  return (
    <Dasar style={[gaya.baris, style]} {...sentuh}>
      {awal ?? (Icon && <UbinIkon Icon={Icon} nada={nada} sibuk={sentuh.sibuk} />)}
      <View style={gaya.teks}>
        <Text variant="subjudul" warna={nada === 'bahaya' ? 'bahaya' : 'teks'} style={gaya.judul}>
          {judul}
        </Text>
        {keterangan ? <Text variant="keterangan">{keterangan}</Text> : null}
      </View>
      {ujung === undefined && sentuh.onPress ? <ChevronRight size={18} color={palet.pudar} /> : ujung}
    </Dasar>
  );
}

interface UbinIkonProps {
  Icon: Ikon;
  nada?: Nada;
  sisi?: number;
  bulat?: boolean;
  /** A spinner stands in the icon's place. */
  sibuk?: boolean;
}

/** An icon on a tinted square or circle. */
export function UbinIkon({ Icon, nada = 'aksen', sisi = 36, bulat = false, sibuk = false }: UbinIkonProps) {
  const palet = useWarna();
  const { tint, ikon } = warnaNada(palet)[nada];
  // In the light theme the neutral tint is the colour of the screen behind it.
  const backgroundColor = nada === 'netral' ? palet.abu[200] : tint;
  return (
    <View style={[gaya.ubin, bulat && gaya.bulat, { width: sisi, height: sisi, backgroundColor }]}>
      {sibuk ? <ActivityIndicator size="small" color={ikon} /> : <Icon size={Math.round(sisi / 2)} color={ikon} />}
    </View>
  );
}

const gaya = StyleSheet.create({
  baris: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    minHeight: 56,
    paddingHorizontal: spacing.xl,
    paddingVertical: spacing.md,
  },
  teks: { flex: 1, gap: 1 },
  judul: { fontWeight: '600' },
  ubin: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.lg },
  bulat: { borderRadius: radius.full },
});
