import { router, useIsFocused, useNavigation, type Href } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useMemo, useRef, useState } from 'react';

import { useHoldPage } from '@/platform/page-leave';
import { showDialog, type DialogButton } from '@/shared/ui/dialog/dialog';
import { goBack } from '@/shared/ui/header/go-back';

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

/** Asks whether the input may be left behind, and calls `keluar` if so. */
export function tanyaSebelumKeluar(keluar: () => void, pertanyaan: PertanyaanKeluar = {}): void {
  const { title = 'Isian belum disimpan', message = 'Kalau keluar sekarang, isian di layar ini hilang.' } = pertanyaan;
  const { onSaveDraft } = pertanyaan;
  const simpan: DialogButton[] = onSaveDraft
    ? [{ label: 'Simpan draft', onPress: () => void onSaveDraft().then(keluar, kabarkanDraftGagal) }]
    : [];
  showDialog(title, message, [
    { label: 'Lanjut isi', kind: 'cancel' },
    ...simpan,
    { label: 'Buang', kind: 'destructive', onPress: keluar },
  ]);
}

/** Holds whatever would take the screen away while it has unsaved input, and asks the user first. */
export function useUnsavedGuard({ dirty, busy = false, ...pertanyaan }: UnsavedGuardOptions): UnsavedGuard {
  const navigation = useNavigation();
  const [diizinkan, setDiizinkan] = useState(false);
  // Unlike the state, this holds for a navigation that starts before the next redraw.
  const sedangKeluar = useRef(false);

  const berjaga = (dirty || busy) && !diizinkan;
  useHoldPage(useIsFocused() && berjaga, goBack);
  usePreventRemove(berjaga, ({ data }) => {
    const lanjutkan = () => {
      sedangKeluar.current = true;
      navigation.dispatch(data.action);
    };
    if (sedangKeluar.current) lanjutkan();
    else if (!busy) tanyaSebelumKeluar(lanjutkan, pertanyaan);
  });

  return useMemo(
    () => ({
      allowLeave() {
        sedangKeluar.current = true;
        setDiizinkan(true);
      },
      leaveBack(fallback) {
        sedangKeluar.current = true;
        goBack(fallback);
      },
      leaveReplace(route) {
        sedangKeluar.current = true;
        router.replace(route);
      },
    }),
    [],
  );
}
