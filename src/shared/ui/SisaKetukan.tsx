import { StyleSheet, View, type GestureResponderEvent } from 'react-native';
import { create } from 'zustand';

import { useSetelahSelama } from '@/shared/util/use-setelah-selama';

/**
 * A double tap is over after 300 ms, and whatever comes later is meant for the screen below. In a browser a tap lands on what is there
 * when the finger is lifted, which takes a little longer.
 */
const SISA_MS = 350;

/**
 * On a slow phone people tap a draft once more. That tap would land on the form's foot, and might send a finished draft unread. So its
 * place is held until the form has been seen for a moment.
 */
export const SISA_FORM_MS = 750;

/** How far from the first tap a second one of the same finger lands, in a glove too. */
const JANGKAUAN = 48;

interface Tempat {
  x: number;
  y: number;
}

let ketukanTerakhir: Tempat | null = null;

/**
 * Remembers where something was tapped. A screen reader and a keyboard name no place, and never tap a second time by mistake. Without a
 * tap it forgets the last one, whose second half can't come any more.
 */
export function ingatKetukan(ketukan?: Partial<GestureResponderEvent>): void {
  const { pageX: x, pageY: y } = ketukan?.nativeEvent ?? {};
  ketukanTerakhir = x === undefined || y === undefined ? null : { x, y };
}

/** Where taps are held, for how long, and since when. */
const useSisa = create<{ sisa: (Tempat & { ms: number; sejak: number }) | null }>(() => ({ sisa: null }));

/**
 * For what has opened or closed over the screen, and for a screen that has made way for another. The tap that did it was often a double
 * one, whose second half would land on whatever lies there now.
 */
export function tahanSisaKetukan(ms = SISA_MS): void {
  if (ketukanTerakhir) useSisa.setState({ sisa: { ...ketukanTerakhir, ms, sejak: performance.now() } });
}

/**
 * Takes that second tap, which might go back or send a report. Only around the first one: everywhere else people tap and scroll on at
 * once. Stands above all screens, and in each modal, since one lies above them.
 */
export function SisaKetukan() {
  const { sisa } = useSisa();
  return sisa && <Penahan key={sisa.sejak} {...sisa} />;
}

function Penahan({ x, y, ms }: Tempat & { ms: number }) {
  useSetelahSelama(true, ms, () => useSisa.setState({ sisa: null }));
  // Android would leave out a view that shows nothing.
  return <View collapsable={false} style={[gaya.penahan, { left: x - JANGKAUAN, top: y - JANGKAUAN }]} />;
}

const gaya = StyleSheet.create({ penahan: { position: 'absolute', width: 2 * JANGKAUAN, height: 2 * JANGKAUAN } });
