import { View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { css } from 'react-native-reanimated';

import { Sentuh } from './Sentuh';
import { useWarna } from './tema';
import { BAYANGAN_KENOP, PUTIH } from './warna';

interface Props {
  value?: boolean;
  onValueChange?: (value: boolean) => void;
  disabled?: boolean;
  accessibilityLabel?: string;
  testID?: string;
  style?: StyleProp<ViewStyle>;
}

/** A controlled switch: a press only asks its owner for the other value. */
export function ShadowedSwitch({ value = false, onValueChange, disabled = false, style, ...lainnya }: Props) {
  const warna = useWarna();
  const ubah = () => onValueChange?.(!value);
  return (
    <Sentuh
      {...lainnya}
      {...(disabled ? null : tombolSpasi(ubah))}
      role="switch"
      aria-checked={value}
      disabled={disabled}
      onPress={ubah}
      hitSlop={8}
      style={[TINGGI, style]}
      gayaDitekan={TETAP}
    >
      <View style={gaya.areaSentuh} />
      <Animated.View style={[gaya.lintasan, { backgroundColor: value ? warna.aksenIsi : warna.kontrol }]}>
        <Animated.View style={[gaya.kenop, { transform: [{ translateX: value ? 20 : 0 }] }]} />
      </Animated.View>
    </Sentuh>
  );
}

/** A browser presses a switch with Enter only, though its users expect the space bar. Phones send no keys here. */
function tombolSpasi(ubah: () => void) {
  return {
    onKeyDown(event: { key: string; preventDefault: () => void }) {
      if (event.key !== ' ') return;
      event.preventDefault();
      ubah();
    },
  };
}

const TINGGI = { height: 31 };

/** The knob's move answers a press. */
const TETAP = { opacity: 1 };

const PERALIHAN = { transitionDuration: 180, transitionTimingFunction: 'ease-out' } as const;

const gaya = css.create({
  // Enlarges the target in a browser, which has no `hitSlop`.
  areaSentuh: { position: 'absolute', top: -8, right: -8, bottom: -8, left: -8 },
  lintasan: {
    width: 51,
    ...TINGGI,
    padding: 2,
    borderRadius: 15.5,
    justifyContent: 'center',
    transitionProperty: 'backgroundColor',
    ...PERALIHAN,
  },
  kenop: {
    width: 27,
    height: 27,
    borderRadius: 13.5,
    backgroundColor: PUTIH,
    boxShadow: BAYANGAN_KENOP,
    elevation: 3,
    transitionProperty: 'transform',
    ...PERALIHAN,
  },
});
