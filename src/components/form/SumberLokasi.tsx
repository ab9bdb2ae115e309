import { memo, useEffect } from 'react';

import type { PenampungLokasi } from '@/shared/lokasi/penampung';
import { useUserLocation } from '@/shared/lokasi/use-user-location';

/** Runs a form's only watch of the position and feeds its holder. It draws nothing. */
export const SumberLokasi = memo(function SumberLokasi({ penampung }: { penampung: PenampungLokasi }) {
  const { location, isLoading, isRequested, error, refetch } = useUserLocation({ hanyaKini: true });
  useEffect(() => penampung.pasangRefetch(refetch), [penampung, refetch]);
  useEffect(
    () => penampung.set({ location, isLoading, isRequested, error }),
    [penampung, location, isLoading, isRequested, error],
  );
  return null;
});
