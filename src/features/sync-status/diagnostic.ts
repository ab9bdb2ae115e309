import Constants from 'expo-constants';

import { deviceFacts } from '@/platform/device';
import { sharing } from '@/platform/sharing';
import { useAuth } from '@/shared/auth/store';
import { getLastSuccessAt, listRecentActivity, type SyncActivityRow } from '@/shared/db/sync-activity';
import { countFotosByStatus } from '@/shared/foto-queue/queue/hitung';
import { getCacheStats } from '@/shared/media/cache-gambar';
import { failureText } from '@/shared/monitoring/log';
import { countMutationsByStatus } from '@/shared/mutation-queue/queue/hitung';
import { keadaanJaringan } from '@/shared/network/net';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { HOUR_MS } from '@/shared/util/durasi';
import { formatDateTime } from '@/shared/util/wita';

import { fmtBytes } from './aturan/ukuran-berkas';
import { getStorageStats } from './data/list';

const JUDUL = 'Dorirur — Laporan Diagnostik Sinkron';
const JUMLAH_EVENT = 30;

/** The time of day with its seconds, unlike the times on the screens. */
const jamWita = (at: number) => new Date(at + 8 * HOUR_MS).toISOString().slice(11, 19);

function bagianPerangkat(): string[][] {
  const { appVersion, buildNumber, system, brand, modelName } = deviceFacts();
  const runtime = Constants.expoConfig?.runtimeVersion;
  return [
    [
      '--- Aplikasi ---',
      `Versi: ${appVersion ?? '?'} (${buildNumber ?? '?'})`,
      `Build: ${typeof runtime === 'string' ? runtime : 'unknown'}`,
    ],
    ['--- Perangkat ---', `OS: ${system}`, `Device: ${brand ?? '?'} ${modelName ?? '?'}`],
  ];
}

function bagianUser(): string[] {
  const { user } = useAuth.getState();
  return [
    '--- User ---',
    `Email: ${user?.email ?? '(belum login)'}`,
    `Role: ${user?.role ?? '?'}`,
    `ULP: ${user?.ulp ?? '?'} | UP3: ${user?.up3 ?? '?'}`,
  ];
}

function bagianJaringan(): string[] {
  const { isConnected, isInternetReachable, type } = keadaanJaringan();
  return [
    '--- Jaringan & Preferensi ---',
    `Terhubung: ${isConnected ? 'ya' : 'tidak'}`,
    `Reachable: ${isInternetReachable ?? 'unknown'}`,
    `Tipe: ${type}`,
  ];
}

const perStatus = (groups: readonly { status: string; count: number }[]) =>
  groups.map(({ status, count }) => `${status}=${count}`).join(', ') || '(kosong)';

async function bagianAntrian(): Promise<string[]> {
  const foto = await countFotosByStatus();
  const mutasi = await countMutationsByStatus().catch(() => []);
  return ['--- Antrian ---', `Foto: ${perStatus(foto)}`, `Mutasi: ${perStatus(mutasi)}`];
}

async function bagianStorage(): Promise<string[]> {
  const { fotoBytes, psDbBytes, sqliteBytes, totalBytes } = await getStorageStats();
  return [
    '--- Storage ---',
    `Foto queue: ${fmtBytes(fotoBytes)}`,
    `PowerSync DB: ${fmtBytes(psDbBytes)}`,
    `SQLite cache: ${fmtBytes(sqliteBytes)}`,
    `Total: ${fmtBytes(totalBytes)}`,
  ];
}

async function bagianCache(): Promise<string[]> {
  const cache = await getCacheStats();
  return [
    '--- Foto Cache ---',
    `Entries: ${cache.entries} (URL mappings: ${cache.urlMappings})`,
    `Size: ${fmtBytes(cache.sizeBytes)} / budget ${fmtBytes(cache.budgetBytes)}`,
    `Hit rate: ${cache.hitRatePct.toFixed(1)}% (hits ${cache.hits} / miss ${cache.misses})`,
    `Dedup ratio: ${cache.dedupRatioPct.toFixed(1)}% (${cache.dedupHits} dedup hits)`,
    `Writes: ${cache.writes} · Errors: ${cache.errors}`,
  ];
}

function barisEvent({ at, ok, kind, ref, message }: SyncActivityRow): string {
  return `${jamWita(at)} ${ok === 1 ? 'OK ' : 'GAGAL'} ${kind}${ref ? ` [${ref}]` : ''} ${message ?? ''}`;
}

async function bagianRiwayat(): Promise<string[][]> {
  const terakhir = formatDateTime(await getLastSuccessAt());
  const events = (await listRecentActivity(JUMLAH_EVENT)).map(barisEvent);
  return [
    ['--- Sinkron ---', `Terakhir sukses: ${terakhir ? `${terakhir} WITA` : '(belum ada catatan)'}`],
    [`--- ${JUMLAH_EVENT} Event Terakhir (WITA) ---`, ...(events.length > 0 ? events : ['(belum ada event)'])],
  ];
}

const atauGagal = (awalan: string) => (failure: unknown) => [`${awalan} — ${failureText(failure)}`];

/** The state of the phone's sync as plain text, for an administrator. A section that can't be read says so. */
export async function buildDiagnosticReport(): Promise<string> {
  const bagian = [
    [`=== ${JUDUL} ===`, `Waktu: ${formatDateTime(Date.now())} WITA`],
    ...bagianPerangkat(),
    bagianUser(),
    bagianJaringan(),
    await bagianAntrian().catch(atauGagal('Antrian: gagal query')),
    await bagianStorage().catch(atauGagal('Storage: gagal')),
    await bagianCache().catch(atauGagal('Foto Cache: gagal')),
    ...(await bagianRiwayat()),
    ['=== Akhir Laporan ==='],
  ];
  return bagian.map((baris) => baris.join('\n')).join('\n\n');
}

let menyusun = false;

/**
 * Hands the report to the share sheet, or to the clipboard where there is none. A failure is shown, and never thrown. A further
 * tap while the report is being made would share it once more, and does nothing.
 */
export async function bagikanDiagnostik({ judul = JUDUL, judulGagal = 'Gagal ekspor' } = {}): Promise<void> {
  if (menyusun) return;
  menyusun = true;
  try {
    const text = await buildDiagnosticReport().finally(() => (menyusun = false));
    const hasil = await sharing.share({ title: judul, text });
    if (hasil === 'copied') showDialog('Laporan disalin', 'Tempelkan ke WhatsApp atau email untuk admin.');
  } catch (failure) {
    showDialog(judulGagal, failureText(failure));
  }
}
