import { useRouter, type Href } from 'expo-router';
import { useEffect } from 'react';

import { isDariPengingat, ruteDariPengingat } from '@/features/fokus/pengingat/rute';
import { sanitizeDeepLink } from '@/features/notifikasi/deep-link';
import { notifications } from '@/platform/notifications';
import type { NoticeData } from '@/platform/notifications/types';
import { useAuth } from '@/shared/auth/store';
import { log } from '@/shared/monitoring/log';
import { alamatAda, type Alamat } from '@/shared/ui/alamat';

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

const isForm = (tujuan: Href): tujuan is Alamat => typeof tujuan === 'string' && tujuan.includes('/create?');

/** A reminder may be tapped long after its work was reported. Its form would then report the same work twice. */
async function bukaFormPengingat(form: Alamat, push: (tujuan: Href) => void): Promise<void> {
  try {
    const { tujuanPengingat } = await import('@/features/fokus/pengingat/sudah-dilaporkan');
    const { user } = useAuth.getState();
    push(user ? await tujuanPengingat(form, user) : form);
  } catch {
    push(form);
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
      notifications.onTap((data) => {
        const tujuan = tujuanDari(data);
        if (!tujuan) return;
        if (isDariPengingat(data) && isForm(tujuan)) void bukaFormPengingat(tujuan, router.push);
        else router.push(tujuan);
      }),
    [router],
  );
  return null;
}
