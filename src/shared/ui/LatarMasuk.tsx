import { LinearGradient } from 'expo-linear-gradient';
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import gambar from '../../../assets/login-bg.jpg';

interface Props {
  /** For an animation of the picture alone. */
  gayaGambar?: ComponentProps<typeof Animated.Image>['style'];
}

/** The picture behind all that shows before somebody is at work. It looks the same in every theme. */
export function LatarMasuk({ gayaGambar }: Props) {
  return (
    <View style={gaya.latar}>
      <Animated.Image source={gambar} resizeMode="cover" style={[gaya.gambar, gayaGambar]} />
      <LinearGradient
        colors={['rgba(0,26,61,0.20)', 'rgba(0,26,61,0.45)', 'rgba(0,16,40,0.85)']}
        locations={[0, 0.55, 1]}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

const gaya = StyleSheet.create({
  latar: { ...StyleSheet.absoluteFill, overflow: 'hidden', backgroundColor: '#001A3D' },
  gambar: { width: '100%', height: '100%' },
});
