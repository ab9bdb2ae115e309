import { QueryClientProvider } from '@tanstack/react-query';
import { useFonts } from 'expo-font';
import { Stack } from 'expo-router';
import { ThemeProvider } from 'expo-router/react-navigation';
import * as SplashScreen from 'expo-splash-screen';
import { useEffect } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { AppWindowContext, useNewAppWindow } from '@/platform/app-window';
import { outliveFailures } from '@/platform/crash-reports';
import { GestureRoot } from '@/platform/gesture-root';
import { useAuth } from '@/shared/auth/store';
import { initSentry } from '@/shared/monitoring/sentry';
import { PowerSyncProvider } from '@/shared/replica/PowerSyncProvider';
import { AppLoadingScreen } from '@/shared/ui/AppLoadingScreen';
import { DialogHost } from '@/shared/ui/dialog/DialogHost';
import { HURUF_APLIKASI } from '@/shared/ui/huruf';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { useTemaDimuat, useWarna } from '@/shared/ui/tema';
import { TiraiTema } from '@/shared/ui/TiraiTema';

import { LayarTabLain } from './LayarTabLain';
import { navigationTheme } from './navigation-theme';
import { queryClient } from './query-client';
import { startServices } from './services';
import { SignInGate } from './SignInGate';
import { SisaKetukanLayar } from './SisaKetukanLayar';
import { useSinglePage } from './use-single-page';

SplashScreen.preventAutoHideAsync().catch(() => {});
initSentry();

export function RootLayout() {
  const isReady = useAuth((state) => state.isReady);
  const themeLoaded = useTemaDimuat();
  const [fontsLoaded, fontFailure] = useFonts(HURUF_APLIKASI);

  // Not before a screen is shown: a failure until then has `expo-updates` go back to the last scripts that worked.
  useEffect(outliveFailures, []);
  const appWindow = useNewAppWindow();
  const page = useSinglePage();
  useEffect(() => (page === 'alone' && appWindow ? startServices() : undefined), [page, appWindow]);
  useEffect(() => {
    if (isReady) SplashScreen.hideAsync().catch(() => {});
  }, [isReady]);

  if (page === 'elsewhere') return <LayarTabLain />;
  if (!appWindow || !isReady || !themeLoaded || !(fontsLoaded || fontFailure)) {
    return (
      <SafeAreaProvider>
        <AppLoadingScreen />
      </SafeAreaProvider>
    );
  }
  return (
    <AppWindowContext value={appWindow}>
      <Screens />
    </AppWindowContext>
  );
}

function Screens() {
  const warna = useWarna();

  return (
    <GestureRoot style={{ flex: 1, backgroundColor: warna.kanvas }}>
      <SafeAreaProvider>
        <ThemeProvider value={navigationTheme(warna)}>
          <StatusBarTema />
          <QueryClientProvider client={queryClient}>
            <PowerSyncProvider>
              <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: warna.kanvas } }}>
                <Stack.Screen name="(auth)" />
                <Stack.Screen name="(app)" />
              </Stack>
            </PowerSyncProvider>
            <SignInGate />
          </QueryClientProvider>
          <SisaKetukanLayar />
          <DialogHost />
          <TiraiTema />
        </ThemeProvider>
      </SafeAreaProvider>
    </GestureRoot>
  );
}
