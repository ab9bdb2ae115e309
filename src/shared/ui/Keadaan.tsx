import CircleAlert from 'lucide-react-native/icons/circle-alert';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { UbinIkon } from './BarisItem';
import { cobaLagi } from './coba-lagi';
import type { Ikon } from './ikon';
import type { Nada } from './nada';
import { useWarna } from './tema';
import { Text } from './Text';
import { spacing } from './token';
import { Tombol } from './Tombol';

export interface KeadaanProps {
  Icon?: Ikon;
  /** The diameter of the icon's circle. */
  sisiIkon?: number;
  nada?: Nada;
  judul?: string;
  pesan?: string;
  /** What can be done about it. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** Says why there is nothing to show, in the middle of the room it is given. */
export function KeadaanKosong({ Icon, sisiIkon = 56, nada = 'netral', judul, pesan, children, style }: KeadaanProps) {
  return (
    <View style={[gaya.tengah, style]}>
      {Icon && (
        <View style={gaya.ikon}>
          <UbinIkon Icon={Icon} nada={nada} sisi={sisiIkon} bulat />
        </View>
      )}
      {judul ? (
        <Text variant="judul" role="heading" style={gaya.teks}>
          {judul}
        </Text>
      ) : null}
      {pesan ? (
        <Text variant="isi" warna="sekunderLembut" style={gaya.teks}>
          {pesan}
        </Text>
      ) : null}
      {children ? <View style={gaya.aksi}>{children}</View> : null}
    </View>
  );
}

export interface KeadaanGagalProps extends KeadaanProps {
  onCobaLagi?: () => void;
  labelCobaLagi?: string;
}

/** A load that failed, with the way to try it again. */
export function KeadaanGagal({ onCobaLagi, labelCobaLagi = 'Coba lagi', children, ...keadaan }: KeadaanGagalProps) {
  return (
    <KeadaanKosong Icon={CircleAlert} nada="bahaya" {...keadaan}>
      {onCobaLagi && <Tombol label={labelCobaLagi} Icon={RefreshCw} onPress={() => cobaLagi(onCobaLagi)} />}
      {children}
    </KeadaanKosong>
  );
}

export function KeadaanMemuat({ pesan, style }: Pick<KeadaanProps, 'pesan' | 'style'>) {
  return (
    <View style={[gaya.tengah, style]}>
      <ActivityIndicator size="large" color={useWarna().aksen} />
      {pesan ? (
        <Text variant="isi" warna="redup" style={gaya.teks}>
          {pesan}
        </Text>
      ) : null}
    </View>
  );
}

const gaya = StyleSheet.create({
  tengah: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.md, padding: spacing['3xl'] },
  ikon: { marginBottom: spacing.xs },
  teks: { maxWidth: 340, textAlign: 'center' },
  aksi: { marginTop: spacing.md, gap: spacing.md },
});
