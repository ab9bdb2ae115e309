import { createContext, use, type ComponentProps } from 'react';
import { Text as TeksPlatform } from 'react-native';

import { gayaHuruf, MAKS_PEMBESARAN_HURUF } from './huruf';

const DalamTeks = createContext(false);

/** The toolkit's text in the app's typeface: the style's weight picks the face. */
export function Text({
  style,
  maxFontSizeMultiplier = MAKS_PEMBESARAN_HURUF,
  ...lainnya
}: ComponentProps<typeof TeksPlatform>) {
  const huruf = gayaHuruf(style, use(DalamTeks));
  return (
    <DalamTeks value={true}>
      <TeksPlatform {...lainnya} maxFontSizeMultiplier={maxFontSizeMultiplier} style={huruf ? [style, huruf] : style} />
    </DalamTeks>
  );
}
