import * as v from 'valibot';

import { appState } from '@/platform/app-state';
import { files } from '@/platform/files';
import { installer } from '@/platform/installer';
import { isAppHeld, untilNothingHeld } from '@/platform/page-leave/held';
import { createQueue } from '@/platform/queue';
import { failureMessage } from '@/shared/monitoring/log';
import { jagaLayar } from '@/shared/ui/jaga-layar';
import { parseJson } from '@/shared/util/json';

import { GagalPasangApk, ukuranBerkas, unduhUtuh } from './unduh';

/** The ".ok" file beside a complete package. `dipakai` counts how often the installer was started from it. */
const tandaApk = v.object({ url: v.string(), ukuran: v.number(), dipakai: v.fallback(v.number(), 0) });
/** The ".url" file beside a package that is being fetched. `ukuran` is its full size, or 0 while that isn't known. */
const asalApk = v.object({ url: v.string(), ukuran: v.fallback(v.number(), 0) });

type TandaApk = v.InferOutput<typeof tandaApk>;
type AsalApk = v.InferOutput<typeof asalApk>;

/** A package that the installer has turned down this often may be damaged, and is fetched anew. */
const MAKS_DIPAKAI = 2;
const BERKAS_RILIS = /^dorirur-.+\.apk(\.ok|\.url)?$/;

type OnPersen = (persen: number) => void;

/** Records are written without waiting for each other, and an older one must not land on a newer one. */
const bergiliran = createQueue();

/** Never fails: without its records a package is only fetched again. */
function tulis(berkas: string, isi: TandaApk | AsalApk): Promise<void> {
  return bergiliran(() => files.writeText(berkas, JSON.stringify(isi))).catch(() => {});
}

async function baca<Isi>(berkas: string, skema: v.GenericSchema<unknown, Isi>): Promise<Isi | null> {
  const hasil = v.safeParse(skema, parseJson(await bergiliran(() => files.readText(berkas)).catch(() => '')));
  return hasil.success ? hasil.output : null;
}

/** Removes the packages of all releases, or of all but the one with this name. */
async function bersihkanRilisLain(nama?: string): Promise<void> {
  const semua = await files.list(files.cache).catch(() => []);
  const lain = semua.filter((satu) => BERKAS_RILIS.test(satu) && !(nama && satu.startsWith(nama)));
  await Promise.allSettled(lain.map((satu) => files.remove(files.cache + satu)));
}

/** Resolves when the package lies whole in the cache: reused, resumed or fetched from its first byte. */
async function siapkanPaket(url: string, berkas: string, onPersen?: OnPersen): Promise<void> {
  const [berkasTanda, berkasAsal] = [`${berkas}.ok`, `${berkas}.url`];
  const tanda = await baca(berkasTanda, tandaApk);
  if (tanda?.url === url && tanda.dipakai < MAKS_DIPAKAI && (await ukuranBerkas(berkas)) === tanda.ukuran) {
    await tulis(berkasTanda, { ...tanda, dipakai: tanda.dipakai + 1 });
    return onPersen?.(100);
  }

  await files.remove(berkasTanda);
  const asal = await baca(berkasAsal, asalApk);
  const lanjutan = !tanda && asal?.url === url ? asal : null;
  if (!lanjutan) await files.remove(berkas);
  const catatUkuran = (ukuran: number) => tulis(berkasAsal, { url, ukuran });
  const awal = lanjutan?.ukuran ?? 0;
  await catatUkuran(awal);

  const ukuran = await unduhUtuh({ url, berkas, ukuran: awal, onUkuran: (baru) => void catatUkuran(baru), onPersen });
  await tulis(berkasTanda, { url, ukuran, dipakai: 1 });
}

/** A download may end while the user is in another app, and Android starts no activity from the background. */
function tungguAktif(): Promise<void> {
  if (appState.current() === 'active') return Promise.resolve();
  return new Promise((lanjut) => {
    const berhenti = appState.subscribe((keadaan) => {
      if (keadaan !== 'active') return;
      berhenti();
      lanjut();
    });
  });
}

/** Whoever confirms the installation loses what stands in an open form, and may have asked for the update long before. */
async function tungguSempat(): Promise<void> {
  do {
    await untilNothingHeld();
    await tungguAktif();
  } while (isAppHeld());
}

async function jalankanPasang(url: string, versi: string, onPersen?: OnPersen): Promise<'dibuka'> {
  const nama = `dorirur-${versi.replace(/[^A-Za-z\d.-]/g, '_')}.apk`;
  await bersihkanRilisLain(nama);
  await siapkanPaket(url, files.cache + nama, onPersen).finally(jagaLayar('pembaruan'));
  await tungguSempat();
  try {
    await installer.open(files.cache + nama);
  } catch (failure) {
    throw new GagalPasangApk('pemasang', failureMessage(failure));
  }
  return 'dibuka';
}

export const pasangApkDidukung = (): boolean => installer.isAvailable();

let berjalan: Promise<'dibuka'> | null = null;

/** Removes what an update has left behind, which is as large as the app. Call it once no newer version is offered. */
export async function buangPaketTerpasang(): Promise<void> {
  if (!berjalan) await bersihkanRilisLain();
}

/**
 * Fetches a release and hands it to Android's installer. Only one run exists in the whole app. A second caller gets
 * its result, but no progress. The caller has checked the address.
 */
export function unduhDanPasangApk(
  url: string,
  versi: string,
  onPersen?: OnPersen,
): Promise<'dibuka' | 'tidak-didukung'> {
  if (!pasangApkDidukung()) return Promise.resolve('tidak-didukung');
  berjalan ??= jalankanPasang(url, versi, onPersen).finally(() => {
    berjalan = null;
  });
  return berjalan;
}
