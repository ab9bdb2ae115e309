import { normalizeError } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { SESI_MENYAMBUNG, tanyakanBilaKurang } from '@/shared/auth/tanya-password';
import { failureMessage, failureText, log } from '@/shared/monitoring/log';
import { isTerhubung } from '@/shared/network/net';
import {
  connectPowerSync,
  disconnectPowerSync,
  getPowerSync,
  purgePowerSync,
  reconnectPowerSync,
  resetPowerSync,
} from '@/shared/replica/powersync';
import { DorirurConnector } from '@/shared/replica/powersync-konektor';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { tunggu } from '@/shared/util/tunggu';

import { jalankan } from './tanya';

/** Why a download can't start now, or null when it can. A phone may report a network that leads nowhere, so this asks. */
async function halanganUnduh(): Promise<string | null> {
  if (!isTerhubung()) return 'Tidak ada koneksi.';
  if (tanyakanBilaKurang()) return 'Belum masuk ke server. Masukkan password Anda dulu.';
  if (!useAuth.getState().sesiServer) return SESI_MENYAMBUNG;
  return new DorirurConnector().fetchCredentials().then(
    () => null,
    (failure: unknown) => `Server tidak terjangkau (${normalizeError(failure).message}).`,
  );
}

/** Whether the replica may be emptied: only when it can be filled again. Otherwise the user is told why not. */
async function bolehDikosongkan(): Promise<boolean> {
  const halangan = await halanganUnduh();
  if (halangan) showDialog('Gagal reset', `${halangan} Data di HP ini tidak dihapus.`);
  return !halangan;
}

/** Connecting resolves also when its first attempt failed, so success is claimed only after this. */
function pastikanTersambung(): void {
  const { connected, downloadError } = getPowerSync().status;
  if (!connected) throw downloadError ?? new Error('Sinkron belum tersambung ke server.');
}

const tampilkanPesan = (judul: string) => (failure: unknown) =>
  showDialog(judul, failureMessage(failure) || failureText(failure));

/** Like the other repairs here, it never rejects but shows its failure. */
export function sambungUlang(): Promise<void> {
  return reconnectPowerSync().then(
    () => log.info('[powersync-monitor] reconnected'),
    tampilkanPesan('Gagal reconnect'),
  );
}

export async function resetUlang(): Promise<void> {
  if (!(await bolehDikosongkan())) return;
  await resetPowerSync().then(() => log.info('[powersync-monitor] reset triggered'), tampilkanPesan('Gagal reset'));
}

/** Downloads the replica anew. It runs to its end, although the first-sync gate unmounts the screen that started it. */
export async function resetDataLokal(bacaUlang: () => Promise<void>): Promise<void> {
  if (!(await bolehDikosongkan())) return;
  await jalankan('Gagal reset', async () => {
    await purgePowerSync();
    await connectPowerSync();
    await tunggu(2000);
    await bacaUlang();
    pastikanTersambung();
    showDialog('Reset selesai', 'Sinkron sudah tersambung ulang. Data master akan mengalir dalam beberapa detik.');
  });
}

export async function migrasiSkema(bacaUlang: () => Promise<void>): Promise<void> {
  try {
    await disconnectPowerSync();
    await tunggu(500);
    await getPowerSync().refreshSchema();
    await connectPowerSync();
    await tunggu(3000);
    await bacaUlang();
    pastikanTersambung();
    showDialog(
      'Migrate selesai',
      'Schema di-refresh + sinkron tersambung ulang. Tunggu 10-30 detik untuk data mengalir.',
    );
  } catch (failure) {
    showDialog('Gagal migrate', failureText(failure));
    await connectPowerSync().catch(() => {});
  }
}
