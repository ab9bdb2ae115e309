import { NavigationContext, NavigationRouteContext } from 'expo-router/react-navigation';
import { use, useCallback, useEffect, useMemo, useState } from 'react';

import { appState } from '@/platform/app-state';
import {
  labelPeriode,
  periodRange,
  rentangKustomAwal,
  type PeriodKey,
  type PeriodRange,
  type PilihanPeriode,
  type RentangHari,
} from '@/shared/dashboard/periode';
import { periodeDariAlamat } from '@/shared/dashboard/periode-alamat';
import { bacaPeriode, simpanPeriode, type KunciPeriode } from '@/shared/dashboard/periode-tersimpan';
import { fmtYmd } from '@/shared/util/hari';

export interface Periode extends PilihanPeriode {
  rentang: PeriodRange;
  /** For the header. */
  label: string;
  /** The choice of the last visit is known, or there is none. Until then a list would be asked for the wrong days. */
  siap: boolean;
  pilih: (key: PeriodKey) => void;
  /** Also makes the period "CUSTOM". */
  pilihKustom: (rentang: RentangHari) => void;
}

type TulisLabel = (key: PeriodKey, kustom: RentangHari, sekarang: Date) => string;

interface Keadaan extends PilihanPeriode {
  /** When the period's days were worked out. */
  dihitung: Date;
  /** The user has chosen on this visit, or by what has led him here. */
  dipilih: boolean;
  terbaca: boolean;
}

const keadaanAwal = (awal: PeriodKey | PilihanPeriode, diminta: Partial<PilihanPeriode> | null): Keadaan => ({
  ...(typeof awal === 'string' ? { key: awal, kustom: rentangKustomAwal() } : awal),
  ...diminta,
  dihitung: new Date(),
  dipilih: diminta !== null,
  terbaca: false,
});

/** Runs a constant function whenever the screen comes to the front, without drawing it again. Some are left open for days. */
function useDiDepan(kerja: () => void): void {
  const navigation = use(NavigationContext);
  useEffect(() => {
    const stops = [
      navigation?.addListener('focus', kerja),
      appState.subscribe((keadaan) => {
        if (keadaan === 'active' && navigation?.isFocused() !== false) kerja();
      }),
    ];
    return () => stops.forEach((stop) => stop?.());
  }, [navigation, kerja]);
}

/**
 * The period of a screen, which starts from a key or from an earlier choice, unless its address names one. Its days are worked out
 * when it is chosen, and again when its screen comes to the front on another day. With `kunci`, a constant, the choice is remembered
 * on the phone.
 */
export function usePeriode(
  awal: PeriodKey | PilihanPeriode,
  { label = labelPeriode, kunci }: { label?: TulisLabel; kunci?: KunciPeriode } = {},
): Periode {
  const params = use(NavigationRouteContext)?.params;
  const [keadaan, setKeadaan] = useState(() => keadaanAwal(awal, periodeDariAlamat(params)));

  useEffect(() => {
    if (!kunci) return;
    void bacaPeriode(kunci).then((tersimpan) =>
      setKeadaan((kini) => ({ ...kini, ...(!kini.dipilih && tersimpan), terbaca: true })),
    );
  }, [kunci]);

  useDiDepan(
    useCallback(() => {
      const kini = new Date();
      setKeadaan((lama) => (fmtYmd(lama.dihitung) === fmtYmd(kini) ? lama : { ...lama, dihitung: kini }));
    }, []),
  );

  const ubahan = useMemo<Pick<Periode, 'pilih' | 'pilihKustom'>>(() => {
    function ubah(pilihan: Partial<PilihanPeriode>): void {
      setKeadaan((lama) => ({ ...lama, ...pilihan, dihitung: new Date(), dipilih: true }));
      if (kunci) void simpanPeriode(kunci, pilihan);
    }
    return {
      pilih: (key) => ubah({ key }),
      pilihKustom: ({ from, to }) => ubah({ key: 'CUSTOM', kustom: { from: to && from > to ? to : from, to } }),
    };
  }, [kunci]);

  return useMemo(() => {
    const { key, kustom, dihitung, dipilih, terbaca } = keadaan;
    return {
      ...ubahan,
      key,
      kustom,
      rentang: periodRange(key, kustom, dihitung),
      label: label(key, kustom, dihitung),
      siap: !kunci || dipilih || terbaca,
    };
  }, [keadaan, label, ubahan, kunci]);
}
