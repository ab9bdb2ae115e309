import { Image, TurboModuleRegistry } from 'react-native';

import { fontFiles } from '../fonts';
import { createSkiaDraw } from './skia';

export const draw = createSkiaDraw(async () => {
  // Without its native part the library throws while it loads, which React Native takes for a crash.
  if (!TurboModuleRegistry.get('RNSkiaModule')) throw new Error('The graphics library is not part of this build.');
  const library = await import('@shopify/react-native-skia');
  return {
    library,
    readFont: (face) => library.Skia.Data.fromURI(Image.resolveAssetSource(fontFiles[face] as number).uri),
  };
});
