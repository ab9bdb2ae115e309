import { LinearGradient } from 'expo-linear-gradient';
import type { ComponentProps } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated from 'react-native-reanimated';

import gambar from '../../../assets/login-bg.jpg';
import { useLebarAplikasi } from './KolomAplikasi';
import { WARNA_MASUK } from './warna';

interface Props {
  /** For an animation of the picture alone. */
  gayaGambar?: ComponentProps<typeof Animated.Image>['style'];
}

/** The picture behind all that shows before somebody is at work. It looks the same in every theme. */
export function LatarMasuk({ gayaGambar }: Props) {
  return (
    <View style={gaya.latar}>
      <Animated.Image source={gambar} resizeMode="cover" style={[gaya.gambar, gayaGambar]} />
      <LinearGradient colors={WARNA_MASUK.tirai} locations={[0, 0.55, 1]} style={StyleSheet.absoluteFill} />
    </View>
  );
}

/** Goes on with that picture beside the app, in a window that is wider than its column. */
export function LatarSamping() {
  return useWindowDimensions().width > useLebarAplikasi() && <LatarMasuk />;
}

const gaya = StyleSheet.create({
  latar: { ...StyleSheet.absoluteFill, overflow: 'hidden', backgroundColor: WARNA_MASUK.latar },
  gambar: { width: '100%', height: '100%' },
});
