import { usePathname } from 'expo-router';
import { lazy, Suspense, useEffect, useState, type ComponentType, type PropsWithChildren } from 'react';
import { Keyboard } from 'react-native';

import { appState } from '@/platform/app-state';
import { adaJaringan } from '@/shared/network/net';
import { startPolling } from '@/shared/network/polling';
import { adaSheetTerpasang } from '@/shared/ui/sheet/antrean-sheet';
import { MINUTE_MS } from '@/shared/util/durasi';
import { buatGerbangJeda } from '@/shared/util/pembanding';

import { adaUrusanTerbuka, senggang } from '../ota';
import { buangPaketTerpasang } from '../pasang';
import { cekPembaruanSekarang, type VersionCheckInfo } from '../versi';

/** What few people ever see. A browser that can't fetch it goes on without it. */
const bilaTermuat = <Props extends object>(ambil: () => Promise<ComponentType<Props>>) =>
  lazy(async () => ({ default: await ambil().catch((): ComponentType<Props> => () => null) }));

const ForceUpdateScreen = bilaTermuat(() => import('./ForceUpdateScreen').then((bagian) => bagian.ForceUpdateScreen));
const SoftUpdateBanner = bilaTermuat(() => import('./SoftUpdateBanner').then((bagian) => bagian.SoftUpdateBanner));

const JEDA_AWAL_MS = 1500;
const JARAK_CEK_MS = 30 * MINUTE_MS;

/** The server's last verdict. It is asked soon after the start, and on a return to the app after a while. */
function useVersionCheck(): VersionCheckInfo | null {
  const [info, setInfo] = useState<VersionCheckInfo | null>(null);
  useEffect(() => {
    let isTampil = true;
    const gerbang = buatGerbangJeda(JARAK_CEK_MS);
    function cek(): void {
      gerbang.tandai(Date.now());
      // Without an answer everything stays as it is. The HTTP client has logged the failure.
      cekPembaruanSekarang().then(
        (jawaban) => {
          const terbaru = jawaban.latestVersion !== '' && !jawaban.updateAvailable && !jawaban.updateRequired;
          if (terbaru) void buangPaketTerpasang();
          if (isTampil) setInfo(jawaban);
        },
        () => {},
      );
    }

    gerbang.tandai(Date.now());
    const awal = setTimeout(cek, JEDA_AWAL_MS);
    const berhentiMendengar = appState.subscribe((keadaan) => {
      if (keadaan === 'active' && gerbang.boleh(Date.now())) cek();
    });
    return () => {
      isTampil = false;
      clearTimeout(awal);
      berhentiMendengar();
    };
  }, []);
  return info;
}

const UJI_ULANG_MS = 1000;

/**
 * Demands the update as soon as that interrupts nobody: it would cover a half-filled form for good. Then it stays. It would
 * also cover a dialog, behind which those wait that tell why the update has failed. Without a signal nobody could install the
 * update, nor go on working, so the demand waits for that too.
 */
function PembaruanWajib({ info }: { info: VersionCheckInfo }) {
  const jalur = usePathname();
  const [tampil, setTampil] = useState(false);
  useEffect(() => {
    if (tampil) return;
    // Neither a sheet, a dialog nor the keyboard makes this component draw again when it closes.
    return startPolling(() => {
      const layar = { jalur, sheetTerbuka: adaSheetTerpasang(), keyboardTampil: Keyboard.isVisible() };
      // A form may also lie below the home. The installation waits for it, and nobody could leave it any more.
      setTampil(senggang(layar) && !adaUrusanTerbuka() && adaJaringan());
    }, UJI_ULANG_MS);
  }, [tampil, jalur]);
  return tampil ? <ForceUpdateScreen info={info} /> : null;
}

/** Lays a demand or an offer to update over its children. It never holds them back, so no start waits for the server. */
export function UpdateGate({ children }: PropsWithChildren) {
  const info = useVersionCheck();
  const [ditutup, setDitutup] = useState<string | null>(null);
  const ditawarkan = info?.updateAvailable && !info.updateRequired && info.latestVersion !== ditutup;
  return (
    <>
      {children}
      <Suspense>
        {info?.updateRequired ? <PembaruanWajib info={info} /> : null}
        {ditawarkan ? <SoftUpdateBanner info={info} onDismiss={() => setDitutup(info.latestVersion)} /> : null}
      </Suspense>
    </>
  );
}
