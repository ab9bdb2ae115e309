import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';
import Animated, { cubicBezier, FadeInRight, FadeOutRight, type CSSAnimationProperties } from 'react-native-reanimated';

import { useLayarFokusAman } from '@/shared/network/polling';
import { buatGaya } from '@/shared/ui/gaya';
import { useGerakDikurangi } from '@/shared/ui/gerak';
import { GlassBg } from '@/shared/ui/kaca';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { KACA_TERANG } from '@/shared/ui/warna';

interface HintCalloutProps {
  text: string;
  /** What the button does that the bubble points at. */
  onPress: () => void;
}

/** A speech bubble at the left of a round map button, which nudges towards it now and then. */
export function HintCallout({ text, onPress }: HintCalloutProps) {
  const palet = useWarna();
  const gaya = gayaBalon(palet);
  const terlihat = useLayarFokusAman();
  const diam = useGerakDikurangi();
  return (
    <View style={gaya.tempat}>
      <Animated.View entering={MASUK} exiting={KELUAR}>
        <Animated.View style={!diam && terlihat && SENGGOL}>
          <Sentuh onPress={onPress} style={gaya.balon}>
            <GlassBg radius={radius.full} />
            <Text warna="aksen" numberOfLines={1} style={gaya.teks}>
              {text}
            </Text>
            <ChevronRight size={12} color={palet.aksen} />
            <View style={gaya.ekor} />
          </Sentuh>
        </Animated.View>
      </Animated.View>
    </View>
  );
}

const MASUK = FadeInRight.duration(320).springify().damping(16);
const KELUAR = FadeOutRight.duration(220);

const MELUNCUR = cubicBezier(1 / 3, 2 / 3, 2 / 3, 1);
const MENGAYUN = cubicBezier(0.45, 0, 0.55, 1);
const diam = { transform: [{ translateX: 0 }] };
const maju = { transform: [{ translateX: 5 }], animationTimingFunction: MENGAYUN };

/** Two taps towards the button, and then a rest of 1.8 seconds. */
const SENGGOL: CSSAnimationProperties = {
  animationName: {
    '0%': { ...diam, animationTimingFunction: MELUNCUR },
    '8.2%': maju,
    '21.5%': { ...diam, animationTimingFunction: MELUNCUR },
    '29.7%': maju,
    '43%': diam,
    '100%': diam,
  },
  animationDuration: 3160,
  animationDelay: 900,
  animationIterationCount: 'infinite',
};

const gayaBalon = buatGaya((palet) =>
  StyleSheet.create({
    tempat: {
      position: 'absolute',
      right: 50,
      width: 260,
      height: 38,
      alignItems: 'flex-end',
      justifyContent: 'center',
      pointerEvents: 'box-none',
    },
    balon: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 2,
      minHeight: 28,
      paddingLeft: spacing.lg,
      paddingRight: spacing.md,
      borderRadius: radius.full,
    },
    teks: { fontSize: fontSize.rubric, fontWeight: '700' },
    // A triangle that points at the button.
    ekor: {
      position: 'absolute',
      right: -5,
      borderTopWidth: 5,
      borderBottomWidth: 5,
      borderLeftWidth: 6,
      borderTopColor: 'transparent',
      borderBottomColor: 'transparent',
      borderLeftColor: palet.gelap ? palet.kaca : KACA_TERANG.panel,
    },
  }),
);
