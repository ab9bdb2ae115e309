import { useMemo, type PropsWithChildren } from 'react';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { create } from 'zustand';

/** How far the notices that float over the top of every screen reach below the phone's own edge. */
export const useRuangKabar = create<{ tinggi: number }>(() => ({ tinggi: 0 }));

/** For a screen that begins with what must stay readable: it counts those notices as a part of the phone's upper edge. */
export function DiBawahKabar({ children }: PropsWithChildren) {
  const tepi = useSafeAreaInsets();
  const tinggi = useRuangKabar((ruang) => ruang.tinggi);
  const dengan = useMemo(() => ({ ...tepi, top: tepi.top + tinggi }), [tepi, tinggi]);
  return <SafeAreaInsetsContext value={dengan}>{children}</SafeAreaInsetsContext>;
}
