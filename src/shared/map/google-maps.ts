import { Linking } from 'react-native';

import { showDialog } from '@/shared/ui/dialog/dialog';

const PENCARIAN = 'https://www.google.com/maps/search/?api=1&query=';

/** The address that shows a point in the external maps application, with all of its decimals. */
export const alamatCariPeta = (latitude: number, longitude: number): string => `${PENCARIAN}${latitude},${longitude}`;

/** Never rejects: what goes wrong is told to the user. */
export async function openInGoogleMaps(latitude: number, longitude: number): Promise<void> {
  try {
    await Linking.openURL(`${PENCARIAN}${latitude.toFixed(6)},${longitude.toFixed(6)}`);
  } catch {
    showDialog('Tidak bisa membuka peta', 'Coba salin koordinat manual atau pasang Google Maps.');
  }
}
