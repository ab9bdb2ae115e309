import { createContext, use } from 'react';
import { StyleSheet, View } from 'react-native';

/** True for what `HeaderStack` draws. */
export const DalamHeaderStack = createContext(false);

/**
 * A plain `headerBackground` for a screen's options. The phone's stack draws that option once more by itself, raised
 * above the header, where a colour would cover title and buttons; there this draws nothing.
 */
export function LatarHeader({ warna }: { warna: string }) {
  return use(DalamHeaderStack) ? <View style={[StyleSheet.absoluteFill, { backgroundColor: warna }]} /> : null;
}
