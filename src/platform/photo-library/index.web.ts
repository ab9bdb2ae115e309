import type { PhotoLibrary } from './types';

const refuse = () => Promise.reject(new Error('A browser has no photo library.'));

export const photoLibrary: PhotoLibrary = {
  isSupported: false,
  isAvailable: () => false,
  getPermission: refuse,
  requestPermission: refuse,
  findAlbum: refuse,
  createAlbum: refuse,
  add: refuse,
};
