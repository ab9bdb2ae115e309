import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { teksAtauNull } from '@/shared/util/nilai';

import { menjawab, pekerjaanTugas, type Pekerjaan } from './dijawab';
import type { ItemTugas } from './item';
import { STATUS_TAMPIL_DIPERIKSA, statusTampilDari, type StatusTampil, type SumberTugas } from './status';

const BELUM_DILAPORKAN = ['PERLU_DITUGASKAN', 'DITUGASKAN', 'DIKERJAKAN'] as const;

/**
 * By what has become of a report, how far its task can have been until then. A new report doesn't reopen a task that a
 * colleague has reported, but one that is withdrawn reopens its own.
 */
const SEBELUM = {
  DRAFT: BELUM_DILAPORKAN,
  DITARIK: [...BELUM_DILAPORKAN, ...STATUS_TAMPIL_DIPERIKSA],
  PENDING: BELUM_DILAPORKAN,
  REJECT: STATUS_TAMPIL_DIPERIKSA,
  REVISION: ['DIKEMBALIKAN'],
  CLOSED: STATUS_TAMPIL_DIPERIKSA,
} as const satisfies Record<string, readonly StatusTampil[]>;
export type KabarLaporan = keyof typeof SEBELUM;

/** What has become of a report that was moved to this status. Only a withdrawal leads back to a draft. */
export function kabarDariStatus(status: unknown): KabarLaporan | null {
  if (status === 'DRAFT') return 'DITARIK';
  return typeof status === 'string' && Object.hasOwn(SEBELUM, status) ? (status as KabarLaporan) : null;
}

/** A report with the work that it answers. */
export interface LaporanTugas extends Required<Pekerjaan> {
  id: string;
  kabar: KabarLaporan;
  /** As far as the phone has it. */
  rekaman: PlainObject | null;
}

const statusDariKabar = (kabar: KabarLaporan) => (kabar === 'DITARIK' ? 'DRAFT' : kabar);

/** The statuses of a task after its report. Null for a task that is known to be elsewhere. */
function sesudahLaporan(sumber: SumberTugas, status: unknown, kabar: KabarLaporan) {
  const kini = statusTampilDari(sumber, teksAtauNull(status));
  const sebelum: readonly StatusTampil[] = SEBELUM[kabar];
  if (kini && !sebelum.includes(kini)) return null;
  const statusLaporan = statusDariKabar(kabar);
  if (statusLaporan !== 'DRAFT') {
    return { status: statusLaporan, statusLaporan, statusTampil: statusTampilDari(sumber, statusLaporan) };
  }
  return {
    status: sumber === 'TEMUAN' ? 'ON_PROGRESS' : 'DELEGASI',
    statusLaporan,
    statusTampil: 'DIKERJAKAN',
  } as const;
}

/** A task as it is after this report. The same object for one that the report doesn't answer. */
export function tugasDenganLaporan(item: ItemTugas, laporan: LaporanTugas): ItemTugas {
  const milik = menjawab(laporan, pekerjaanTugas(item));
  const baru = milik ? sesudahLaporan(item.sumber, item.statusAsli, laporan.kabar) : null;
  if (!baru) return item;
  const { status: statusAsli, statusLaporan } = baru;
  return { ...item, statusAsli, statusLaporan, statusTampil: baru.statusTampil ?? item.statusTampil };
}

export const tugasDenganSemuaLaporan = (items: ItemTugas[], semua: readonly LaporanTugas[]): ItemTugas[] =>
  semua.reduce((hasil, laporan) => hasil.map((item) => tugasDenganLaporan(item, laporan)), items);

/** A work order's reports with this one as it is now. One without a number yet would only show its id. */
function denganTertaut(tertaut: readonly unknown[], { id, rekaman }: LaporanTugas, status: string): unknown[] {
  const ini = (satu: unknown) => isPlainObject(satu) && satu.id === id;
  if (tertaut.some(ini)) return tertaut.map((satu) => (ini(satu) ? { ...(satu as PlainObject), status } : satu));
  const { idLaporan, tanggal, createdByName } = rekaman ?? {};
  return idLaporan ? [...tertaut, { id, idLaporan, tanggal, createdByName, status }] : [...tertaut];
}

const berhenti = (sumber: SumberTugas, { status }: PlainObject) =>
  sumber === 'WO' && statusTampilDari(sumber, teksAtauNull(status)) === 'DITOLAK_BATAL';

/** What a report changes about the record of its work order or finding. Null when that is known to be elsewhere. */
export function perubahanRekaman(sumber: SumberTugas, rekaman: PlainObject, laporan: LaporanTugas): object | null {
  const baru = sesudahLaporan(sumber, rekaman.status, laporan.kabar);
  // A work order that was refused or cancelled meanwhile stays so, but has its report.
  if (!baru && berhenti(sumber, rekaman)) return { statusLaporan: statusDariKabar(laporan.kabar) };
  if (!baru) return null;
  const { status, statusLaporan } = baru;
  if (sumber === 'TEMUAN') return { status };
  const tertaut = rekaman.laporan;
  return {
    status,
    statusLaporan,
    ...(Array.isArray(tertaut) && { laporan: denganTertaut(tertaut, laporan, statusLaporan) }),
  };
}
