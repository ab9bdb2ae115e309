import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';

import { countGlobalDrafts } from '@/shared/form/draft-list';

/** Counts the drafts when the screen gets the focus, and when the draft list closes, where they can be deleted. */
export function useJumlahDraf(userId: string | null, daftarTerbuka: boolean): number {
  const [jumlah, setJumlah] = useState(0);
  useFocusEffect(
    useCallback(() => {
      if (daftarTerbuka) return;
      let berlaku = true;
      void countGlobalDrafts(userId).then((hasil) => berlaku && setJumlah(hasil));
      return () => {
        berlaku = false;
      };
    }, [userId, daftarTerbuka]),
  );
  return jumlah;
}
