/*
 * Builds markers for two kinds of report that have no title of their own, so a dash stands there
 * and the rows give only date and maker. The first kind never has a photo, and the second shows
 * its first photo before the work if there is a usable one.
 */
import type { MapMarker } from '@/components/map/jenis';
import { ingatPerObjek } from '@/shared/util/ingat';

import { WARNA_PEKERJAAN } from '../../warna';
import {
  fotoTersimpan,
  isAlamatWeb,
  isDraf,
  markerLaporan,
  pembuatLaporan,
  unitLaporan,
  type FotoMarker,
  type LaporanPeta,
} from './umum';

/** The marker of a report that says of itself only when and by whom it was made. */
function markerPolos(laporan: LaporanPeta, jenis: 'kms-row' | 'pem-jtmr', warna: string, foto: FotoMarker | null) {
  return markerLaporan(laporan, {
    jenis,
    warna,
    foto,
    title: '—',
    info: [
      { label: 'Tanggal', value: laporan.tanggal },
      { label: 'Pembuat', value: pembuatLaporan(laporan, unitLaporan(laporan)) },
    ],
  });
}

export const markerKms = ingatPerObjek((laporan: LaporanPeta): MapMarker =>
  markerPolos(laporan, 'kms-row', WARNA_PEKERJAAN.kms, null),
);

export const markerJtmr = ingatPerObjek((laporan: LaporanPeta & { fotoSebelumUrls?: readonly string[] }): MapMarker => {
  const sebelum = laporan.fotoSebelumUrls?.[0];
  // No address is built from the report's id here, so only a stored web address can be shown.
  // Drafts get no photo even if they have one.
  const berfoto = !isDraf(laporan) && isAlamatWeb(sebelum);
  const foto = berfoto ? { url: fotoTersimpan(sebelum), badge: 'SEBELUM' } : null;
  return markerPolos(laporan, 'pem-jtmr', WARNA_PEKERJAAN.jtmr, foto);
});
