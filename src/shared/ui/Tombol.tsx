import { ActivityIndicator, StyleSheet, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';

import type { Ikon } from './ikon';
import { teksDiAtas } from './kontras';
import { warnaNada, type Nada } from './nada';
import type { Palet } from './palet';
import { Sentuh, type SentuhProps } from './Sentuh';
import { useWarna } from './tema';
import { Text } from './Text';
import { radius, spacing, TARGET_SENTUH } from './token';

/** Filled for the one thing to do next; tinted or outlined beside it; bare for what is done seldom. */
export type RupaTombol = 'isi' | 'lembut' | 'garis' | 'polos';

interface Tampilan {
  rupa?: RupaTombol;
  nada?: Nada;
  /** The colour of label and icon, for a button whose `style` gives it a background of its own. */
  warna?: string;
}

function warnaTombol(palet: Palet, rupa: RupaTombol, nada: Nada): { bingkai: ViewStyle; depan: string } {
  const { isi, tint, teks, ikon } = warnaNada(palet)[nada];
  switch (rupa) {
    case 'isi':
      return { bingkai: { backgroundColor: isi }, depan: nada === 'pending' ? teksDiAtas(isi) : palet.teksDiAksen };
    case 'lembut':
      return { bingkai: { backgroundColor: tint }, depan: teks };
    case 'garis':
      return { bingkai: { borderWidth: 1, borderColor: nada === 'netral' ? palet.kontrol : ikon }, depan: teks };
    case 'polos':
      return { bingkai: {}, depan: teks };
    default:
      return rupa satisfies never;
  }
}

const UKURAN = {
  kecil: { ikon: 15, teks: 'label' },
  biasa: { ikon: 18, teks: 'subjudul' },
  besar: { ikon: 18, teks: 'subjudul' },
} as const;

export interface TombolProps extends Omit<SentuhProps, 'children'>, Tampilan {
  label: string;
  Icon?: Ikon;
  ukuran?: keyof typeof UKURAN;
  gayaLabel?: StyleProp<TextStyle>;
  /** How far the phone's font-size setting may enlarge the label, for buttons that share a narrow row. */
  pembesaran?: number;
}

/** A button with a label. While it is `sibuk`, a spinner stands in the icon's place. */
export function Tombol(props: TombolProps) {
  const { label, Icon, rupa = 'isi', nada = 'aksen', ukuran = 'biasa', warna, style, ...sisa } = props;
  const { gayaLabel, pembesaran, ...sentuh } = sisa;
  const { bingkai, depan } = warnaTombol(useWarna(), rupa, nada);
  const { ikon, teks } = UKURAN[ukuran];
  const color = warna ?? depan;
  return (
    <Sentuh aria-label={label} style={[gaya.tombol, gaya[ukuran], bingkai, style]} {...sentuh}>
      {sentuh.sibuk ? <ActivityIndicator size="small" color={color} /> : Icon && <Icon size={ikon} color={color} />}
      <Text variant={teks} maxFontSizeMultiplier={pembesaran} style={[gaya.label, { color }, gayaLabel]}>
        {label}
      </Text>
    </Sentuh>
  );
}

export interface TombolIkonProps extends Omit<SentuhProps, 'children'>, Tampilan {
  Icon: Ikon;
  /** What it does, for whoever can't see the icon. */
  label: string;
  /** Width and height as drawn. The target is never under 48 points. */
  sisi?: number;
  ukuranIkon?: number;
}

/** A round button that shows only an icon. */
export function TombolIkon(props: TombolIkonProps) {
  const { label, Icon, rupa = 'polos', nada = 'netral', sisi = TARGET_SENTUH, ukuranIkon = 20, ...sisa } = props;
  const { warna, style, ...sentuh } = sisa;
  const { bingkai, depan } = warnaTombol(useWarna(), rupa, nada);
  const color = warna ?? depan;
  return (
    <Sentuh aria-label={label} style={[gaya.bulat, { width: sisi, height: sisi }, bingkai, style]} {...sentuh}>
      {sentuh.sibuk ? <ActivityIndicator size="small" color={color} /> : <Icon size={ukuranIkon} color={color} />}
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  tombol: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.md,
    borderRadius: radius.lg,
  },
  kecil: { minHeight: 36, paddingHorizontal: spacing.lg, gap: spacing.sm },
  biasa: { minHeight: TARGET_SENTUH, paddingHorizontal: spacing.xl },
  besar: { minHeight: 52, paddingHorizontal: spacing.xl },
  label: { flexShrink: 1, textAlign: 'center' },
  bulat: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.full },
});
