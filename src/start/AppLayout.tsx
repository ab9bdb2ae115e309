import { Stack } from 'expo-router';
import { lazy, Suspense } from 'react';

import { PembaruanOta } from '@/features/app-update/bagian/PembaruanOta';
import { UpdateGate } from '@/features/app-update/bagian/UpdateGate';
import { useTugasDibawa } from '@/features/fokus/siap-offline/ringkas';
import { FirstSyncGate } from '@/features/sync-status/bagian/gerbang/FirstSyncGate';
import { LapisanSinkron } from '@/features/sync-status/bagian/lapisan/LapisanSinkron';
import { PengingatHpBersama } from '@/features/sync-status/bagian/PengingatHpBersama';
import { canCreateInModule } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { UserWindow } from '@/shared/auth/user-window';
import { useGarisJtmDiminta } from '@/shared/lokasi/garis-jtm';
import { opsiHeaderStack } from '@/shared/ui/header/opsi-header-stack';
import { KolomAplikasi } from '@/shared/ui/KolomAplikasi';
import { LatarSamping } from '@/shared/ui/LatarMasuk';
import { layarStack } from '@/shared/ui/layar-stack';
import { DiBawahKabar } from '@/shared/ui/ruang-kabar';
import { useWarna } from '@/shared/ui/tema';

import { NotificationTaps } from './NotificationTaps';

/** Loads after the first screen, because few people are ever asked. A browser that can't fetch it goes on without it. */
const LembarMasukUlang = lazy(() =>
  import('@/features/auth/layar/LembarMasukUlang').then(
    (layar) => ({ default: layar.LembarMasukUlang }),
    () => ({ default: () => null }),
  ),
);

/** Gives the coordinate picker and the forms' suggestions their lines. It loads when the first of them asks. */
const PemasokGarisJtm = lazy(() =>
  import('@/features/aset-jtm/bagian/PemasokGarisJtm').then(
    (bagian) => ({ default: bagian.PemasokGarisJtm }),
    () => ({ default: () => null }),
  ),
);

/** Takes running patrols up again, for whoever may record one. It loads after the first screen, and delivery never needs it. */
const PemulihSesiInspeksi = lazy(() =>
  import('@/features/inspeksi-rutin/bagian/PemulihSesiInspeksi').then(
    (bagian) => ({ default: bagian.PemulihSesiInspeksi }),
    () => ({ default: () => null }),
  ),
);

/** Takes a crew's tasks along. It loads when their queue asks for it. */
const PenyiapTugas = lazy(() =>
  import('@/features/fokus/siap-offline/PenyiapTugas').then(
    (bagian) => ({ default: bagian.PenyiapTugas }),
    () => ({ default: () => null }),
  ),
);

function TugasDibawa() {
  return <Suspense>{useTugasDibawa() && <PenyiapTugas />}</Suspense>;
}

function SumberGarisJtm() {
  return <Suspense>{useGarisJtmDiminta() && <PemasokGarisJtm />}</Suspense>;
}

/**
 * The frame around every screen of a signed-in user. Without a user it draws nothing, even on the way to the login.
 *
 * What belongs to all screens has its place here. Later ones are drawn above earlier ones:
 * - around everything: the update gate
 * - around the view with the stack: the first-sync gate
 * - in that view, after the stack: the taps on notices, the recovery of patrols, and the sync's wave, banners and pill
 * - beside it, so that they also show over the first-sync screen: re-login sheet, shared-phone reminder, code updates
 */
export function AppLayout() {
  const { kanvas, garis } = useWarna();
  const user = useAuth((state) => state.user);
  if (!user) return null;
  return (
    <UpdateGate>
      <FirstSyncGate>
        <LatarSamping />
        <KolomAplikasi testID="aplikasi" style={{ backgroundColor: kanvas, boxShadow: `0 0 0 1px ${garis}` }}>
          <DiBawahKabar kabar="pembaruan">
            <DiBawahKabar kabar="sinkron">
              <UserWindow>
                <Stack
                  screenLayout={layarStack}
                  // The screens, or the stacks of their features, have headers of their own.
                  screenOptions={{ ...opsiHeaderStack, headerShown: false, contentStyle: { backgroundColor: kanvas } }}
                />
              </UserWindow>
            </DiBawahKabar>
            <NotificationTaps />
            <Suspense>{canCreateInModule(user.role, 'inspeksi-rutin') && <PemulihSesiInspeksi />}</Suspense>
            <LapisanSinkron />
          </DiBawahKabar>
        </KolomAplikasi>
      </FirstSyncGate>
      <SumberGarisJtm />
      <TugasDibawa />
      <Suspense>
        <LembarMasukUlang />
      </Suspense>
      <PengingatHpBersama />
      <PembaruanOta />
    </UpdateGate>
  );
}
