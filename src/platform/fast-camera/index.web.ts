import type { LoadFastCamera } from './types';

export const loadFastCamera: LoadFastCamera = () => {
  throw new Error('Not available in a browser.');
};
