import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle, type ViewProps } from 'react-native';

import { buatGaya } from './gaya';
import type { Ikon } from './ikon';
import { warnaNada, type Nada } from './nada';
import { Sentuh, type SentuhProps } from './Sentuh';
import { useWarna } from './tema';
import { Text } from './Text';
import { radius, spacing } from './token';

interface Isi {
  label: string;
  Icon?: Ikon;
  /** Before and behind the label: a dot, a spinner, a count. */
  awal?: ReactNode;
  ujung?: ReactNode;
  /** The colour of label and icon, for a chip whose `style` gives it a background of its own. */
  warna?: string;
  gayaLabel?: StyleProp<TextStyle>;
}

export interface ChipProps extends Omit<SentuhProps, 'children'>, Isi {
  terpilih?: boolean;
}

/** One choice among several, or a filter that is on or off. */
export function Chip({ label, Icon, awal, ujung, warna, gayaLabel, terpilih = false, style, ...sentuh }: ChipProps) {
  const palet = useWarna();
  const gaya = gayaChip(palet);
  const color = warna ?? (terpilih ? palet.aksen : palet.sekunder);
  return (
    <Sentuh aria-selected={terpilih} style={[gaya.pil, gaya.chip, terpilih && gaya.terpilih, style]} {...sentuh}>
      {awal}
      {Icon && <Icon size={15} color={color} />}
      <Text variant="label" numberOfLines={1} style={[gaya.label, { color }, gayaLabel]}>
        {label}
      </Text>
      {ujung}
    </Sentuh>
  );
}

export interface LencanaProps extends Omit<ViewProps, 'children'>, Isi {
  nada?: Nada;
}

/** A chip that only tells: a status, a count. */
export function Lencana({ label, Icon, awal, ujung, warna, gayaLabel, nada = 'netral', style, ...view }: LencanaProps) {
  const palet = useWarna();
  const gaya = gayaChip(palet);
  const { tint, teks } = warnaNada(palet)[nada];
  const color = warna ?? teks;
  return (
    <View style={[gaya.pil, gaya.lencana, { backgroundColor: tint }, style]} {...view}>
      {awal}
      {Icon && <Icon size={12} color={color} />}
      <Text variant="keterangan" numberOfLines={1} style={[gaya.label, gaya.tebal, { color }, gayaLabel]}>
        {label}
      </Text>
      {ujung}
    </View>
  );
}

const gayaChip = buatGaya((palet) =>
  StyleSheet.create({
    pil: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
    chip: {
      minHeight: 36,
      gap: spacing.sm,
      paddingHorizontal: spacing.lg,
      borderWidth: 1,
      borderColor: palet.garis,
      backgroundColor: palet.permukaan,
    },
    terpilih: { borderColor: palet.aksen, backgroundColor: palet.aksenTint },
    lencana: { gap: spacing.xs, paddingHorizontal: spacing.md, paddingVertical: 2 },
    label: { flexShrink: 1 },
    tebal: { fontWeight: '600', fontVariant: ['tabular-nums'] },
  }),
);
