import type { Koordinat } from '@/shared/geo/koordinat';
import type { PemeliharaanGardu } from '@/shared/schemas/pemeliharaan-gardu';
import type { PlainObject } from '@/shared/util/json';

const DARI_LAPORAN = ['up3', 'ulp', 'penyulang', 'zona', 'segmen'];

/** The report's copy of its substation, with the units and the place that the report names itself. Null without one. */
export function infoGardu(laporan: PemeliharaanGardu): PlainObject | null {
  if (!laporan.kodeGardu && !laporan.namaGardu && !laporan.asetGarduId) return null;
  const info = { ...laporan.garduSnapshot };
  for (const kolom of DARI_LAPORAN) info[kolom] = laporan[kolom] ?? info[kolom];
  return info;
}

/** The report's point, else its substation's. A coordinate of exactly 0 was never measured. */
export function posisiLaporan(laporan: PemeliharaanGardu): Koordinat | null {
  const info = infoGardu(laporan);
  if (!info) return null;
  const { latitude, longitude } =
    typeof laporan.latitude === 'number' && typeof laporan.longitude === 'number' ? laporan : info;
  return typeof latitude === 'number' && typeof longitude === 'number' && latitude && longitude
    ? { latitude, longitude }
    : null;
}
