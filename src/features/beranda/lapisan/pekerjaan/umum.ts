import type { BarisInfo, MapMarker } from '@/components/map/jenis';
import { alamatBerversi, urlFotoLebar } from '@/shared/foto/alamat';
import { STATUS_TEMUAN_COLOR } from '@/shared/schemas/warna';
import { gabungTeks, kataBesar, namaKata } from '@/shared/util/teks';

import { idMarker, type JenisMarker } from '../../id-marker';
import { LEBAR_FOTO_POPUP } from '../aset/opsi';

type Teks = string | null | undefined;

/** What the markers of all reports read of their records. */
export interface LaporanPeta {
  id: string;
  idLaporan?: Teks;
  status?: Teks;
  tanggal?: Teks;
  ulp?: Teks;
  subUlp?: Teks;
  latitude?: number | null;
  longitude?: number | null;
  createdByName?: Teks;
  createdByEmail?: Teks;
  updatedAt?: string | Date | null;
}

/** A photo of a popup with the word for what it shows. */
export interface FotoMarker {
  url: string;
  badge?: string;
}

interface IsiMarker {
  jenis: JenisMarker;
  /** The colour for a status that has none of its own. */
  warna: string;
  title: string;
  info: readonly BarisInfo[];
  foto: FotoMarker | null;
}

export const statusPeta = ({ status }: Pick<LaporanPeta, 'status'>): string => kataBesar(status ?? '');

/** A draft's photos are still on somebody's phone. */
export const isDraf = (laporan: LaporanPeta): boolean => statusPeta(laporan) === 'DRAFT';

/** Who made a report, and of which unit. */
export function pembuatLaporan({ createdByName, createdByEmail }: LaporanPeta, unit: Teks): string {
  return gabungTeks(' · ', [namaKata(createdByName ?? createdByEmail), unit]);
}

/** The smallest unit that a report names. */
export const unitLaporan = ({ subUlp, ulp }: LaporanPeta): Teks => (subUlp?.trim() ? subUlp : ulp);

export function markerLaporan(laporan: LaporanPeta, { jenis, warna, title, info, foto }: IsiMarker): MapMarker {
  const status = statusPeta(laporan);
  return {
    id: idMarker(jenis, laporan.id || (laporan.idLaporan ?? '')),
    // Only those with a usable position come here.
    latitude: laporan.latitude!,
    longitude: laporan.longitude!,
    color: STATUS_TEMUAN_COLOR[status] ?? warna,
    title,
    subtitle: status || null,
    statusLabel: laporan.idLaporan,
    info: info.filter(({ value }) => value),
    photoUrl: foto?.url,
    photoBadge: foto?.badge,
  };
}

export const isAlamatWeb = (alamat: Teks): alamat is string => /^https?:\/\//.test(alamat ?? '');

/** A stored photo that a popup can load from where it is. */
export const fotoTersimpan = (alamat: string): string => urlFotoLebar(alamatBerversi(alamat), LEBAR_FOTO_POPUP);
