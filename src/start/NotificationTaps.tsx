import { useGlobalSearchParams, usePathname, useRouter } from 'expo-router';
import { useEffect } from 'react';

import {
  isDariPengingat,
  ruteDariPengingat,
  tugasDariPengingat,
  type TugasPengingat,
} from '@/features/fokus/pengingat/rute';
import { ruteSesiAktif } from '@/features/inspeksi-rutin/alamat';
import { sanitizeDeepLink } from '@/features/notifikasi/deep-link';
import { usangkanDaftar } from '@/features/notifikasi/usangkan';
import { notifications } from '@/platform/notifications';
import type { NoticeData } from '@/platform/notifications/types';
import { useAuth } from '@/shared/auth/store';
import { denganPeriode } from '@/shared/dashboard/periode-alamat';
import { log } from '@/shared/monitoring/log';
import { alamatAda, type Alamat } from '@/shared/ui/alamat';
import { saatTanpaModal } from '@/shared/ui/Modal';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useTerpasang } from '@/shared/util/use-terpasang';

import { queryClient } from './query-client';

/** Where a notice leads. Null when it only brings the app to the front, or names a place that it may not open. */
function tujuanDari(data: NoticeData): Alamat | null {
  if (isDariPengingat(data)) {
    const rute = ruteDariPengingat(data);
    return rute ? alamatAda(rute) : null;
  }
  const { deepLink } = data;
  const rute = sanitizeDeepLink(deepLink);
  const tujuan = rute ? alamatAda(rute) : null;
  if (rute && !tujuan) log.warn('[deep-link] tautan notifikasi belum punya layar');
  if (!rute && deepLink !== undefined && deepLink !== null) {
    log.warn('[deep-link] tautan notifikasi ditolak allowlist');
  }
  return tujuan;
}

/** Where the reminder of a task leads. It may be tapped long after the task was begun or reported, so the task decides. */
async function tujuanTugas(tugas: TugasPengingat, rute: Alamat): Promise<Alamat> {
  try {
    const { tujuanPengingat } = await import('@/features/fokus/pengingat/tujuan');
    const { user } = useAuth.getState();
    return user ? await tujuanPengingat(tugas, rute, user) : rute;
  } catch {
    return rute;
  }
}

const jalurDari = (alamat: Alamat) => alamat.split('?')[0];

/**
 * The screens of the patrol that a reminder is about: its own, and the form of its next result. Whoever ended it above that form would
 * leave the result out, and hear nothing of it.
 */
const LAYAR_PATROLI: readonly Alamat[] = [ruteSesiAktif(1), '/inspeksi-rutin/hasil?tier=1'];

/** Answers whether an address leads to the screen in front. Marks of the work queue make no difference. */
function useDiDepan(): (alamat: Alamat) => boolean {
  const jalur = usePathname();
  const params = useGlobalSearchParams();
  return (alamat) => {
    const kueri = new URLSearchParams(alamat.split('?')[1]);
    const isian = [...kueri].filter(([nama]) => !nama.startsWith('fokus'));
    return jalurDari(alamat) === jalur && isian.every(([nama, nilai]) => params[nama] === nilai);
  };
}

/**
 * Opens what a tapped notice leads to. Stands only where somebody is signed in and the screens are drawn: a tap from
 * before, such as the one that started the app, waits until then.
 */
export function NotificationTaps() {
  const router = useRouter();
  const diDepan = useDiDepan();

  // A second, empty form of the same work would hide the one that is being filled in. That has kept its first address,
  // also when it was saved as a draft since.
  const bukaPengingat = useFungsiStabil((tujuan: Alamat, rute: Alamat) => {
    const terbuka = diDepan(tujuan) || (diDepan(rute) && jalurDari(rute) === jalurDari(tujuan));
    if (!terbuka) router.push(tujuan);
  });

  const terpasang = useTerpasang();
  const buka = useFungsiStabil((data: NoticeData, id: string) => {
    // Somebody may have signed out since the tap.
    if (!terpasang.current) return;
    const tujuan = tujuanDari(data);
    const tugas = isDariPengingat(data) ? tugasDariPengingat(id) : null;
    const rute = tujuan ?? '/';
    if (rute === LAYAR_PATROLI[0] && LAYAR_PATROLI.some(diDepan)) return;
    if (tugas) void tujuanTugas(tugas, rute).then((kini) => bukaPengingat(kini, rute));
    else if (tujuan) {
      usangkanDaftar(queryClient, tujuan);
      router.push(denganPeriode(tujuan));
    }
  });

  useEffect(() => notifications.onTap((data, id) => saatTanpaModal(() => buka(data, id))), [buka]);
  return null;
}
