import { ruteDenganFokus } from '@/shared/form/focus';

import { bukaAlamat } from '../../work-order/bagian/buka';
import { adaTitik } from '../aturan';
import type { ItemAntreanInspeksi } from './susun';

/** Opens what an item is about, or its second action. A form returns to the queue, and knows where the work is. */
export function bukaItemInspeksi(item: ItemAntreanInspeksi, rute = item.rute): void {
  const { lat, lng, form } = item;
  const titik = lat !== null && lng !== null && adaTitik(lat, lng) ? { lat, lng } : null;
  bukaAlamat(form ? ruteDenganFokus(rute, titik) : rute);
}
