import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { useAuth } from '@/shared/auth/store';
import { Logo } from '@/shared/ui/Logo';
import { useModeRingan } from '@/shared/ui/mode-ringan';

import { gerak } from '../gerak';
import { CAHAYA_LOGO } from '../warna';

/** Below this screen height the logo is drawn in one line, to leave room for the form. */
const LAYAR_RENDAH = 700;

/** The logo of the login screen. Its glow pulses during a sign-in. */
export function LogoMasuk({ bergerak }: { bergerak: boolean }) {
  const rendah = useWindowDimensions().height < LAYAR_RENDAH;
  const sedangMasuk = useAuth((state) => state.isLoading);
  const ringan = useModeRingan();

  return (
    <Animated.View style={[gaya.logo, bergerak && gerak.muncul]}>
      {rendah ? (
        <Logo.Full width={148} height={42} />
      ) : (
        <>
          <View>
            {!ringan && <Animated.View style={[gaya.cahaya, bergerak && sedangMasuk && gerak.denyut]} />}
            <Logo.Mark width={80} height={80} />
          </View>
          <Logo.Wordmark width={170} height={30} />
        </>
      )}
    </Animated.View>
  );
}

const gaya = StyleSheet.create({
  logo: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 16, paddingVertical: 14 },
  cahaya: {
    position: 'absolute',
    inset: 8,
    zIndex: -1,
    borderRadius: 32,
    boxShadow: `0 0 32px 12px ${CAHAYA_LOGO}`,
  },
});
