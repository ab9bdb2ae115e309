import { useSafeAreaInsets } from 'react-native-safe-area-context';

/** Headers float over their screens, which start their content this far below the status bar. */
export const TINGGI_BILAH = 52;
export const TINGGI_BILAH_DUA_BARIS = 56;

/** Where the content of a modal screen starts. */
export function useAtasIsiModal(): number {
  return useSafeAreaInsets().top + TINGGI_BILAH;
}
