import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { create } from 'zustand';

import { useSetelahSelama } from '@/shared/util/use-setelah-selama';

/** A second tap comes sooner than this after something has closed; one that is meant for the screen below comes later. */
const SISA_MS = 600;

/** For how long taps are held. */
const useSisa = create(() => ({ ms: 0 }));

/**
 * For what lay over the screen and has closed, and for a screen that has made way for another. Its buttons at the upper and lower edge
 * often lay above others.
 */
export const tahanSisaKetukan = (ms = SISA_MS) => useSisa.setState({ ms });

/**
 * Takes the taps that were meant for such a button, which would otherwise go back or send a report. Stands above all screens,
 * and in each modal, since one lies above them.
 */
export function SisaKetukan() {
  const { ms } = useSisa();
  useSetelahSelama(ms > 0, ms, () => useSisa.setState({ ms: 0 }));
  return ms > 0 && <Tepi />;
}

function Tepi() {
  const { top, bottom } = useSafeAreaInsets();
  // Android would leave out a view that shows nothing.
  return (
    <>
      <View collapsable={false} style={[gaya.tepi, { top: 0, height: top + 72 }]} />
      <View collapsable={false} style={[gaya.tepi, { bottom: 0, height: bottom + 160 }]} />
    </>
  );
}

const gaya = StyleSheet.create({ tepi: { position: 'absolute', left: 0, right: 0 } });
