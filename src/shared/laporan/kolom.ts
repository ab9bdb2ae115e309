import type { EksekusiP0, EksekusiRow } from '@/shared/schemas/eksekusi';
import type { KmsRow } from '@/shared/schemas/kms-row';
import type { LaporanModul, ModulKerja } from '@/shared/schemas/modul';
import type { PemeliharaanGardu } from '@/shared/schemas/pemeliharaan-gardu';
import type { PemeliharaanJtmr } from '@/shared/schemas/pemeliharaan-jtmr';
import type { PenebanganEkstra } from '@/shared/schemas/penebangan-ekstra';
import type { PengukuranGardu } from '@/shared/schemas/pengukuran-gardu';
import type { PenyeimbanganGardu } from '@/shared/schemas/penyeimbangan-gardu';

/** The record of each module that sends its own columns. */
interface RekamanModul {
  eksekusi_row: EksekusiRow;
  eksekusi_p0: EksekusiP0;
  kms_row: KmsRow;
  penebangan_ekstra: PenebanganEkstra;
  pemeliharaan_jtmr: PemeliharaanJtmr;
  pemeliharaan_gardu: PemeliharaanGardu;
  pengukuran_gardu: PengukuranGardu;
  penyeimbangan_gardu: PenyeimbanganGardu;
}

/** The members that a schema lists. Every record also admits others, and so would take a misspelt column. */
type Tercantum<Rekaman> = { [Nama in keyof Rekaman as string extends Nama ? never : Nama]?: Rekaman[Nama] };

/** The columns that a save of a module's report may name. */
export type KolomLaporan<Modul extends LaporanModul = LaporanModul> = Modul extends ModulKerja
  ? Tercantum<RekamanModul[Modul]>
  : object;

/** What screens show of a report while a save of it waits: its columns, or those in "laporan" beside its rows. */
export type LaporanOptimisticSnapshot<Modul extends LaporanModul = LaporanModul> =
  | KolomLaporan<Modul>
  | { laporan: KolomLaporan<Modul>; [rincian: string]: unknown };
