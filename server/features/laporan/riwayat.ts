import { type Account } from '../../accounts/accounts';
import { createHook } from '../../core/hook';
import { iso } from '../../demo/waktu';
import { type Pemanggil, type Terbuka } from './hak';
import { type Langkah, type Laporan, type StatusLaporan } from './laporan';

export interface PeristiwaLaporan extends Terbuka {
  /** The history's name for it ("create", "edit", "submit_new", "approve" and so on), or "delete". */
  action: string;
  /** Null for a new report. It equals `to` when the status did not change. */
  from: StatusLaporan | null;
  /** Null for a deleted report. */
  to: StatusLaporan | null;
  note: string | null;
}

/** Whether a report may move the work that it answers. A new one doesn't yet, nor does a draft that is thrown away. */
export const bisaMenggerakkan = ({ from, to }: Pick<PeristiwaLaporan, 'from' | 'to'>): boolean =>
  from !== null && (from !== 'DRAFT' || to !== null);

/**
 * Tells other features what happened to a report, after it was applied. They listen with an entry in their own list:
 * `peristiwaLaporan.add(({ laporan, from, to }, { state, user }) => …)`. A listener must not throw.
 */
export const peristiwaLaporan = createHook<(peristiwa: PeristiwaLaporan, call: Pemanggil) => void>();

export function kabarkan(call: Pemanggil, peristiwa: PeristiwaLaporan) {
  for (const dengar of peristiwaLaporan.all(call)) dengar(peristiwa, call);
}

export type Petugas = Pick<Account, 'id' | 'name' | 'email' | 'role'>;

interface Berriwayat<Status> {
  status: Status;
  updatedAt: string;
  workflowHistory: Langkah<Status>[];
}

export interface Catatan<Status = StatusLaporan> {
  action: string;
  via: 'mobile' | 'mobile-offline' | 'api';
  /** The status stays when left out. */
  to?: Status;
  note?: string | null;
}

/** Adds an entry to a record's history, and gives the record its new status and version. */
export function tambahLangkah<Status>(
  rekaman: Berriwayat<Status>,
  { action, via, to = rekaman.status, note = null }: Catatan<Status>,
  { oleh, saat }: { oleh: Petugas; saat: number },
): Langkah<Status> {
  const riwayat = rekaman.workflowHistory;
  const isPertama = riwayat.length === 0;
  // Two changes in one millisecond, or under a test's stopped clock, must still be two versions.
  const at = iso(isPertama ? saat : Math.max(saat, Date.parse(rekaman.updatedAt) + 1));
  const langkah = {
    seq: riwayat.length + 1,
    action,
    via,
    at,
    by: oleh.id,
    byName: oleh.name,
    byEmail: oleh.email,
    byRole: oleh.role,
    from: isPertama ? null : rekaman.status,
    to,
    note,
  };
  riwayat.push(langkah);
  rekaman.status = to;
  rekaman.updatedAt = at;
  return langkah;
}

/** When a record got its present status. Its `updatedAt` also moves with corrections. */
export const berstatusSejak = <Status>({ workflowHistory }: Pick<Berriwayat<Status>, 'workflowHistory'>): string =>
  workflowHistory.filter(({ from, to }) => from !== to).at(-1)?.at ?? '';

/** The number of the report that has closed some work. The last automatic step of its history names it. */
export const penutup = <Status>({ status, workflowHistory }: Berriwayat<Status>) =>
  status === 'CLOSED' ? workflowHistory.filter(({ action }) => action === 'auto_transition').at(-1)?.note : undefined;

/** Whether some work has its status from this report. */
export function digerakkan<Status>({ workflowHistory }: Berriwayat<Status>, { idLaporan }: Laporan): boolean {
  const otomatis = ({ action }: Langkah<Status>) => action === 'auto_transition';
  const terakhir = workflowHistory.filter((langkah) => otomatis(langkah) || langkah.from !== langkah.to).at(-1);
  return !!terakhir && otomatis(terakhir) && terakhir.note === idLaporan;
}

interface Jawaban<Status> {
  laporan: Laporan;
  /** What the report's present status makes of the work. */
  status: Status;
  /** All reports that answer the work now. */
  semua: readonly Laporan[];
}

const DIPERIKSA: readonly unknown[] = ['PENDING', 'REVISION'];

/**
 * Lets a finding or a work order follow a report that answers it. An approved report closes it until that very report is
 * reopened. A second one, of a crew that had no signal, changes nothing meanwhile, and keeps it closed if it was approved too.
 * While another report waits for its approval, only an approval changes anything.
 */
export function ikutiLaporan<Status>(
  pekerjaan: Berriwayat<Status | 'CLOSED'>,
  { laporan, status, semua }: Jawaban<Status>,
  siapa: { oleh: Petugas; saat: number },
): void {
  const lainnya = semua.filter(({ id }) => id !== laporan.id);
  const catat = (to: Status | 'CLOSED', { idLaporan }: Laporan) =>
    tambahLangkah(pekerjaan, { action: 'auto_transition', to, note: idLaporan, via: 'api' }, siapa);
  if (pekerjaan.status === 'CLOSED') {
    if (penutup(pekerjaan) !== laporan.idLaporan) return;
    const lain = lainnya.find((satu) => satu.status === 'CLOSED');
    if (lain) {
      catat('CLOSED', lain);
      return;
    }
  }
  const lainMenunggu = DIPERIKSA.includes(pekerjaan.status) && lainnya.some((satu) => DIPERIKSA.includes(satu.status));
  if (status !== pekerjaan.status && (status === 'CLOSED' || !lainMenunggu)) catat(status, laporan);
}

/** Ends every change of a report: writes its history and tells the listeners. */
export function catat(call: Pemanggil, terbuka: Terbuka, catatan: Catatan) {
  const { action, from, to, note } = tambahLangkah(terbuka.laporan, catatan, { oleh: call.user, saat: call.now() });
  kabarkan(call, { ...terbuka, action, from, to, note });
}
