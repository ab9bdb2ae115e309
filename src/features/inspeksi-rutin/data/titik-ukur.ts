import { useMasterDropdownOptionsPS } from '@/shared/master/dropdown';

import { NAMA_DROPDOWN_TITIK_UKUR, TITIK_UKUR_BAWAAN } from '../aturan/nilai-ukur';

/** The places on the equipment that can be measured. */
export function useTitikUkurTier2(): readonly string[] {
  const { options } = useMasterDropdownOptionsPS(NAMA_DROPDOWN_TITIK_UKUR).data;
  return options.length > 0 ? options : TITIK_UKUR_BAWAAN;
}
