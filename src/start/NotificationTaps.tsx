import { useRouter, type Href } from 'expo-router';
import { useEffect } from 'react';

import {
  isDariPengingat,
  ruteDariPengingat,
  tugasDariPengingat,
  type TugasPengingat,
} from '@/features/fokus/pengingat/rute';
import { sanitizeDeepLink } from '@/features/notifikasi/deep-link';
import { notifications } from '@/platform/notifications';
import type { NoticeData } from '@/platform/notifications/types';
import { useAuth } from '@/shared/auth/store';
import { log } from '@/shared/monitoring/log';
import { alamatAda } from '@/shared/ui/alamat';

/** Where a notice leads. Null when it only brings the app to the front, or names a place that it may not open. */
function tujuanDari(data: NoticeData): Href | null {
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

/** A reminder may be tapped long after its task was begun or reported, so the task decides where it leads. */
async function bukaTugas(tugas: TugasPengingat, rute: Href, push: (tujuan: Href) => void): Promise<void> {
  try {
    const { tujuanPengingat } = await import('@/features/fokus/pengingat/tujuan');
    const { user } = useAuth.getState();
    push(user ? await tujuanPengingat(tugas, rute, user) : rute);
  } catch {
    push(rute);
  }
}

/**
 * Opens what a tapped notice leads to. Stands only where somebody is signed in and the screens are drawn: a tap from
 * before, such as the one that started the app, waits until then.
 */
export function NotificationTaps() {
  const router = useRouter();
  useEffect(
    () =>
      notifications.onTap((data, id) => {
        const tujuan = tujuanDari(data);
        const tugas = isDariPengingat(data) ? tugasDariPengingat(id) : null;
        if (tugas) void bukaTugas(tugas, tujuan ?? '/', router.push);
        else if (tujuan) router.push(tujuan);
      }),
    [router],
  );
  return null;
}
