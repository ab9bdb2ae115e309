/*
 * Turns three kinds of report on a substation (maintenance, measurement and balancing) into map
 * markers. One factory builds the title, info rows and photo, and each kind gives it a colour, a
 * way to pick its photo and, for two of them, a count of items. The report's own data comes first
 * and the substation fills the gaps, so a marker depends on both arguments. A photo picker that
 * returns null hands over to the substation's photo.
 */
import type { MapMarker } from '@/components/map/jenis';
import type { LocalGardu } from '@/features/gardu/rekaman';
import { FASE_KEYS, type Fase } from '@/features/pengukuran-gardu/aturan/fase';
import { fieldFotoUkur, urlFotoJurusan } from '@/features/pengukuran-gardu/foto';
import { alamatEviden, JENIS_EVIDEN } from '@/features/penyeimbangan-gardu/aturan/alamat-eviden';
import { LABEL_SISI, SISI_SEIMBANG } from '@/features/penyeimbangan-gardu/aturan/sisi';
import {
  buildFotoGarduUrl,
  buildFotoPengukuranUrl,
  buildFotoPenyeimbanganUrl,
  PHOTO_WIDTH,
  versiFoto,
} from '@/shared/foto/alamat';
import { ingatDengan } from '@/shared/util/ingat';
import type { PlainObject } from '@/shared/util/json';
import { teksTerisi } from '@/shared/util/teks';

import { IDENTITAS, WARNA_PEKERJAAN } from '../../warna';
import { fotoGardu } from '../aset/foto-gardu';
import { LEBAR_FOTO_POPUP } from '../aset/opsi';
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

export interface LaporanGarduPeta extends LaporanPeta {
  kodeGardu?: string | null;
}

/** In kVA. A report's own capacity holds over the register's, also when it can't be read as a number. */
function kapasitas(laporan: object, gardu: LocalGardu | undefined): number | null {
  // The field is looked up at run time because not every report type declares it.
  const milikLaporan = 'kapasitas' in laporan ? laporan.kapasitas : null;
  const dipakai = typeof milikLaporan === 'number' && milikLaporan > 0 ? milikLaporan : teksTerisi(milikLaporan);
  // A missing capacity arrives here as undefined, which becomes NaN, or as null, which becomes 0.
  // The next line needs both its tests to turn either into null.
  const angka = Number(dipakai ?? gardu?.kapasitas);
  return Number.isFinite(angka) && angka > 0 ? angka : null;
}

/**
 * What sets one kind of report apart. `foto` isn't called for drafts, and its null means that the
 * substation's photo may be used.
 */
interface Ragam<Laporan> {
  jenis: 'pem-gardu' | 'pengukuran' | 'penyeimbangan';
  warna: string;
  foto: (laporan: Laporan) => FotoMarker | null;
  /** How many items the work had. */
  jumlah?: (laporan: Laporan) => number | null | undefined;
}

/** The marker of a report on a substation, which lends it its address and, without one of its own, a photo. */
function pembuatMarker<Laporan extends LaporanGarduPeta>({ jenis, warna, foto, jumlah }: Ragam<Laporan>) {
  return ingatDengan((laporan: Laporan, gardu: LocalGardu | undefined): MapMarker => {
    const kva = kapasitas(laporan, gardu);
    // Only null and undefined leave the row empty: a count of 0 is still written as '0 item'.
    const item = jumlah?.(laporan) ?? null;
    const milikGardu = gardu && fotoGardu(gardu);
    // The capacity joins the title only when it is known: 'LWK1 · 100 kVA', or else just 'LWK1'.
    // Without a substation code the report's number stands in, and then a dash.
    return markerLaporan(laporan, {
      jenis,
      warna,
      title: `${laporan.kodeGardu ?? laporan.idLaporan ?? '—'}${kva === null ? '' : ` · ${kva} kVA`}`,
      info: [
        { label: 'Tanggal', value: laporan.tanggal },
        { label: 'Alamat', value: gardu?.alamat },
        { label: 'Pembuat', value: pembuatLaporan(laporan, unitLaporan(laporan)) },
        { label: 'Jumlah', value: item === null ? null : `${item} item` },
      ],
      foto: (isDraf(laporan) ? null : foto(laporan)) ?? (milikGardu ? { url: milikGardu.url, badge: 'GARDU' } : null),
    });
  });
}

