import { Linking } from 'react-native';

import { showDialog } from '@/shared/ui/dialog/dialog';

const PETA = 'https://www.google.com/maps';
const PENCARIAN = `${PETA}/search/?api=1&query=`;

/** The address that shows a point in the external maps application, with all of its decimals. */
export const alamatCariPeta = (latitude: number, longitude: number): string => `${PENCARIAN}${latitude},${longitude}`;

const titik = (latitude: number, longitude: number) => `${latitude.toFixed(6)},${longitude.toFixed(6)}`;

async function buka(alamat: string, pesanGagal: string): Promise<void> {
  try {
    await Linking.openURL(alamat);
  } catch {
    showDialog('Tidak bisa membuka peta', pesanGagal);
  }
}

/** Opens the way to a point in the external maps application. */
export function bukaNavigasi(latitude: number, longitude: number): void {
  // A phone without one ignores the tap: the button beside it says so.
  Linking.openURL(`${PETA}/dir/?api=1&destination=${latitude},${longitude}`).catch(() => {});
}

/** Searches for a point in the external maps application. Never rejects: what goes wrong is told to the user. */
export const openInGoogleMaps = (latitude: number, longitude: number): Promise<void> =>
  buka(PENCARIAN + titik(latitude, longitude), 'Coba salin koordinat manual atau pasang Google Maps.');

/** The same, but zoomed in close enough to find a single tree or pole. */
export const openCloseUpInGoogleMaps = (latitude: number, longitude: number): Promise<void> =>
  buka(`${PETA}?q=${titik(latitude, longitude)}&z=17`, 'Coba salin koordinat manual atau install Google Maps.');
