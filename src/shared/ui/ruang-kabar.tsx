import { createContext, use, useMemo, type PropsWithChildren } from 'react';
import { SafeAreaInsetsContext, useSafeAreaInsets, type EdgeInsets } from 'react-native-safe-area-context';
import { create } from 'zustand';

/** How far the notices that float over the top of the app reach below the phone's own edge. */
export const useRuangKabar = create(() => ({ sinkron: 0, pembaruan: 0 }));

const TepiHp = createContext<EdgeInsets | null>(null);

/** Keeps its children readable below such a notice: they take it for a part of the phone's upper edge. */
export function DiBawahKabar({ kabar, children }: PropsWithChildren<{ kabar: 'sinkron' | 'pembaruan' }>) {
  const tepi = useSafeAreaInsets();
  const tinggi = useRuangKabar((ruang) => ruang[kabar]);
  const dengan = useMemo(() => ({ ...tepi, top: tepi.top + tinggi }), [tepi, tinggi]);
  return (
    <TepiHp value={use(TepiHp) ?? tepi}>
      <SafeAreaInsetsContext value={dengan}>{children}</SafeAreaInsetsContext>
    </TepiHp>
  );
}

/** For what covers the notices too, such as a `Modal`: only the phone's own edge counts there. */
export function DiAtasKabar({ children }: PropsWithChildren) {
  const tepi = use(SafeAreaInsetsContext);
  return <SafeAreaInsetsContext value={use(TepiHp) ?? tepi}>{children}</SafeAreaInsetsContext>;
}
