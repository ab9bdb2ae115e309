import { usePathname } from 'expo-router';
import { useLayoutEffect } from 'react';

import { ingatKetukan, SisaKetukan, tahanSisaKetukan } from '@/shared/ui/SisaKetukan';

/** Lets a double tap on "Kembali" go back one screen and not two, and one on an entry open no more than that. */
export function SisaKetukanLayar() {
  const layar = usePathname();
  useLayoutEffect(() => {
    tahanSisaKetukan();
    // The next change of screen has another cause, such as the phone's own way back.
    ingatKetukan();
  }, [layar]);
  return <SisaKetukan />;
}
