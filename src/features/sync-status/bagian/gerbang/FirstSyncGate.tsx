import { useEffect, useState, type PropsWithChildren } from 'react';

import { msSejakBoot } from '@/shared/monitoring/boot-clock';
import { failureText, log } from '@/shared/monitoring/log';
import { useOnline } from '@/shared/network/net';
import { isRecoveryInProgress } from '@/shared/replica/auto-heal';
import { reconnectPowerSync } from '@/shared/replica/powersync';
import { usePowerSyncStatus } from '@/shared/replica/status';
import { jagaLayar } from '@/shared/ui/jaga-layar';
import { usePernah } from '@/shared/util/use-pernah';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';
import { useSetelahSelama } from '@/shared/util/use-setelah-selama';

import type { JalurMasuk } from '../../aturan/gerbang';
import { LayarSinkronPertama } from './LayarSinkronPertama';
import { useBukaReplika } from './use-buka-replika';

/** How long a download that goes well keeps the user waiting before the way around it is offered. */
const JEDA_LEWATI_MS = 25_000;
const TAHAN_SIAP_MS = 700;

let jalurTercatat = false;

function catatJalur(jalur: JalurMasuk | null): void {
  if (jalur === null || jalurTercatat) return;
  jalurTercatat = true;
  log.info('[boot] isi aplikasi tampil (FirstSyncGate)', { jalur, sejakBoot: msSejakBoot() });
}

async function sambungUlang(): Promise<void> {
  try {
    await reconnectPowerSync();
    log.info('[first-sync] reconnect dari gerbang sinkron pertama');
  } catch (failure) {
    log.warn('[first-sync] reconnect gagal', { err: failureText(failure) });
  }
}

/**
 * Shows the app once the replica has synced, now or in an earlier run, and until then the first download. The user can
 * always get past it: at once when the download is stuck, otherwise after a while.
 */
export function FirstSyncGate({ children }: PropsWithChildren) {
  const ps = usePowerSyncStatus();
  const online = useOnline();
  const { siap, dbGagal } = useBukaReplika();
  const [lewatiDipilih, setLewatiDipilih] = useState(false);
  const [tahanSelesai, setTahanSelesai] = useState(false);
  const [bolehLewat, setBolehLewat] = useState(false);
  const { sibuk: reconnecting, mulai: cobaLagi } = useSatuPerSatu(sambungUlang);

  const perluSinkronPertama = siap && !ps.hasSynced && !lewatiDipilih;
  // A repair that nobody has asked for must not take away the form that somebody is filling in.
  if (perluSinkronPertama && isRecoveryInProgress()) setLewatiDipilih(true);
  const melaluiSinkronPertama = usePernah(perluSinkronPertama);
  const tersinkron = siap && ps.hasSynced;
  const selesai = tersinkron && melaluiSinkronPertama && !tahanSelesai;
  const macet = dbGagal !== null || (perluSinkronPertama && (!online || ps.downloadError !== null));
  // Set while drawing, because the state that causes it may be over before an effect runs.
  if (macet && !bolehLewat) setBolehLewat(true);

  useSetelahSelama(perluSinkronPertama, JEDA_LEWATI_MS, () => setBolehLewat(true));
  useSetelahSelama(selesai, TAHAN_SIAP_MS, () => setTahanSelesai(true));

  useEffect(() => (perluSinkronPertama ? jagaLayar('sinkron-pertama') : undefined), [perluSinkronPertama]);

  let jalur: JalurMasuk | null = null;
  if (lewatiDipilih) jalur = 'dilewati';
  else if (tersinkron && !selesai) jalur = melaluiSinkronPertama ? 'setelah-sinkron-pertama' : 'langsung';
  useEffect(() => catatJalur(jalur), [jalur]);
  if (jalur) return children;

  function lewati(): void {
    const { downloading, progress } = ps;
    log.warn('[first-sync] pengguna melanjutkan sebelum sinkron pertama tuntas', { online, downloading, progress });
    setLewatiDipilih(true);
  }
  return (
    <LayarSinkronPertama
      siap={siap}
      dbGagal={dbGagal}
      selesai={selesai}
      online={online}
      ps={ps}
      bolehLewat={bolehLewat}
      reconnecting={reconnecting}
      onCobaLagi={cobaLagi}
      onLewati={lewati}
    />
  );
}
