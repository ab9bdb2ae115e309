import { type Account } from '../../accounts/accounts';
import { dalamLingkup } from '../../accounts/lingkup';
import { PENGAWAS, type Role } from '../../accounts/roles';
import { bagiPer } from '../../core/kelompok';
import { type State } from '../../core/state';
import { tanggalWita } from '../../demo/waktu';
import { cariKeluarga, modulDari, type NamaKeluarga } from '../laporan/keluarga';
import { type Langkah, type Laporan, type StatusLaporan } from '../laporan/laporan';
import { berstatusSejak, penutup } from '../laporan/riwayat';
import { type Temuan } from '../temuan/temuan';

export type StatusWorkOrder = 'DELEGASI' | 'DITOLAK' | 'CANCELLED' | Exclude<StatusLaporan, 'DRAFT'>;

/** The kinds of work, by the family of the report that carries it out, as the outbox names it. */
export const JENIS_WO = {
  pemeliharaan_gardu: { label: 'Pemeliharaan Gardu', penerima: ['HAR_KONSTRUKSI'], jaringan: false },
  penyeimbangan_gardu: { label: 'Penyeimbangan Gardu', penerima: ['HAR_KONSTRUKSI'], jaringan: false },
  pengukuran_gardu: { label: 'Pengukuran Gardu', penerima: ['HAR_KONSTRUKSI', 'YANTEK', 'INSPEKSI'], jaringan: false },
  eksekusi_row: { label: 'Eksekusi ROW', penerima: ['HAR_ROW'], jaringan: true },
  eksekusi_p0: { label: 'Eksekusi P0', penerima: ['YANTEK'], jaringan: true },
  pemeliharaan_jtmr: { label: 'Pemeliharaan JTM/R', penerima: ['HAR_KONSTRUKSI', 'YANTEK'], jaringan: true },
} satisfies Record<string, { label: string; penerima: Role[]; jaringan: boolean }>;
export type ModulWo = keyof typeof JENIS_WO;
export const MODUL_WO = Object.keys(JENIS_WO) as [ModulWo, ...ModulWo[]];

export const penerimaJenis = (modul: ModulWo): readonly Role[] => JENIS_WO[modul].penerima;

/** The kinds that a finding of this class can lead to. */
export function jenisUntukTemuan({ klasifikasi, objek }: Temuan): readonly ModulWo[] {
  if (objek === 'GARDU') return ['pemeliharaan_gardu'];
  return klasifikasi === 'VEGETASI' ? ['eksekusi_row', 'eksekusi_p0'] : ['pemeliharaan_jtmr'];
}

/**
 * Whether this kind of report mends a finding: one that it can lead to, or that a crew was asked for before somebody gave the
 * finding another class.
 */
export function menjawabTemuan({ workOrder }: State, temuan: Temuan, nama: NamaKeluarga): boolean {
  const dicari = modulDari(nama);
  const diminta = ({ temuanId, modul, status }: WorkOrder) =>
    temuanId === temuan.id && modul === dicari && status !== 'CANCELLED';
  return jenisUntukTemuan(temuan).some((modul) => modul === dicari) || [...workOrder.values()].some(diminta);
}

/** Who reads the lists of work orders. */
export const PEMBACA_WO: readonly Role[] = [
  ...PENGAWAS,
  ...Object.values(JENIS_WO).flatMap(({ penerima }) => penerima),
];

/** Who gives work orders out and takes them back. */
export const PENUGAS: readonly Role[] = ['TL_ULP', 'TL_UP3', 'KOORDINATOR', 'ADMIN'];

/** A team lead's order to one role: make this report on this substation, or about this finding. */
export interface WorkOrder {
  id: string;
  kode: string;
  modul: ModulWo;
  status: StatusWorkOrder;
  asetGarduId: string | null;
  temuanId: string | null;
  kodeGardu: string | null;
  up3: string | null;
  ulp: string | null;
  /** Of work for a service crew, null means every sub-ULP. */
  subUlp: string | null;
  peranPenerima: Role;
  catatan: string;
  /** A day in WITA. */
  tenggat: string | null;
  prioritas: 'NORMAL' | 'TINGGI' | 'DARURAT';
  pekerjaan: Record<string, string | number | null>[];
  fotoRujukanUrls: string[];
  createdBy: string;
  createdAt: string;
  updatedAt: string;
  workflowHistory: Langkah<StatusWorkOrder>[];
  [isi: string]: unknown;
}

