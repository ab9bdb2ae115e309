import { createContext, use, useMemo, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { KacaHeader } from '@/shared/ui/kaca';
import { useWarna } from '@/shared/ui/tema';

import { JARAK } from './ukuran';

const TinggiHeader = createContext(0);

interface Props {
  header: ReactNode;
  children: ReactNode;
  latar?: string;
}

/** A screen whose header floats over its content. The content appears once it can know how high that header is. */
export function LayarKaca({ header, children, latar }: Props) {
  const { kanvas } = useWarna();
  const { top } = useSafeAreaInsets();
  const [tinggi, setTinggi] = useState(0);
  return (
    <View style={[gaya.penuh, { backgroundColor: latar ?? kanvas }]}>
      <View
        testID="header-kaca"
        style={gaya.header}
        onLayout={({ nativeEvent }) => {
          // A browser measures a covered screen as 0, which must not take the content and its filters away.
          if (nativeEvent.layout.height > 0) setTinggi(Math.round(nativeEvent.layout.height));
        }}
      >
        <KacaHeader />
        {/* Not a padding: a browser reports a new height only when the children cause it. */}
        <View style={{ height: top }} />
        {header}
      </View>
      {tinggi > 0 && <TinggiHeader value={tinggi}>{children}</TinggiHeader>}
    </View>
  );
}

/** What keeps a scroll view clear of a header of this height: its scroll bar and its content. */
export function propsKaca(atas: number) {
  return {
    atas,
    gulir: { scrollIndicatorInsets: { top: atas } },
    isi: { paddingTop: atas },
  };
}

/** `propsKaca` for the nearest `LayarKaca`; outside one the height is 0. */
export function useAtasKaca() {
  const atas = use(TinggiHeader);
  return useMemo(() => propsKaca(atas), [atas]);
}

/** Starts its content below the header, for a body that doesn't scroll under it. */
export function JarakKaca({ children }: { children: ReactNode }) {
  return (
    <View style={[gaya.penuh, { paddingTop: use(TinggiHeader) }]}>
      <TinggiHeader value={0}>{children}</TinggiHeader>
    </View>
  );
}

/** Keeps `tetap`, such as a filter bar, in place below the header. The children scroll below it, with a clearance of 0. */
export function DiBawahKaca({ tetap, children }: { tetap: ReactNode; children: ReactNode }) {
  return (
    <View style={[gaya.penuh, { paddingTop: use(TinggiHeader) + JARAK }]}>
      <View style={gaya.tetap}>{tetap}</View>
      <TinggiHeader value={0}>{children}</TinggiHeader>
    </View>
  );
}

const gaya = StyleSheet.create({
  penuh: { flex: 1 },
  header: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 1 },
  tetap: { gap: 8, paddingBottom: 4 },
});
