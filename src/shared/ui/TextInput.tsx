import type { ComponentPropsWithRef } from 'react';
import { StyleSheet, TextInput as MasukanPlatform } from 'react-native';

import { useInputName } from '@/platform/input-name';
import { ALIGNED_INPUT, useAutoFocus } from '@/platform/keyboard';

import { gayaHuruf, MAKS_PEMBESARAN_HURUF, ukuranTerbatas } from './huruf';

// React Native takes its own marks off the letters, since keyboards of Samsung have hung on them in an input of several lines. That
// of the typeface stays on them unless its style is named too.
const gaya = StyleSheet.create({ tegak: { fontStyle: 'normal' } });

/** The toolkit's text input in the app's typeface: the style's weight picks the face. */
export function TextInput({
  style,
  maxFontSizeMultiplier = MAKS_PEMBESARAN_HURUF,
  autoFocus,
  ref,
  ...lainnya
}: ComponentPropsWithRef<typeof MasukanPlatform>) {
  const ukuran = ukuranTerbatas(style, maxFontSizeMultiplier);
  const nama = useInputName(lainnya['aria-label']);
  const { textAlign = 'left' } = StyleSheet.flatten(style) ?? {};
  // One that keeps the focus when it submits would do so twice at the Enter key of a real keyboard.
  const rata = textAlign !== 'left' && !lainnya.multiline && !lainnya.submitBehavior;
  return (
    <>
      {nama.label}
      <MasukanPlatform
        {...lainnya}
        {...nama.props}
        {...(rata && ALIGNED_INPUT)}
        {...useAutoFocus(autoFocus, ref)}
        {...(ukuran && { allowFontScaling: false })}
        maxFontSizeMultiplier={maxFontSizeMultiplier}
        style={[gaya.tegak, style, gayaHuruf(style), ukuran]}
      />
    </>
  );
}
