import { usePathname } from 'expo-router';
import { StyleSheet, View, type LayoutChangeEvent } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useRuangKabar } from '@/shared/ui/ruang-kabar';
import { spacing, TARGET_SENTUH } from '@/shared/ui/token';

import { GlobalStorageBanner } from './GlobalStorageBanner';
import { GlobalSyncBanner } from './GlobalSyncBanner';
import { SyncDownloadProgress } from './SyncDownloadProgress';
import { SyncDownloadWave } from './SyncDownloadWave';

/** These screens say the same at length. */
const LAYAR_STATUS = ['/sync-status', '/powersync'];

function catatRuang({ nativeEvent }: LayoutChangeEvent): void {
  const { height } = nativeEvent.layout;
  useRuangKabar.setState({ sinkron: height > 0 ? spacing.xs + height : 0 });
}

/**
 * What floats over the top of every screen and tells of the sync. The pills stand below each other, so that a lasting
 * storage warning doesn't hide a failed report.
 */
export function LapisanSinkron() {
  const top = useSafeAreaInsets().top + spacing.xs;
  const diLayarStatus = LAYAR_STATUS.includes(usePathname());
  return (
    <>
      <SyncDownloadWave />
      {/* The pills stay mounted there, so that they remember what the user has closed. */}
      <View onLayout={catatRuang} style={[gaya.tumpukan, { top }, diLayarStatus && gaya.tersembunyi]}>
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
    // The back button and the header's last action stay free.
    left: TARGET_SENTUH,
    right: TARGET_SENTUH,
    alignItems: 'center',
    gap: spacing.xs,
    pointerEvents: 'box-none',
  },
  tersembunyi: { display: 'none' },
});
