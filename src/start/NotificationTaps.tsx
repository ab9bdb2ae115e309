import { useRouter } from 'expo-router';
import { useEffect } from 'react';

import { sanitizeDeepLink } from '@/features/notifikasi/deep-link';
import { notifications } from '@/platform/notifications';
import { log } from '@/shared/monitoring/log';
import { alamatAda } from '@/shared/ui/alamat';

/**
 * Opens what a tapped notice leads to. Stands only where somebody is signed in and the screens are drawn: a tap from
 * before, such as the one that started the app, waits until then.
 */
export function NotificationTaps() {
  const router = useRouter();
  useEffect(
    () =>
      notifications.onTap(({ deepLink }) => {
        const route = sanitizeDeepLink(deepLink);
        const href = route && alamatAda(route);
        if (href) router.push(href);
        else if (route) log.warn('[deep-link] tautan notifikasi belum punya layar');
        else if (deepLink !== undefined && deepLink !== null) {
          log.warn('[deep-link] tautan notifikasi ditolak allowlist');
        }
      }),
    [router],
  );
  return null;
}
