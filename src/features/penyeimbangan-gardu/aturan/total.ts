import { isSatuFasa } from '@/features/gardu/aturan/beban';
import { hitungUnbalancePra } from '@/features/gardu/aturan/unbalance';
import { fmtUkur, type BacaanUkur } from '@/features/pengukuran-gardu/aturan/fase';
import { totalUntukKirim, type TotalJurusan } from '@/features/pengukuran-gardu/aturan/jurusan';
import { tanpaGalatHitung } from '@/shared/util/angka';
import { angkaAtauNull } from '@/shared/util/nilai';

import { perSisi, sisiJurusan, type BarisBacaan, type PerSisi } from './sisi';

/** A direction with its readings as numbers. */
export interface JurusanSeimbang extends BarisBacaan {
  nomor: number;
  diseimbangkan?: boolean;
}

export type TotalSeimbang = PerSisi<TotalJurusan>;

interface SeimbangTersimpan {
  jurusan: readonly BarisBacaan[];
  total: TotalSeimbang;
}

/**
 * Currents add up, and of the voltages the lowest counts. The kVA is the sum of the directions' own. In an edit of `asli`, the
 * stored totals of a side stay until one of its readings changes them.
 */
export function hitungTotalSeimbang(
  jurusan: readonly BarisBacaan[],
  fasa: number | null,
  asli?: SeimbangTersimpan,
): TotalSeimbang {
  return perSisi((sisi) => {
    const satuSisi = (daftar: readonly BarisBacaan[]) => daftar.map((baris) => sisiJurusan(baris, sisi));
    const tersimpan = asli && { jurusan: satuSisi(asli.jurusan), total: asli.total[sisi] };
    return totalUntukKirim(satuSisi(jurusan), fasa, tersimpan);
  });
}

/** The totals as the server has worked them out. */
export function totalDariLaporan(laporan: BarisBacaan & { kvaSebelum?: unknown; kvaSesudah?: unknown }): TotalSeimbang {
  const kva = { sebelum: laporan.kvaSebelum, sesudah: laporan.kvaSesudah };
  return perSisi((sisi) => ({ ...sisiJurusan(laporan, sisi), kvaTotal: angkaAtauNull(kva[sisi]) }));
}

/** The unbalance in percent, before and after. It isn't judged with fewer than three phases. */
export function unbalancePerSisi(bacaan: PerSisi<BacaanUkur>, fasa: number | null): PerSisi<number | null> {
  return perSisi((sisi) => {
    const { r, s, t } = bacaan[sisi];
    return isSatuFasa(fasa) ? null : hitungUnbalancePra(r, s, t);
  });
}

export const keduaSisi = (baris: BarisBacaan) => perSisi((sisi) => sisiJurusan(baris, sisi));

/** How a reading has changed: "+20", "-3.5", or "—" when a side is missing. */
export function perubahanBacaan({ sebelum, sesudah }: PerSisi<number | null>): { teks: string; tanda: number | null } {
  if (sebelum === null || sesudah === null) return { teks: '—', tanda: null };
  const selisih = tanpaGalatHitung(sesudah - sebelum);
  const awalan = selisih > 0 ? '+' : selisih < 0 ? '-' : '';
  return { teks: awalan + fmtUkur(Math.abs(selisih)), tanda: Math.sign(selisih) };
}

export function catatanDiseimbangkan(jurusan: readonly JurusanSeimbang[]): string {
  const nomor = jurusan.filter(({ diseimbangkan }) => diseimbangkan === true).map((satu) => satu.nomor);
  return nomor.length > 0
    ? `• Diseimbangkan: Jurusan ${nomor.join(', ')}.`
    : '• Belum ada jurusan yang ditandai diseimbangkan.';
}
