import { muatLayar } from '@/shared/ui/muat-nanti';

/** `RekapHariIni`, which the queue loads when its tab is first chosen. */
export const TabRekap = muatLayar(() => import('./RekapHariIni').then((bagian) => bagian.RekapHariIni));
