import { memo, useEffect } from 'react';

import type { PenampungLokasi } from '@/shared/lokasi/penampung';
import { usePosisiUsang } from '@/shared/lokasi/use-posisi-usang';
import { useUserLocation } from '@/shared/lokasi/use-user-location';

/** Runs a form's only watch of the position and feeds its holder. It draws nothing. */
export const SumberLokasi = memo(function SumberLokasi({ penampung }: { penampung: PenampungLokasi }) {
  const { location, isLoading, error, refetch } = useUserLocation();
  const usang = usePosisiUsang(location);
  useEffect(() => penampung.pasangRefetch(refetch), [penampung, refetch]);
  useEffect(() => {
    const terakhir = location ?? penampung.get().location;
    penampung.set({ location: terakhir === usang ? null : terakhir, isLoading, error });
  }, [penampung, location, usang, isLoading, error]);
  return null;
});
