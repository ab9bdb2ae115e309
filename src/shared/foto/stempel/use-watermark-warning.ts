import { useState } from 'react';

import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { catatStempelGagal, teksPeringatanStempel } from './peringatan';

/** Collects the photos of a form whose stamp failed. `ref` is the id of the report that is being recorded. */
export function useWatermarkWarning(ref?: string | null) {
  const [labels, setLabels] = useState<readonly string[]>([]);
  const notifyWatermarkError = useFungsiStabil((label: string) => {
    setLabels((lama) => (lama.includes(label) ? lama : [...lama, label]));
    catatStempelGagal(label, ref);
  });
  return { watermarkWarning: teksPeringatanStempel(labels), notifyWatermarkError };
}
