import { titikDari, type Titik } from '@/components/form/titik/aturan';
import { terapkanWilayah, TINGKAT, segmenDari, type Wilayah } from '@/components/laporan/form/wilayah';
import { titikTerpakai } from '@/shared/geo/koordinat';

import type { TemuanRecord } from './rekaman';

// What the form of a report that answers a finding takes from it.

function titikTemuan({ latitude, longitude }: TemuanRecord) {
  const titik = titikTerpakai(latitude, longitude);
  return titik && titikDari(titik, 'MANUAL');
}

/** The finding's area and point, as far as it has them. */
export function tempatDariTemuan(temuan: TemuanRecord, isian: Wilayah): Wilayah & Partial<Titik> {
  const wilayah = segmenDari(isian);
  for (const tingkat of TINGKAT) wilayah[tingkat] = temuan[tingkat] || wilayah[tingkat];
  return { ...terapkanWilayah(isian, wilayah), ...titikTemuan(temuan) };
}

/**
 * Says whether the area and the point are locked. Each is locked only while the form holds exactly the finding's values.
 * So an incomplete or unreadable finding locks nothing, and can never keep a report from being sent.
 */
export function kunciDariTemuan(temuan: TemuanRecord | undefined, isian: Wilayah & Titik) {
  const titik = temuan && titikTemuan(temuan);
  return {
    wilayah: TINGKAT.every((tingkat) => temuan?.[tingkat] === isian[tingkat] && isian[tingkat] !== ''),
    titik: titik?.latitude === isian.latitude && titik.longitude === isian.longitude,
  };
}
