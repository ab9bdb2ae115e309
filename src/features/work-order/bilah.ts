import { aksiLanjutanWo, bolehBatal, bolehTolak, type LangkahLanjutanWo } from './aturan';
import type { LaporanMenunggu } from './data/laporan-menunggu';
import type { DetailWorkOrder } from './rekaman';

/** "antre" and "gagal-kirim" tell of a report that this phone has and the server doesn't. */
export type ButirBilahWo = LangkahLanjutanWo | { jenis: 'antre' | 'gagal-kirim' | 'tolak' | 'batal' };

/** What this phone has of a work order and the server doesn't. */
export interface BelumSampai {
  laporan: LaporanMenunggu;
  /** The correction of a report that was sent back. */
  koreksi: LaporanMenunggu;
}

/**
 * What the bar of a work order's screen offers this user. While a report of it is still on the phone, nobody may start it
 * again, refuse it or cancel it there, nor correct a report twice.
 */
export function bilahWo(
  wo: DetailWorkOrder,
  role: string | null | undefined,
  { laporan, koreksi }: BelumSampai,
): ButirBilahWo[] {
  const lanjutan = aksiLanjutanWo(wo, role);
  const [tolak, batal] = [bolehTolak(wo, role), bolehBatal(wo, role)];
  const baru = lanjutan?.jenis === 'mulai' || tolak || batal;
  const menunggu = lanjutan?.jenis === 'perbaiki' ? koreksi : baru ? laporan : 'tidak-ada';
  if (menunggu !== 'tidak-ada') return [{ jenis: menunggu === 'gagal' ? 'gagal-kirim' : 'antre' }];
  return [
    ...(tolak ? [{ jenis: 'tolak' } as const] : []),
    ...(batal ? [{ jenis: 'batal' } as const] : []),
    ...(lanjutan ? [lanjutan] : []),
  ];
}
