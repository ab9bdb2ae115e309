import { dalamLingkup } from '../../accounts/lingkup';
import { type Role } from '../../accounts/roles';
import { checkRole, found } from '../../core/checks';
import { Refusal } from '../../core/reply';
import { HARI, tanggalWita } from '../../demo/waktu';
import { type Pemanggil, periksaLingkup } from '../laporan/hak';
import { type BarisLaporan } from '../laporan/laporan';
import { type Pengukuran } from '../temuan/pengukuran';
import { type ItemTemuan, type Temuan } from '../temuan/temuan';

export type StatusSesi = 'AKTIF' | 'SELESAI' | 'DITUTUP_OTOMATIS' | 'DIBATALKAN';

/** One checked point of a patrol. */
export interface HasilRutin extends BarisLaporan {
  inspeksiId: string;
  urutan: number;
  kondisi: 'BAIK' | 'TEMUAN';
  penyulang: string | null;
  zona: string | null;
  segmen: string;
  tiangId: string | null;
  kodeTiang: string | null;
  objek: 'JARINGAN' | 'GARDU';
  asetGarduId: string | null;
  latitude: number | null;
  longitude: number | null;
  catatan: string | null;
  /** Those that the officer chose, and one for each measurement that isn't normal. */
  items: ItemTemuan[];
  diambilAt: string | null;
  pengukuran: Pengukuran[] | null;
  fotoUrl: string | null;
  fotoEvidenUrls: string[];
}

export interface SesiRutin {
  id: string;
  idLaporan: string;
  /** As it was last set. Read it with `statusKini`, since nobody writes that the days are over. */
  status: StatusSesi;
  sumber: 'HP' | 'WEB';
  tier: 1 | 2;
  alat: string[];
  up3: string;
  ulp: string;
  tanggalInspeksi: string;
  mulaiAt: string;
  selesaiAt: string | null;
  dilanjutkanAt: string | null;
  penyulangTujuan: string | null;
  zonaTujuan: string | null;
  segmenTujuan: string | null;
  catatan: string | null;
  alasanBatal: string | null;
  /** The findings that were cancelled with the session. */
  temuanDibatalkan: string[];
  hasil: HasilRutin[];
  createdBy: string;
  createdByName: string;
  createdAt: string;
  updatedAt: string;
}

export const PEMBUAT: readonly Role[] = [
  'ADMIN',
  'MANAGER_UP3',
  'TL_UP3',
  'MANAGER_ULP',
  'TL_ULP',
  'INSPEKSI',
  'INSPEKTOR',
  'KOORDINATOR',
];
const PENGELOLA: readonly Role[] = ['TL_ULP', 'TL_UP3', 'KOORDINATOR', 'ADMIN'];
export const PEMULIH: readonly Role[] = ['TL_ULP', 'TL_UP3', 'ADMIN'];

/** A session runs on its day and the two after it, and may go on for 60 days. */
const MASA_HARI = 3;
export const MUNDUR_HARI = 60;

export const selisihHari = (hari: string, sejak: string) => (Date.parse(hari) - Date.parse(sejak)) / HARI;

/** Whether a session's days were over at a moment. A patrol that is recorded afterwards has no such days. */
function lewatMasa({ sumber, tanggalInspeksi, dilanjutkanAt }: SesiRutin, saat: number): boolean {
  const dilanjutkan = dilanjutkanAt ? tanggalWita(Date.parse(dilanjutkanAt)) : '';
  const hariJalan = dilanjutkan > tanggalInspeksi ? dilanjutkan : tanggalInspeksi;
  return sumber === 'HP' && selisihHari(tanggalWita(saat), hariJalan) >= MASA_HARI;
}

export const statusKini = (sesi: SesiRutin, saat: number): StatusSesi =>
  sesi.status === 'AKTIF' && lewatMasa(sesi, saat) ? 'DITUTUP_OTOMATIS' : sesi.status;

/** The user's session of a tier that was running on their phone at a moment. */
export function sesiBerjalan({ state, user }: Pemanggil, tier: 1 | 2, saat: number): SesiRutin | undefined {
  return [...state.inspeksiRutin.values()].find(
    (sesi) =>
      sesi.createdBy === user.id && sesi.sumber === 'HP' && sesi.tier === tier && statusKini(sesi, saat) === 'AKTIF',
  );
}

/** The session, or a 404 also for one outside the caller's units. */
export function bukaSesi({ state, user }: Pemanggil, id: string): SesiRutin {
  const sesi = found(state.inspeksiRutin.get(id), 'Sesi inspeksi');
  const terlihat = sesi.createdBy === user.id || dalamLingkup(user, sesi);
  return found(terlihat ? sesi : undefined, 'Sesi inspeksi');
}

/** Opens a session for a change. Another officer's takes a managing role and a reason. */
export function bukaUntukDiubah(call: Pemanggil, id: string, alasan?: string | null) {
  const sesi = found(call.state.inspeksiRutin.get(id), 'Sesi inspeksi');
  const milikSendiri = sesi.createdBy === call.user.id;
  if (!milikSendiri) {
    periksaLingkup(call.user, sesi);
    checkRole(call.user, PENGELOLA);
    if ((alasan?.trim().length ?? 0) < 3) throw new Refusal(400, 'Alasan wajib diisi (minimal 3 huruf)');
  }
  return { sesi, milikSendiri };
}

export const adalahPengelola = ({ user }: Pemanggil) => PENGELOLA.includes(user.role);

export function temuanHasil({ state }: Pick<Pemanggil, 'state'>, ids: ReadonlySet<string>): Temuan[] {
  return [...state.temuan.values()].filter(({ inspeksiHasilId }) => inspeksiHasilId && ids.has(inspeksiHasilId));
}

/** A session's findings, also those of results that were removed since. */
export const temuanSesi = ({ state }: Pick<Pemanggil, 'state'>, { id }: SesiRutin) =>
  [...state.temuan.values()].filter(({ inspeksiAsal }) => inspeksiAsal?.id === id);