/** Whether nothing more can come of it. One that an officer has refused still has to be cancelled. */
const sudahBerakhir = ({ status }: WorkOrder) => status === 'CLOSED' || status === 'CANCELLED';

export const masihBerjalan = (wo: WorkOrder) => !sudahBerakhir(wo) && wo.status !== 'DITOLAK';

export const terlambat = (wo: WorkOrder, sekarang: number) =>
  masihBerjalan(wo) && wo.tenggat !== null && wo.tenggat < tanggalWita(sekarang);

/** The active accounts that a work order reaches. */
export function penerimaAktif({ accounts }: State, wo: WorkOrder): Account[] {
  return [...accounts.values()].filter(
    (user) => user.isActive && user.role === wo.peranPenerima && dalamLingkup(user, wo),
  );
}

/** Whether a report that names a work order is on its substation. Some reports know that only by its code. */
const diGardunya =
  ({ asetGarduId, kodeGardu }: WorkOrder) =>
  (laporan: Laporan): boolean =>
    !asetGarduId || (laporan.asetGarduId ? laporan.asetGarduId === asetGarduId : laporan.kodeGardu === kodeGardu);

/** Whether a report does what a work order asks for: the same kind of work on the same substation, or any that mends its finding. */
export function menjawabWo(
  state: State,
  wo: WorkOrder,
  { nama, laporan }: { nama: NamaKeluarga; laporan: Laporan },
): boolean {
  const temuan = state.temuan.get(wo.temuanId ?? '');
  const sejenis = temuan ? menjawabTemuan(state, temuan, nama) : wo.modul === modulDari(nama);
  return sejenis && (laporan.workOrderId !== wo.id || diGardunya(wo)(laporan));
}

/**
 * Finds the reports that answer a work order. One on a substation names the work order, one about a finding only the
 * finding: where that was opened again, its approved report belongs to an earlier work order. Make it once for many work
 * orders: it goes through each family of reports once.
 */
export function pencariLaporan({ laporan }: State): (wo: WorkOrder) => Laporan[] {
  const perModul = new Map<ModulWo, Map<unknown, Laporan[]>>();
  function kumpulkan(modul: ModulWo): Map<unknown, Laporan[]> {
    const semua = [...laporan[cariKeluarga(modul)!].values()];
    const perTautan = bagiPer<unknown, Laporan>(semua, ({ workOrderId, temuanId }) => workOrderId ?? temuanId);
    perModul.set(modul, perTautan);
    return perTautan;
  }
  return (wo) => {
    const { id, modul, temuanId, status, createdAt } = wo;
    const perTautan = perModul.get(modul) ?? kumpulkan(modul);
    const temuan = (temuanId && status !== 'CANCELLED' && perTautan.get(temuanId)) || [];
    return (
      perTautan.get(id)?.filter(diGardunya(wo)) ??
      temuan.filter((satu) => satu.status !== 'CLOSED' || berstatusSejak(satu) > createdAt)
    );
  };
}

/** The live work order of a finding. */
export function woTemuan({ workOrder }: State, temuanId: unknown): WorkOrder | undefined {
  if (typeof temuanId !== 'string') return undefined;
  return [...workOrder.values()].find((wo) => wo.temuanId === temuanId && !sudahBerakhir(wo));
}

/** The work order that a report about a finding answers: the live one, or else the one that it has closed. */
export function woDijawab(state: State, { temuanId, idLaporan }: Laporan, disetujui: boolean): WorkOrder | undefined {
  const berjalan = woTemuan(state, temuanId);
  if (berjalan || !disetujui) return berjalan;
  return [...state.workOrder.values()].find((wo) => wo.temuanId === temuanId && penutup(wo) === idLaporan);
}