interface PemeliharaanPeta extends LaporanGarduPeta {
  itemCount?: number;
  fotoSebelumUrls?: readonly string[];
  wajibFotoSebelumUrl?: unknown;
}

export const markerPemeliharaan = pembuatMarker<PemeliharaanPeta>({
  jenis: 'pem-gardu',
  warna: WARNA_PEKERJAAN.gardu,
  jumlah: ({ itemCount }) => itemCount,
  foto({ id, fotoSebelumUrls, wajibFotoSebelumUrl, updatedAt }) {
    // The stored addresses serve only as the version, with the time of the last change as a
    // fallback, while the address itself is built from the report's id. As this never returns
    // null, a maintenance report that is no draft doesn't borrow the substation's photo.
    const version = versiFoto(teksTerisi(wajibFotoSebelumUrl) ?? fotoSebelumUrls?.[0]) ?? updatedAt;
    return { url: buildFotoGarduUrl(id, 'sebelum', { index: 0, version, width: PHOTO_WIDTH.MAP }), badge: 'SEBELUM' };
  },
});

const BADGE_FASE: Readonly<Record<Fase, string>> = {
  r: 'PHASA R',
  s: 'PHASA S',
  t: 'PHASA T',
  n: 'PHASA N',
  ff: 'FASA-FASA',
  fn: 'FASA-NETRAL',
};

export const markerPengukuran = pembuatMarker<LaporanGarduPeta>({
  jenis: 'pengukuran',
  warna: IDENTITAS.toska.color,
  foto(laporan) {
    // The first phase with a stored photo wins, so the order of FASE_KEYS decides which one is
    // shown.
    const fase = FASE_KEYS.find((satu) => urlFotoJurusan(laporan, { fase: satu }));
    if (!fase) return null;
    // Again only the version comes from the stored address. The address shown is made from the id
    // and the phase's field.
    const version = versiFoto(urlFotoJurusan(laporan, { fase }));
    return {
      url: buildFotoPengukuranUrl(laporan.id, fieldFotoUkur({ fase }), { version, width: PHOTO_WIDTH.MAP }),
      badge: BADGE_FASE[fase],
    };
  },
});

/** The photos of a balancing in the order in which they are taken for its popup. */
function* fotoSeimbang(
  laporan: object,
): Generator<{ field: string; tersimpan: string | null | undefined; badge: string }> {
  // Relies on the order of JENIS_EVIDEN: the substation first, the work second. Swapping them
  // there would swap the badges here.
  const [gardu, pekerjaan] = JENIS_EVIDEN;
  yield { field: gardu.group, tersimpan: alamatEviden(laporan as PlainObject, gardu)[0], badge: 'GARDU' };
  for (const sisi of SISI_SEIMBANG) {
    for (const fase of FASE_KEYS) {
      // Phase s on the side before the work gives 'S SEBELUM'. All phases of one side come before
      // those of the next.
      const badge = `${fase} ${LABEL_SISI[sisi]}`.toUpperCase();
      yield { field: fieldFotoUkur({ fase, sisi }), tersimpan: urlFotoJurusan(laporan, { fase, sisi }), badge };
    }
  }
  yield { field: pekerjaan.group, tersimpan: alamatEviden(laporan as PlainObject, pekerjaan)[0], badge: 'PEKERJAAN' };
}

interface PenyeimbanganPeta extends LaporanGarduPeta {
  materialCount?: number;
}

export const markerPenyeimbangan = pembuatMarker<PenyeimbanganPeta>({
  jenis: 'penyeimbangan',
  warna: IDENTITAS.unguMuda.color,
  jumlah: ({ materialCount }) => materialCount,
  foto(laporan) {
    // The generator is read only up to the first stored photo, so the addresses after it are not
    // even looked up.
    for (const { field, tersimpan, badge } of fotoSeimbang(laporan)) {
      if (!tersimpan) continue;
      const opsi = { version: versiFoto(tersimpan), width: LEBAR_FOTO_POPUP };
      // A stored web address is used itself, and anything else is replaced by an address built
      // from the report's id and the field.
      const url = isAlamatWeb(tersimpan)
        ? fotoTersimpan(tersimpan)
        : buildFotoPenyeimbanganUrl(laporan.id, field, opsi);
      return { url, badge };
    }
    // With nothing stored, the factory falls back to the substation's photo.
    return null;
  },
});
