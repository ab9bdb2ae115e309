import { useMemo, useState } from 'react';

import {
  labelPeriode,
  periodRange,
  rentangKustomAwal,
  type PeriodKey,
  type PeriodRange,
  type RentangHari,
} from '@/shared/dashboard/periode';

export interface Periode {
  key: PeriodKey;
  /** What the calendar shows, also while another period holds. */
  kustom: RentangHari;
  rentang: PeriodRange;
  /** For the header. */
  label: string;
  pilih: (key: PeriodKey) => void;
  /** Also makes the period "CUSTOM". */
  pilihKustom: (rentang: RentangHari) => void;
}

/** The period of a screen. Its days are worked out when it is chosen, and stay as they are over midnight. */
export function usePeriode(
  awal: PeriodKey,
  label: (key: PeriodKey, kustom: RentangHari) => string = labelPeriode,
): Periode {
  const [pilihan, setPilihan] = useState(() => ({ key: awal, kustom: rentangKustomAwal() }));
  return useMemo(
    () => ({
      ...pilihan,
      rentang: periodRange(pilihan.key, pilihan.kustom),
      label: label(pilihan.key, pilihan.kustom),
      pilih: (key) => setPilihan(({ kustom }) => ({ key, kustom })),
      pilihKustom: ({ from, to }) => setPilihan({ key: 'CUSTOM', kustom: { from: to && from > to ? to : from, to } }),
    }),
    [pilihan, label],
  );
}
