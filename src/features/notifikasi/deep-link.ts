import { RUTE_KERJA } from '@/shared/schemas/modul';

const DENGAN_ID = ['work-order', 'temuan', 'gardu', 'gangguan', ...RUTE_KERJA].join('|');
const RUTE = new RegExp(`^/(sync-status|notifikasi|rencana|peringkat|galeri|(${DENGAN_ID})(/[\\w.:-]{1,80})?)$`);
const KUERI = /^[\w=&%.:-]{0,200}$/;
const SKEMA = /^[a-z][a-z\d+.-]*:/i;
const SKEMA_SENDIRI = /^dorirur:\/\//i;
const MAKS_PANJANG = 300;

/** The route of a link that came from outside the app's code, or null when it leads anywhere but to a known screen. */
export function sanitizeDeepLink(tautan: unknown): string | null {
  if (typeof tautan !== 'string' || tautan.trim().length > MAKS_PANJANG) return null;
  const teks = tautan.trim().replace(SKEMA_SENDIRI, '/');
  if (SKEMA.test(teks)) return null;

  const rute = (teks.startsWith('/') ? teks : `/${teks}`).replace(/^\/\(app\)/, '');
  const [jalur = '', ...sisa] = rute.split('?');
  const kueri = sisa.join('?');
  if (jalur.includes('..') || !RUTE.test(jalur) || !KUERI.test(kueri)) return null;
  return kueri === '' ? jalur : `${jalur}?${kueri}`;
}

/**
 * Where a link leads that another app or a web page has opened. One to any other place only starts the app, and leaves a running
 * one as it is.
 */
export function redirectSystemPath({ path, initial }: { path: string; initial: boolean }): string | null {
  return sanitizeDeepLink(path) ?? (initial ? '/' : null);
}
