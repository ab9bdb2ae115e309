import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import Info from 'lucide-react-native/icons/info';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import type { Ikon } from './ikon';
import { warnaNada, type Nada } from './nada';
import { useWarna } from './tema';
import { TengahBaris } from './TengahBaris';
import { Text } from './Text';
import { radius, spacing } from './token';

const IKON: Partial<Record<Nada, Ikon>> = { ok: CircleCheck, pending: TriangleAlert, bahaya: CircleAlert };

export interface KotakPesanProps {
  nada?: Nada;
  judul?: string;
  pesan?: string;
  /** Instead of the tone's own; null for none. */
  Icon?: Ikon | null;
  /** Stands under the message. */
  children?: ReactNode;
  /** Stands beside it: a button that closes it or tries again. */
  ujung?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** A notice inside a screen. One of the tone 'bahaya' is read out as soon as it appears. */
export function KotakPesan(props: KotakPesanProps) {
  const { nada = 'info', judul, pesan, Icon = IKON[nada] ?? Info, children, ujung, style } = props;
  const { tint, teks } = warnaNada(useWarna())[nada];
  const mendesak = nada === 'bahaya';
  return (
    <View style={[gaya.kotak, { backgroundColor: tint }, style]}>
      {Icon && (
        <View style={gaya.ikon}>
          <TengahBaris>
            <Icon size={16} color={teks} />
          </TengahBaris>
        </View>
      )}
      <View style={gaya.isi}>
        <View accessible role={mendesak ? 'alert' : undefined} aria-live={mendesak ? 'assertive' : undefined}>
          {judul ? (
            <Text variant="label" style={[gaya.judul, { color: teks }]}>
              {judul}
            </Text>
          ) : null}
          {pesan ? (
            <Text variant="label" style={[gaya.pesan, { color: teks }]}>
              {pesan}
            </Text>
          ) : null}
        </View>
        {children}
      </View>
      {ujung}
    </View>
  );
}

const gaya = StyleSheet.create({
  kotak: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.lg, borderRadius: radius.lg },
  ikon: { alignSelf: 'flex-start' },
  isi: { flex: 1, alignSelf: 'flex-start', gap: spacing.sm },
  judul: { fontWeight: '700' },
  pesan: { fontWeight: '500' },
});
