import { router, useLocalSearchParams, useNavigation } from 'expo-router';
import { StackActions } from 'expo-router/react-navigation';
import { useEffect, useMemo, useState } from 'react';

import { bacaParamFokus, useSesudahKirimFokus, type TitikFokus } from '@/shared/form/focus';
import { jagaLayar } from '@/shared/ui/jaga-layar';
import { useSaatDiDepan } from '@/shared/ui/use-saat-di-depan';

export interface FokusForm {
  aktif: boolean;
  modul: string;
  titik: TitikFokus | null;
  /** After a submit: in focus mode it leaves `pesan` for the work queue and returns there; otherwise it calls `lainnya`. */
  selesai(this: void, pesan: string, lainnya: () => void): void;
}

interface Navigator {
  getState(): { routeNames: string[] } | undefined;
  getParent(): Navigator | undefined;
  dispatch(action: ReturnType<typeof StackActions.popTo>): void;
}

/** The outermost navigator with a route "index", which is the home screen. A feature's own "index" is its list. */
export function navigatorFokus(navigation: Navigator | undefined): Navigator | null {
  if (!navigation) return null;
  return (
    navigatorFokus(navigation.getParent()) ?? (navigation.getState()?.routeNames.includes('index') ? navigation : null)
  );
}

/** A form that was opened from the work queue keeps the screen on for a while, and returns to the queue when it is sent. */
export function useFokusForm(modul: string): FokusForm {
  const { aktif, titik } = bacaParamFokus(useLocalSearchParams());
  const { lat, lng } = titik ?? {};
  const navigation = useNavigation<Navigator>();
  const saatDiDepan = useSaatDiDepan();
  const [pulang, setPulang] = useState(false);

  useEffect(() => (aktif ? jagaLayar(`fokus-${modul}`) : undefined), [aktif, modul]);

  useEffect(() => {
    if (!pulang) return;
    // The timer lets the form redraw first, so that its leave guard is off.
    const keAntrean = () => {
      const utama = navigatorFokus(navigation);
      if (utama) utama.dispatch(StackActions.popTo('index'));
      else router.dismissTo('/');
    };
    const timer = setTimeout(() => saatDiDepan(keAntrean), 0);
    return () => clearTimeout(timer);
  }, [pulang, navigation, saatDiDepan]);

  return useMemo(
    () => ({
      aktif,
      modul,
      titik: lat === undefined || lng === undefined ? null : { lat, lng },
      selesai(pesan, lainnya) {
        if (!aktif) return lainnya();
        useSesudahKirimFokus.getState().setPesan(pesan);
        setPulang(true);
      },
    }),
    [aktif, modul, lat, lng],
  );
}
