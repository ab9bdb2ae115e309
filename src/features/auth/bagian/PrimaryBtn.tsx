/*
 * Wraps the shared button in its large size, with rounder corners and a pale blue for the disabled
 * state.
 */
import { StyleSheet } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Tombol, type TombolProps } from '@/shared/ui/Tombol';

/** The button that ends a step of signing in. */
export function PrimaryBtn(props: TombolProps) {
  const gaya = gayaTombol(useWarna());
  // The props come last, so a style passed by a caller replaces this one instead of adding to it.
  return <Tombol ukuran="besar" style={gaya.tombol} gayaMati={gaya.mati} {...props} />;
}

const gayaTombol = buatGaya((palet) =>
  StyleSheet.create({ tombol: { borderRadius: 14 }, mati: { backgroundColor: palet.biru[300] } }),
);
