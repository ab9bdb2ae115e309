import { dalamRentang, type PeriodRange } from '@/shared/dashboard/periode';
import type { BarisRekap } from '@/shared/dashboard/rekap-filter';
import type { KartuTindakan, KelompokStatus } from '@/shared/dashboard/status-laporan';
import { fmtYmd } from '@/shared/util/hari';
import { ingatPerObjek } from '@/shared/util/ingat';
import { teksTerisi } from '@/shared/util/teks';
import { formatWita, toInstant } from '@/shared/util/wita';

import type { AsetGarduRequestRow } from '../rekaman';
import { WARNA_KARTU_DRAF, WARNA_STATUS } from '../warna';
import { bacaKolom } from './banding';
import { REQUEST_STATUSES, STATUS_LABEL_ID, type RequestStatus } from './model';

/** How many requests a dashboard reads at most. */
export const BATAS_PENGAJUAN = 5000;

export const TANPA_KODE = '(tanpa kode)';

export interface BarisPengajuan extends BarisRekap {
  id: string;
  idRequest: string | null;
  status: RequestStatus;
  kode: string;
  kodeGardu: string | null;
  ulp: string | null;
  penyulang: string | null;
  segmen: string | null;
  alamat: string | null;
  kapasitas: string | number | null;
  createdByName: string | null;
  rejectReason: string | null;
  createdAt: string | null;
}

/** The day on which a request was made, in the phone's own calendar. It is kept, and the headline figures need none. */
export const hariPengajuan = ingatPerObjek(({ createdAt }: BarisPengajuan): string | null => {
  const saat = toInstant(createdAt ?? NaN);
  return Number.isNaN(saat.getTime()) ? null : fmtYmd(saat);
});

/** The day of a time as the server wrote it. One that can't be read shows as it is. */
export function teksTanggal(waktu: string | null): string | null {
  if (!waktu) return null;
  return Number.isNaN(toInstant(waktu).getTime()) ? waktu.slice(0, 10) : formatWita(waktu);
}

/** A request as the dashboard and the list show it. */
export const keBarisRekap = ingatPerObjek((pengajuan: AsetGarduRequestRow): BarisPengajuan => {
  const teks = (kolom: string) => teksTerisi(bacaKolom(pengajuan.payload, kolom))?.trim() ?? null;
  const kapasitas = bacaKolom(pengajuan.payload, 'kapasitas');
  const kodeGardu = pengajuan.kodeGardu || teks('kodeGardu');
  return {
    id: pengajuan.id,
    idRequest: pengajuan.idRequest || null,
    status: pengajuan.status,
    kode: kodeGardu ?? TANPA_KODE,
    kodeGardu,
    up3: pengajuan.up3 ?? teks('up3'),
    ulp: pengajuan.ulp ?? teks('ulp'),
    penyulang: teks('penyulang'),
    zona: teks('zona'),
    segmen: teks('segmen'),
    alamat: teks('alamat'),
    kapasitas: typeof kapasitas === 'number' || typeof kapasitas === 'string' ? kapasitas : null,
    createdByName: pengajuan.submittedByName || pengajuan.submittedByEmail,
    rejectReason: pengajuan.rejectReason,
    createdAt: pengajuan.createdAt,
  };
});

const berstatus =
  (...termasuk: readonly RequestStatus[]) =>
  ({ status }: Pick<BarisPengajuan, 'status'>) =>
    termasuk.includes(status);

export const KARTU_TINDAKAN: readonly KartuTindakan<BarisPengajuan>[] = [
  {
    key: 'aksi:menunggu',
    label: STATUS_LABEL_ID.PENDING,
    keterangan: 'Termasuk revisi',
    warna: WARNA_STATUS.PENDING,
    cocok: berstatus('PENDING', 'REVISION'),
  },
  {
    key: 'aksi:ditolak',
    label: STATUS_LABEL_ID.REJECT,
    keterangan: 'Perlu diperbaiki',
    warna: WARNA_STATUS.REJECT,
    cocok: berstatus('REJECT'),
  },
  {
    key: 'aksi:draf',
    label: STATUS_LABEL_ID.DRAFT,
    keterangan: 'Belum dikirim',
    warna: WARNA_KARTU_DRAF,
    cocok: berstatus('DRAFT'),
  },
];

export const KELOMPOK_STATUS: readonly KelompokStatus<BarisPengajuan>[] = REQUEST_STATUSES.map((status) => ({
  key: `status:${status}`,
  label: status === 'PENDING' ? 'Menunggu' : STATUS_LABEL_ID[status],
  warna: WARNA_STATUS[status],
  cocok: berstatus(status),
}));

export const KELOMPOK_DISETUJUI = KELOMPOK_STATUS.at(-1)!;

/** The rows of a period. Without bounds these are all, also those without a day. */
export function dalamPeriode(rows: readonly BarisPengajuan[], rentang: PeriodRange): readonly BarisPengajuan[] {
  if (!rentang.from && !rentang.to) return rows;
  return rows.filter((row) => {
    const hari = hariPengajuan(row);
    return hari !== null && dalamRentang(hari, rentang);
  });
}

const nama = (nilai: string | null | undefined) => (nilai ?? '').trim().toUpperCase();

/** How many different substations and feeders the requests are about. */
export function ringkasPengajuan(rows: readonly BarisPengajuan[]) {
  const berbeda = (kolom: 'kodeGardu' | 'penyulang') =>
    new Set(rows.map((row) => nama(row[kolom])).filter(Boolean)).size;
  return {
    total: rows.length,
    disetujui: rows.filter(KELOMPOK_DISETUJUI.cocok).length,
    gardu: berbeda('kodeGardu'),
    penyulang: berbeda('penyulang'),
  };
}

export interface PengajuanTerbuka {
  id: string;
  status: RequestStatus;
}

/** Whether a request isn't done yet. */
const pengajuanTerbuka = (status: RequestStatus): boolean => status !== 'CLOSED';

/** For each substation its first open request. */
export function terbukaPerGardu(semua: readonly AsetGarduRequestRow[]): ReadonlyMap<string, PengajuanTerbuka> {
  const perGardu = new Map<string, PengajuanTerbuka>();
  for (const { id, status, targetAsetGarduId } of semua) {
    if (pengajuanTerbuka(status) && targetAsetGarduId && !perGardu.has(targetAsetGarduId)) {
      perGardu.set(targetAsetGarduId, { id, status });
    }
  }
  return perGardu;
}
