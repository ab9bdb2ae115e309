import { usePathname } from 'expo-router';
import { useLayoutEffect } from 'react';

import { SisaKetukan, tahanSisaKetukan } from '@/shared/ui/SisaKetukan';

/** Shorter than the pause of somebody who goes back twice on purpose. */
const SISA_LAYAR_MS = 400;

/** Lets a double tap on "Kembali" go back one screen and not two, and one on an entry open no more than that. */
export function SisaKetukanLayar() {
  const layar = usePathname();
  useLayoutEffect(() => tahanSisaKetukan(SISA_LAYAR_MS), [layar]);
  return <SisaKetukan />;
}
