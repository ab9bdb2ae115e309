/*
 * Takes the user from an announced version to its installation, either inside the app or through
 * the browser. `mulai` picks the way by the address and by whether the app can install packages
 * itself, and falls back to the browser if either says no. Progress flows into `persen`, and a
 * failure becomes a dialog whose buttons lead to the browser or into `mulai` again. A ref keeps
 * each caller of the hook to one installation at a time.
 */
import { useRef, useState } from 'react';
import { Linking } from 'react-native';

import { isAppHeld } from '@/platform/page-leave/held';
import { log } from '@/shared/monitoring/log';
import { showDialog } from '@/shared/ui/dialog/dialog';

import { isAllowedUpdateUrl, isPackageUrl } from './alamat';
import { pasangApkDidukung, unduhDanPasangApk } from './pasang';
import { GagalPasangApk, type AlasanGagal } from './unduh';
import type { VersionCheckInfo } from './versi';

/**
 * Keyed by the full union, so a new reason in `AlasanGagal` doesn't compile until it has its
 * advice here.
 */
const BANTUAN: Record<AlasanGagal, string> = {
  jaringan:
    'Unduhan terputus — sinyal lemah atau berganti jaringan. Bagian yang sudah terunduh disimpan; "Coba lagi" melanjutkannya, tidak mulai dari awal.',
  'tidak-utuh': 'Berkas yang terunduh tidak utuh, jadi tidak dipasang. "Coba lagi" melanjutkan unduhan.',
  server: 'Server pembaruan menolak unduhan. Coba lagi beberapa saat lagi, atau hubungi admin bila terus terjadi.',
  ruang: 'Memori HP penuh. Hapus foto/video atau aplikasi yang tidak dipakai (perlu ±250 MB kosong), lalu coba lagi.',
  pemasang:
    'Pemasang Android tidak terbuka. Bila diminta, izinkan "Instal aplikasi tidak dikenal" untuk DORIRUR, kembali ke aplikasi, lalu ketuk Update lagi — berkas sudah terunduh, langsung dipasang.',
};

const PANDUAN_BROWSER =
  'Berkas pembaruan (±110 MB) akan diunduh lewat browser.\n\n1. Tarik bilah notifikasi, tunggu "Unduhan selesai".\n2. Ketuk notifikasi itu (atau buka File → Download → berkas .apk).\n3. Bila diminta, izinkan "Instal aplikasi tidak dikenal", lalu pilih Update.\n\nData dan login Anda tetap aman.';

/** Leaves the download to the browser, after saying what to do with the file. */
function openDownload(url: string): void {
  // Both `mulai` and the failure dialog come through here, so neither opens an address that the
  // check refuses.
  if (!isAllowedUpdateUrl(url)) {
    log.warn('[update] downloadUrl ditolak — bukan host distribusi tepercaya', { url });
    return showDialog(
      'Tautan tidak dikenal',
      'Alamat unduhan dari server tidak dikenali, jadi tidak dibuka. Hubungi admin untuk mendapatkan tautan resmi.',
    );
  }
  const gagal = () =>
    showDialog('Browser tidak terbuka', `Buka alamat ini di Chrome untuk mengunduh pembaruan:\n\n${url}`);
  showDialog('Cara memasang pembaruan', PANDUAN_BROWSER, [
    { label: 'Batal', kind: 'cancel' },
    { label: 'Unduh', onPress: () => void Linking.openURL(url).catch(gagal) },
  ]);
}

/** One installation inside the app. It never rejects: a failure is explained, with two ways to go on. */
async function pasangAtauBuka(info: VersionCheckInfo, onPersen: (persen: number) => void, cobaLagi: () => void) {
  try {
    await unduhDanPasangApk(info.downloadUrl, info.latestVersion, onPersen);
  } catch (failure) {
    // Only `GagalPasangApk` carries a reason; any other failure gets the advice for a broken
    // connection.
    const alasan = failure instanceof GagalPasangApk ? failure.alasan : 'jaringan';
    log.error('[update] pasang APK di aplikasi gagal', failure, { alasan, versi: info.latestVersion });
    showDialog('Update belum berhasil', BANTUAN[alasan], [
      { label: 'Lewat browser', onPress: () => openDownload(info.downloadUrl) },
      { label: 'Coba lagi', onPress: cobaLagi },
    ]);
  }
}

/** Starts an update. `persen` is null unless an installation runs that this caller has started or joined. */
export function usePasangUpdate() {
  const [persen, setPersen] = useState<number | null>(null);
  // Dialogs keep the `mulai` of an earlier drawing, which would see an old `persen`.
  const berjalan = useRef(false);

  async function mulai(info: VersionCheckInfo): Promise<void> {
    // The ref changes at once but `persen` only with the next drawing, so a quick second tap stops
    // here.
    if (berjalan.current) return;
    if (!isPackageUrl(info.downloadUrl) || !pasangApkDidukung()) return openDownload(info.downloadUrl);
    berjalan.current = true;
    setPersen(0);
    // The dialog only informs: the call below starts without waiting for it to be closed.
    if (isAppHeld()) {
      showDialog('Dipasang setelah isian selesai', 'Simpan atau tutup dulu isian yang terbuka, agar tidak hilang.');
    }
    // A failure is handled inside, so the two lines after this call run without a `finally`.
    // Progress reported after the end is dropped, or `persen` would stay at a number.
    await pasangAtauBuka(
      info,
      (kini) => berjalan.current && setPersen(kini),
      () => void mulai(info),
    );
    berjalan.current = false;
    setPersen(null);
  }

  return { mulai, persen };
}
