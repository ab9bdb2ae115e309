import { router, useIsFocused, useNavigation, type Href } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useEffect, useMemo, useRef, useState } from 'react';

import { useHoldPage } from '@/platform/page-leave';
import {
  queueDialog,
  showDialog,
  useDialogs,
  withdrawDialog,
  type Dialog,
  type DialogButton,
} from '@/shared/ui/dialog/dialog';
import { goBack } from '@/shared/ui/header/go-back';
import { useSaatDiDepan } from '@/shared/ui/use-saat-di-depan';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

export interface PertanyaanKeluar {
  title?: string;
  message?: string;
  /** Saves the input without a message of its own, and rejects when it couldn't. */
  onSaveDraft?: () => Promise<unknown>;
}

interface UnsavedGuardOptions extends PertanyaanKeluar {
  /** The form holds input that would be lost. */
  dirty: boolean;
  /** A save is running. The screen stays without a question, so that the user sees how the save ends. */
  busy?: boolean;
}

/** The ways to leave without the question. After any of them the guard never asks again. */
export interface UnsavedGuard {
  allowLeave(this: void): void;
  leaveBack(this: void, fallback?: Href): void;
  leaveReplace(this: void, route: Href): void;
}

export const kabarkanDraftGagal = (): void => showDialog('Draft gagal disimpan', 'Isian dibiarkan di layar ini.');

function dialogKeluar(keluar: () => void, pertanyaan: PertanyaanKeluar): Dialog {
  const {
    title = 'Isian belum disimpan',
    message = 'Kalau keluar sekarang, isian di layar ini hilang.',
    onSaveDraft,
  } = pertanyaan;
  const simpan: DialogButton[] = onSaveDraft
    ? [{ label: 'Simpan draft', onPress: () => void onSaveDraft().then(keluar, kabarkanDraftGagal) }]
    : [];
  const buttons: DialogButton[] = [
    { label: 'Lanjut isi', kind: 'cancel' },
    ...simpan,
    { label: 'Buang', kind: 'destructive', onPress: keluar },
  ];
  return { title, message, buttons };
}

/**
 * Gives the function that asks whether the input may be left behind, and calls `keluar` if so. It asks once, however
 * often the user presses "back", and the question goes with its screen.
 */
export function useTanyaKeluar(pertanyaan: PertanyaanKeluar = {}): (keluar: () => void) => void {
  const terakhir = useRef<Dialog>(undefined);
  useEffect(() => () => void (terakhir.current && withdrawDialog(terakhir.current)), []);
  return useFungsiStabil((keluar: () => void) => {
    if (useDialogs.getState().waiting.some((dialog) => dialog === terakhir.current)) return;
    terakhir.current = dialogKeluar(keluar, pertanyaan);
    queueDialog(terakhir.current);
  });
}

/** Holds whatever would take the screen away while it has unsaved input, and asks the user first. */
export function useUnsavedGuard({ dirty, busy = false, ...pertanyaan }: UnsavedGuardOptions): UnsavedGuard {
  const navigation = useNavigation();
  const tanyaKeluar = useTanyaKeluar(pertanyaan);
  const saatDiDepan = useSaatDiDepan();
  const [diizinkan, setDiizinkan] = useState(false);
  // Unlike the state, this holds for a navigation that starts before the next redraw.
  const sedangKeluar = useRef(false);

  const berjaga = (dirty || busy) && !diizinkan;
  useHoldPage(berjaga, useIsFocused() ? goBack : null);
  usePreventRemove(berjaga, ({ data }) => {
    const lanjutkan = () => {
      sedangKeluar.current = true;
      // An action without a source would get this screen as its own. An outer stack doesn't have that one, and would do nothing.
      navigation.dispatch({ source: undefined, ...data.action });
    };
    if (sedangKeluar.current) lanjutkan();
    else if (!busy) tanyaKeluar(lanjutkan);
  });

  return useMemo(
    () => ({
      allowLeave() {
        sedangKeluar.current = true;
        setDiizinkan(true);
      },
      leaveBack(fallback) {
        sedangKeluar.current = true;
        saatDiDepan(() => goBack(fallback));
      },
      leaveReplace(route) {
        sedangKeluar.current = true;
        if (navigation.isFocused()) return router.replace(route);
        router.push(route);
        saatDiDepan(() => goBack());
      },
    }),
    [navigation, saatDiDepan],
  );
}
