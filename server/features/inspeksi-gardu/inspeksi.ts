import { dalamLingkup } from '../../accounts/lingkup';
import { found } from '../../core/checks';
import { type State } from '../../core/state';
import { type Pemanggil } from '../laporan/hak';
import { type Pengukuran, tingkatTerburuk } from '../temuan/pengukuran';
import { type ItemTemuan, type Temuan } from '../temuan/temuan';

/** The parts of a substation, in the order in which they are listed everywhere. */
export const KOMPONEN = ['GARDU', 'FCO', 'ARRESTER', 'TRAFO', 'PHBTR'] as const;
export type Komponen = (typeof KOMPONEN)[number];

export interface HasilKomponen {
  komponen: Komponen;
  kondisi: 'BAIK' | 'TEMUAN' | 'TIDAK_ADA';
  keterangan: string | null;
  fotoUrl: string | null;
  pengukuran: Pengukuran[] | null;
}

export type ItemKomponen = ItemTemuan & { komponen: Komponen };

/** An inspection of one substation. */
export interface InspeksiGardu {
  id: string;
  idLaporan: string;
  tier: 1 | 2;
  status: 'AKTIF' | 'DIBATALKAN';
  sumber: 'HP' | 'WEB';
  tanggalInspeksi: string;
  asetGarduId: string;
  kodeGardu: string;
  namaGardu: string | null;
  penyulang: string | null;
  up3: string | null;
  ulp: string | null;
  /** Of the substation. */
  latitude: number | null;
  longitude: number | null;
  buktiHadir: 'DI_LOKASI' | 'JAUH' | 'TANPA_GPS' | 'TANGGAL_MUNDUR' | 'WEB';
  jarakGarduM: number | null;
  /** Null in a record from before there was a checklist. */
  komponen: HasilKomponen[] | null;
  items: ItemKomponen[];
  /** Of such an older record. */
  pengukuran: Pengukuran[] | null;
  fotoUrl: string | null;
  fotoGabungan: string[];
  digabungDari: string[];
  /** Closed to every correction of its content. */
  isiTertutup?: boolean;
  catatan: string | null;
  diambilAt: string | null;
  alasanBatal: string | null;
  dibatalkanAt: string | null;
  createdBy: string;
  createdByName: string;
  createdByEmail: string;
  createdAt: string;
  updatedAt: string;
  [isi: string]: unknown;
}

/** The findings that were made from an inspection. */
export const temuanInspeksi = (state: State, id: string): Temuan[] =>
  [...state.temuan.values()].filter(({ inspeksiAsal }) => inspeksiAsal?.id === id);

const semuaPengukuran = ({ komponen, pengukuran }: InspeksiGardu) =>
  komponen ? komponen.flatMap((satu) => satu.pengukuran ?? []) : (pengukuran ?? []);

/** What follows from the components, as every answer has it. */
export function ringkasan(inspeksi: InspeksiGardu) {
  const { komponen, items } = inspeksi;
  const ukur = semuaPengukuran(inspeksi);
  const jumlahTemuan = komponen
    ? komponen.filter(({ kondisi }) => kondisi === 'TEMUAN').length
    : new Set(items.map((item) => item.komponen)).size;
  return {
    kondisi: jumlahTemuan > 0 ? 'TEMUAN' : 'BAIK',
    jumlahTemuan,
    tingkatTerburuk: ukur.length > 0 ? tingkatTerburuk(ukur.map(({ tingkat }) => tingkat)) : null,
    alat: [...new Set(ukur.map(({ alat }) => alat))],
    petugas: inspeksi.createdByName,
  };
}

export const terlihat = ({ user }: Pemanggil, inspeksi: InspeksiGardu): boolean =>
  inspeksi.createdBy === user.id || dalamLingkup(user, inspeksi);

/** The inspection, or a 404 also for one outside the caller's units. */
export function bukaInspeksi(call: Pemanggil, id: string): InspeksiGardu {
  const inspeksi = found(call.state.inspeksiGardu.get(id), 'Inspeksi gardu');
  return found(terlihat(call, inspeksi) ? inspeksi : undefined, 'Inspeksi gardu');
}
