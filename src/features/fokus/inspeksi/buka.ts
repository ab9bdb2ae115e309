import { router } from 'expo-router';

import { ruteDenganFokus } from '@/shared/form/focus';

import { titikDari } from '../aturan';
import type { ItemAntreanInspeksi } from './susun';

/** Opens what an item is about, or its second action. A form returns to the queue, and knows where the work is. */
export function bukaItemInspeksi(item: ItemAntreanInspeksi, rute = item.rute): void {
  router.push(item.form ? ruteDenganFokus(rute, titikDari(item.lat, item.lng)) : rute);
}

/** Does what a button of the item's popup says, by its kind. Null is the link to the detail. */
export function bukaDariPeta(item: ItemAntreanInspeksi, aksi: string | null): void {
  if (aksi !== null) bukaItemInspeksi(item, aksi === 'lain' ? item.aksiLain?.rute : undefined);
  else if (item.ruteDetail) router.push(item.ruteDetail);
}
