import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View, type GestureResponderEvent } from 'react-native';
import { create } from 'zustand';

import { useSetelahSelama } from '@/shared/util/use-setelah-selama';

import { DIAM_MS } from './token';

/**
 * A double tap is over after 300 ms, and whatever comes later is meant for the screen below. In a browser a tap lands on what is there
 * when the finger is lifted, which takes a little longer.
 */
const SISA_MS = 350;

/** On a slow phone people tap once more on what opens a draft. That tap comes within this time after the form has shown. */
const SISA_DRAF_MS = 600;

/** How far from the first tap a second one of the same finger lands, in a glove too. */
const JANGKAUAN = 48;

interface Tempat {
  x: number;
  y: number;
}

let ketukanTerakhir: Tempat | null = null;

/** The same place, but a change of screen doesn't clear it: a form shows its draft only some time after that. */
let ketukanPembuka: Tempat | null = null;

/**
 * Remembers where something was tapped. A screen reader and a keyboard name no place, and never tap a second time by mistake. Without a
 * tap it forgets the last one, whose second half can't come any more.
 */
export function ingatKetukan(ketukan?: Partial<GestureResponderEvent>): void {
  const { pageX: x, pageY: y } = ketukan?.nativeEvent ?? {};
  ketukanTerakhir = x === undefined || y === undefined ? null : { x, y };
  if (ketukan) ketukanPembuka = ketukanTerakhir;
}

interface Sisa {
  /** Null for the whole screen. */
  tempat: Tempat | null;
  ms: number;
  sejak: number;
}

/** Where taps are held, for how long, and since when. */
const useSisa = create<{ sisa: Sisa | null }>(() => ({ sisa: null }));

function tahan(tempat: Tempat | null, ms: number): void {
  if (!tempat) return;
  const { sisa } = useSisa.getState();
  const sejak = performance.now();
  const masih = sisa ? sisa.sejak + sisa.ms - sejak : 0;
  // One tap may close several things, such as a button and its window: the longest hold counts, and one of the whole screen stays.
  const cukup = sisa?.tempat === tempat ? masih >= ms : sisa?.tempat === null && masih > 0;
  if (!cukup) useSisa.setState({ sisa: { tempat, ms, sejak } });
}

/**
 * For what has opened or closed over the screen, and for a screen that has made way for another. The tap that did it was often a double
 * one, whose second half would land on whatever lies there now.
 */
export const tahanSisaKetukan = (ms = SISA_MS): void => tahan(ketukanTerakhir, ms);

/**
 * For a form that now shows its draft. It may be finished, and one more tap on what has opened it would land on the form's foot and send
 * it unread.
 */
export const tahanKetukanPembuka = (): void => tahan(ketukanPembuka, SISA_DRAF_MS);

/**
 * For a dialog, which often comes without a tap, such as after the phone's way back. Whoever goes on tapping in the form below it would
 * hit "Buang", and lose all that he has entered.
 */
export const tahanSemuaKetukan = (ms: number): void =>
  useSisa.setState({ sisa: { tempat: null, ms, sejak: performance.now() } });

/**
 * For a list in which several rows are ticked. An answer of the server may arrange them anew, and put another one under the finger that
 * is on its way. `urutan` has the keys of the rows that are shown. Another `saringan` is the user's own doing: he taps a hit as soon as
 * he sees it.
 */
export function useTahanSaatBergeser(memilih: boolean, urutan: string, saringan: unknown): void {
  const semula = useRef({ urutan, saringan });
  useLayoutEffect(() => {
    // More rows at the end move none.
    const bergeser = saringan === semula.current.saringan && !urutan.startsWith(semula.current.urutan);
    semula.current = { urutan, saringan };
    if (memilih && bergeser) tahanSemuaKetukan(DIAM_MS);
  });
}

/**
 * Takes that second tap, which might go back or send a report. Only around the first one, except over a new dialog and where ticked rows
 * have moved: everywhere else people tap and scroll on at once. Stands above all screens, and in each modal, since one lies above them.
 */
export function SisaKetukan() {
  const { sisa } = useSisa();
  return sisa && <Penahan key={sisa.sejak} {...sisa} />;
}

function Penahan({ tempat, ms }: Sisa) {
  useSetelahSelama(true, ms, () => useSisa.setState({ sisa: null }));
  // Android would leave out a view that shows nothing.
  const letak = tempat
    ? [gaya.penahan, { left: tempat.x - JANGKAUAN, top: tempat.y - JANGKAUAN }]
    : StyleSheet.absoluteFill;
  return <View collapsable={false} style={letak} />;
}

const gaya = StyleSheet.create({ penahan: { position: 'absolute', width: 2 * JANGKAUAN, height: 2 * JANGKAUAN } });
