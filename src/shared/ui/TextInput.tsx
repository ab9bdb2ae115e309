import type { ComponentPropsWithRef } from 'react';
import { TextInput as MasukanPlatform } from 'react-native';

import { useInputName } from '@/platform/input-name';
import { useAutoFocus } from '@/platform/keyboard';

import { gayaHuruf, MAKS_PEMBESARAN_HURUF, ukuranTerbatas } from './huruf';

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
  return (
    <>
      {nama.label}
      <MasukanPlatform
        {...lainnya}
        {...nama.props}
        {...useAutoFocus(autoFocus, ref)}
        {...(ukuran && { allowFontScaling: false })}
        maxFontSizeMultiplier={maxFontSizeMultiplier}
        style={[style, gayaHuruf(style), ukuran]}
      />
    </>
  );
}
