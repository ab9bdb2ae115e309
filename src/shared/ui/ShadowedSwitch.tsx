import { Pressable, View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { css } from 'react-native-reanimated';

import { useWarna } from './tema';

interface Props {
  value?: boolean;
  onValueChange?: (value: boolean) => void;
  disabled?: boolean;
  accessibilityLabel?: string;
  testID?: string;
  style?: StyleProp<ViewStyle>;
}

/** Shows what its owner says: a press only asks for the other state. */
export function ShadowedSwitch({ value = false, onValueChange, disabled = false, style, ...lainnya }: Props) {
  const warna = useWarna();
  const ubah = () => onValueChange?.(!value);
  return (
    <Pressable
      {...lainnya}
      {...(disabled ? null : tombolSpasi(ubah))}
      role="switch"
      aria-checked={value}
      disabled={disabled}
      onPress={ubah}
      hitSlop={8}
      style={[{ opacity: disabled ? 0.5 : 1 }, style]}
    >
      <View style={gaya.areaSentuh} />
      <Animated.View style={[gaya.lintasan, { backgroundColor: value ? warna.aksenIsi : warna.kontrol }]}>
        <Animated.View style={[gaya.kenop, { transform: [{ translateX: value ? 20 : 0 }] }]} />
      </Animated.View>
    </Pressable>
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

const PERALIHAN = { transitionDuration: 180, transitionTimingFunction: 'ease-out' } as const;

const gaya = css.create({
  // What `hitSlop` is on the phone; a browser knows none.
  areaSentuh: { position: 'absolute', top: -8, right: -8, bottom: -8, left: -8 },
  lintasan: {
    width: 51,
    height: 31,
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
    backgroundColor: '#FFFFFF',
    boxShadow: '0 2px 2.5px rgba(0, 0, 0, 0.2)',
    elevation: 3,
    transitionProperty: 'transform',
    ...PERALIHAN,
  },
});
