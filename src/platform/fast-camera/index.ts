import { TurboModuleRegistry } from 'react-native';
import type * as Nitro from 'react-native-nitro-modules';

import { requireTerjaga } from '../guarded';
import type { FastCamera, LoadFastCamera } from './types';

/* oxlint-disable typescript/no-require-imports -- Only `require` loads at a moment that we can guard. */
export const loadFastCamera: LoadFastCamera = () => {
  if (!TurboModuleRegistry.get('NitroModules')) throw new Error('The bridge to native objects is not registered.');
  const { NitroModules } = requireTerjaga(() => require('react-native-nitro-modules') as typeof Nitro);
  if (!NitroModules.hasHybridObject('CameraFactory')) throw new Error('The camera factory is not registered.');
  return requireTerjaga(() => require('./library') as { fastCamera: FastCamera }).fastCamera;
};
