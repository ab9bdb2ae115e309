import { aksiLanjutanWo, bolehBatal, bolehTolak, type LangkahLanjutanWo } from './aturan';
import type { LaporanMenunggu } from './data/laporan-menunggu';
import type { DetailWorkOrder } from './rekaman';

/** "antre" and "gagal-kirim" tell of a report that this phone has and the server doesn't. */
export type ButirBilahWo = LangkahLanjutanWo | { jenis: 'antre' | 'gagal-kirim' | 'tolak' | 'batal' };

/**
 * What the bar of a work order's screen offers this user. While a report of it is still on the phone, nobody may start it
 * again, refuse it or cancel it there.
 */
export function bilahWo(
  wo: DetailWorkOrder,
  role: string | null | undefined,
  laporanMenunggu: LaporanMenunggu,
): ButirBilahWo[] {
  const lanjutan = aksiLanjutanWo(wo, role);
  const [tolak, batal] = [bolehTolak(wo, role), bolehBatal(wo, role)];
  if (laporanMenunggu !== 'tidak-ada' && (lanjutan?.jenis === 'mulai' || tolak || batal)) {
    return [{ jenis: laporanMenunggu === 'gagal' ? 'gagal-kirim' : 'antre' }];
  }
  return [
    ...(tolak ? [{ jenis: 'tolak' } as const] : []),
    ...(batal ? [{ jenis: 'batal' } as const] : []),
    ...(lanjutan ? [lanjutan] : []),
  ];
}
