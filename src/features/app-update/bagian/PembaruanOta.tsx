import { usePathname } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { Keyboard } from 'react-native';

import { appState } from '@/platform/app-state';
import { scriptUpdates, useUpdatePending } from '@/platform/script-updates';
import { failureText, log } from '@/shared/monitoring/log';
import { adaSheetTerpasang } from '@/shared/ui/sheet/antrean-sheet';
import { MINUTE_MS } from '@/shared/util/durasi';
import { buatGerbangJeda } from '@/shared/util/pembanding';

import { adaUrusanTerbuka, bolehTerapkan, JENDELA_TERAPKAN_MS } from '../ota';

const JARAK_CEK_MS = 30 * MINUTE_MS;
const JEDA_AWAL_MS = 5000;
const UJI_ULANG_MS = 1000;

async function cekDanUnduh(): Promise<void> {
  try {
    if (!(await scriptUpdates.check())) return;
    await scriptUpdates.fetch();
    log.info('[ota] pembaruan terunduh');
  } catch (failure) {
    log.warn('[ota] cek pembaruan gagal', { err: failureText(failure) });
  }
}

function muatUlang(): void {
  log.info('[ota] menerapkan pembaruan di saat aman');
  scriptUpdates.reload().catch((failure: unknown) => log.warn('[ota] muat ulang gagal', { err: failureText(failure) }));
}

/** Looks for new scripts after the start and on returns to the app. Returns the function that ends it. */
function mulaiMengecek(): () => void {
  const gerbang = buatGerbangJeda(JARAK_CEK_MS);
  let berjalan = false;
  async function cek(): Promise<void> {
    if (berjalan || !gerbang.boleh(Date.now())) return;
    berjalan = true;
    gerbang.tandai(Date.now());
    await cekDanUnduh();
    berjalan = false;
  }

  // A channel that checks by itself has just done so. That counts as the first check, so the timer's is skipped.
  if (scriptUpdates.checksOnLoad) gerbang.tandai(Date.now());
  const awal = setTimeout(() => void cek(), JEDA_AWAL_MS);
  const berhentiMendengar = appState.subscribe((keadaan) => keadaan === 'active' && void cek());
  return () => {
    clearTimeout(awal);
    berhentiMendengar();
  };
}

/** Fetches new scripts over the air, and starts the app again on them at a moment when that disturbs nobody. */
export function PembaruanOta() {
  return scriptUpdates.isUsable ? <Penerap /> : null;
}

function Penerap() {
  const terunduh = useUpdatePending();
  const jalur = usePathname();
  const [awalJendela, setAwalJendela] = useState(() => Date.now());
  const sudahDicoba = useRef(false);

  useEffect(() => mulaiMengecek(), []);
  useEffect(() => appState.subscribe((keadaan) => keadaan === 'active' && setAwalJendela(Date.now())), []);

  useEffect(() => {
    if (!terunduh || sudahDicoba.current) return;
    let berikutnya: ReturnType<typeof setTimeout> | undefined;
    function uji(): void {
      const sejakJendelaMs = Date.now() - awalJendela;
      const layar = { jalur, sheetTerbuka: adaSheetTerpasang(), keyboardTampil: Keyboard.isVisible() };
      const saat = { ...layar, terunduh, sudahDicoba: sudahDicoba.current, sejakJendelaMs };
      if (bolehTerapkan(saat) && !adaUrusanTerbuka()) {
        sudahDicoba.current = true;
        muatUlang();
      } else if (sejakJendelaMs <= JENDELA_TERAPKAN_MS) {
        // Neither a sheet, a dialog nor the keyboard makes this component draw again when it closes.
        berikutnya = setTimeout(uji, UJI_ULANG_MS);
      }
    }
    uji();
    return () => clearTimeout(berikutnya);
  }, [terunduh, jalur, awalJendela]);

  return null;
}
