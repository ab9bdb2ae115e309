import { usePathname } from 'expo-router';
import { useLayoutEffect, useRef, useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useRuangKabar } from '@/shared/ui/ruang-kabar';
import { spacing, TARGET_SENTUH } from '@/shared/ui/token';

import { LAYAR_STATUS, ruangPil } from '../../aturan/ruang-pil';
import { GlobalStorageBanner } from './GlobalStorageBanner';
import { GlobalSyncBanner } from './GlobalSyncBanner';
import { SyncDownloadProgress } from './SyncDownloadProgress';
import { SyncDownloadWave } from './SyncDownloadWave';

/** Tells the screens how much room to leave for the pills, and answers whether the shown one does. */
function useRuangPil(layar: string, tinggi: number): boolean {
  const sebelumnya = useRef(layar);
  useLayoutEffect(() => {
    const baruDibuka = layar !== sebelumnya.current;
    sebelumnya.current = layar;
    useRuangKabar.setState(({ sinkron: ruang }) => ({
      sinkron: ruangPil({ layar, baruDibuka, mengetik: Keyboard.isVisible(), tinggi, ruang }),
    }));
  }, [layar, tinggi]);
  return useRuangKabar(({ sinkron }) => sinkron >= tinggi);
}

/**
 * What floats over the top of every screen and tells of the sync. The pills stand below each other, so that a lasting
 * storage warning doesn't hide a failed report.
 */
export function LapisanSinkron() {
  const top = useSafeAreaInsets().top + spacing.xs;
  const layar = usePathname();
  const [tinggi, setTinggi] = useState(0);
  const diberiRuang = useRuangPil(layar, tinggi > 0 ? spacing.xs + tinggi : 0);
  return (
    <>
      <SyncDownloadWave />
      {/* The pills stay mounted there, so that they remember what the user has closed. */}
      <View
        onLayout={({ nativeEvent }) => setTinggi(nativeEvent.layout.height)}
        style={[
          gaya.tumpukan,
          diberiRuang ? gaya.lebar : gaya.diAtasHeader,
          { top },
          LAYAR_STATUS.includes(layar) && gaya.tersembunyi,
        ]}
      >
        <GlobalStorageBanner />
        <GlobalSyncBanner />
        <SyncDownloadProgress />
      </View>
    </>
  );
}

const gaya = StyleSheet.create({
  tumpukan: {
    position: 'absolute',
    alignItems: 'center',
    gap: spacing.xs,
    pointerEvents: 'box-none',
  },
  lebar: { left: '4%', right: '4%' },
  // The back button and the header's last action stay free.
  diAtasHeader: { left: TARGET_SENTUH, right: TARGET_SENTUH },
  tersembunyi: { display: 'none' },
});
