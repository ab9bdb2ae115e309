import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { jarakAtasTopBar, TINGGI_TOP_BAR } from '@/features/beranda/bagian/bilah-atas/TopBar';
import { useBawahHeader } from '@/shared/ui/header/bawah-header';
import { spacing } from '@/shared/ui/token';

import { GlobalStorageBanner } from './GlobalStorageBanner';
import { GlobalSyncBanner } from './GlobalSyncBanner';
import { SyncDownloadProgress } from './SyncDownloadProgress';
import { SyncDownloadWave } from './SyncDownloadWave';

/**
 * What floats over every screen and tells of the sync. The pills stand below the screen's header, so that they cover none of
 * its buttons, and below each other, so that a lasting storage warning doesn't hide a failed report.
 */
export function LapisanSinkron() {
  // This is for screens that don't measure their header: the first screen's top bar ends lower than any of theirs.
  const bawahTopBar = jarakAtasTopBar(useSafeAreaInsets().top) + TINGGI_TOP_BAR;
  const top = (useBawahHeader() || bawahTopBar) + spacing.xs;
  return (
    <>
      <SyncDownloadWave />
      <View style={[gaya.tumpukan, { top }]}>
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
    left: 0,
    right: 0,
    alignItems: 'center',
    gap: spacing.xs,
    pointerEvents: 'box-none',
  },
});
