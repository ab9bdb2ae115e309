import { useSetelan } from '@/shared/secure/use-setelan';

import { bacaMapType, type MapType } from './jenis-peta';

/** The kind of map that was last chosen on a screen, kept on the phone under this key, and a function that chooses. */
export function useJenisPeta(kunci: string): [MapType, (jenis: MapType) => void] {
  const { nilai = 'standard', simpan } = useSetelan(kunci, bacaMapType);
  return [nilai, simpan];
}
