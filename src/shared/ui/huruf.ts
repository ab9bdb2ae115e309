import { PixelRatio, StyleSheet, useWindowDimensions, type StyleProp, type TextStyle } from 'react-native';

import { fontFamily, fontFiles } from '@/platform/fonts';
import type { FontFace } from '@/platform/fonts/types';
import { ingat } from '@/shared/util/ingat';

/** The faces that the app ships, for the font loader. */
export const HURUF_APLIKASI = fontFiles;

/** How far the phone's font-size setting may enlarge the app's text. */
export const MAKS_PEMBESARAN_HURUF = 1.3;

/** How much larger than usual the app's text is drawn. Room that is measured out for a text grows with it. */
export const useSkalaHuruf = () => Math.min(useWindowDimensions().fontScale, MAKS_PEMBESARAN_HURUF);

const AWALAN_HURUF_APLIKASI = 'Inter_';

const HURUF_PER_TEBAL: Record<string, FontFace> = {
  100: 'Inter_300Light',
  200: 'Inter_300Light',
  300: 'Inter_300Light',
  400: 'Inter_400Regular',
  normal: 'Inter_400Regular',
  500: 'Inter_500Medium',
  600: 'Inter_600SemiBold',
  700: 'Inter_700Bold',
  bold: 'Inter_700Bold',
  800: 'Inter_800ExtraBold',
  900: 'Inter_800ExtraBold',
};

// A browser compiles a style of a style sheet once, but a plain object again for each text that is drawn.
const gayaWajah = ingat(
  (wajah: FontFace) => StyleSheet.create({ wajah: { fontFamily: fontFamily(wajah), fontWeight: 'normal' } }).wajah,
);

/**
 * The face that draws this style's weight. The weight itself becomes "normal": asked for a bold one, a phone would
 * thicken a face that is bold already. Null leaves the style as it is: a foreign family, or nested text that inherits.
 */
export function gayaHuruf(
  gaya: StyleProp<TextStyle>,
  bersarang = false,
): { fontFamily: string; fontWeight: 'normal' } | null {
  const { fontFamily: keluarga, fontWeight: tebal } = StyleSheet.flatten(gaya) ?? {};
  if (keluarga && !keluarga.startsWith(AWALAN_HURUF_APLIKASI)) return null;
  if (bersarang && !keluarga && !tebal) return null;
  return gayaWajah(HURUF_PER_TEBAL[tebal ?? 400] ?? 'Inter_400Regular');
}

/** What React Native draws a text in that names no size. */
export const UKURAN_BAWAAN = 14;

/** The letters that aren't about as wide as an "n", with their width in the app's typeface as a part of its size. */
const LEBAR_LAIN: readonly (readonly [RegExp, number])[] = [
  [/[ ijltfrI.,:;'|()·-]/g, 0.31],
  [/[A-HJ-LN-VX-Z0-9&]/g, 0.66],
  [/[mwMW%]/g, 0.9],
];
const LEBAR_HURUF = 0.58;

/** How wide a text is in one line, give or take a tenth. */
export const perkiraanLebar = (teks: string, fontSize: number): number =>
  LEBAR_LAIN.reduce(
    (jumlah, [huruf, lebar]) => jumlah + (teks.match(huruf)?.length ?? 0) * (lebar - LEBAR_HURUF),
    teks.length * LEBAR_HURUF,
  ) * fontSize;

/**
 * The sizes of a text on a phone whose letters are enlarged by more than `maks`. Android would keep the letters to that
 * limit, but not their lines, which are then cut off in a box of a fixed height. So the app enlarges both itself, and the
 * text needs `allowFontScaling={false}`. Null leaves it to the phone.
 */
export function ukuranTerbatas(
  gaya: StyleProp<TextStyle>,
  maks: number | null,
  bersarang = false,
): Pick<TextStyle, 'fontSize' | 'lineHeight' | 'letterSpacing'> | null {
  if (!maks || PixelRatio.getFontScale() <= maks) return null;
  const {
    fontSize = bersarang ? undefined : UKURAN_BAWAAN,
    lineHeight,
    letterSpacing,
  } = StyleSheet.flatten(gaya) ?? {};
  return {
    ...(fontSize && { fontSize: fontSize * maks }),
    ...(lineHeight && { lineHeight: lineHeight * maks }),
    ...(letterSpacing && { letterSpacing: letterSpacing * maks }),
  };
}
