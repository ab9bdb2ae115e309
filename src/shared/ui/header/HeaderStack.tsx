import type { Href, NativeStackHeaderProps } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { KacaHeader } from '../kaca';
import { useWarna } from '../tema';
import { DalamHeaderStack } from './LatarHeader';
import { LayarHeader } from './LayarHeader';

interface Props extends NativeStackHeaderProps {
  /** Where "back" leads when no screen came before this one. Without it there is no arrow then. */
  kembaliKe?: Href;
  /** What the arrow is called there, for whoever can't see it. */
  labelKembali?: string;
}

/** Floats over the top of its screen. Of the router's header options it follows only those named here. */
export function HeaderStack({ back, navigation, options, kembaliKe, labelKembali }: Props) {
  const { teks } = useWarna();
  const { top } = useSafeAreaInsets();
  const {
    title = '',
    headerTintColor: tintColor = teks,
    headerTitle,
    headerLeft,
    headerRight,
    headerBackground,
  } = options;
  const canGoBack = back !== undefined;
  return (
    <View style={{ paddingTop: top }}>
      {headerBackground ? (
        <View style={gaya.latar}>
          <DalamHeaderStack value={true}>{headerBackground()}</DalamHeaderStack>
        </View>
      ) : (
        <KacaHeader />
      )}
      <LayarHeader
        judul={title}
        judulKustom={typeof headerTitle === 'function' ? headerTitle({ children: title, tintColor }) : undefined}
        warna={tintColor}
        tanpaKembali={!canGoBack && !kembaliKe}
        onKembali={canGoBack ? navigation.goBack : undefined}
        kembaliKe={kembaliKe}
        labelKembali={canGoBack ? undefined : labelKembali}
        kiri={headerLeft?.({ canGoBack, tintColor })}
        aksi={headerRight?.({ canGoBack, tintColor })}
      />
    </View>
  );
}

const gaya = StyleSheet.create({
  latar: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});
