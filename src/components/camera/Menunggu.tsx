import { ActivityIndicator, StyleSheet } from 'react-native';

import { WARNA_KAMERA } from './warna';

export function Menunggu() {
  return <ActivityIndicator size="large" color={WARNA_KAMERA.teks} aria-label="Membuka kamera" style={gaya.tengah} />;
}

const gaya = StyleSheet.create({ tengah: { flex: 1 } });
