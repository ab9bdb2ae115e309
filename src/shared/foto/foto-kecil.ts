import { PixelRatio } from 'react-native';

import { urlFotoLebar } from './alamat';

/** The address of a photo that is drawn this many points wide. A missing address stays missing. */
export function fotoKecil<Url extends string | null | undefined>(url: Url, lebar: number): Url | string {
  return url ? urlFotoLebar(url, PixelRatio.getPixelSizeForLayoutSize(lebar)) : url;
}
