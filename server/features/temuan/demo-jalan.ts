import { type Role } from '../../accounts/roles';
import { HARI, JAM } from '../../demo/waktu';
import { type Petugas, tambahLangkah } from '../laporan/riwayat';
import { type Temuan } from './temuan';

/** For how many days a defect waits until it is mended, by its priority. */
const DITANGANI_HARI: Record<string, number> = { P0: 1.5, P1: 6, P2: 15, P3: 30 };
/** One in so many of the mildest is put off for months. */
const DITUNDA = 3;
const DITUNDA_HARI = 130;

/** How a finding that no report answers was closed. */
const DIKERJAKAN = 'Selesai dikerjakan regu piket, kondisi sudah normal.';

function lamaTangani({ items }: Temuan, urutan: number): number {
  const prioritas = items.map((item) => item.prioritas ?? 'P2').sort()[0] ?? 'P2';
  return prioritas === 'P3' && urutan % DITUNDA === 0 ? DITUNDA_HARI : DITANGANI_HARI[prioritas]!;
}

/** Who mends it: the crews that cut trees and the service crews in turn, or the builders. */
function pelaksana({ klasifikasi, objek }: Temuan, urutan: number): Role {
  if (klasifikasi !== 'VEGETASI' || objek === 'GARDU') return 'HAR_KONSTRUKSI';
  return urutan % 2 === 0 ? 'HAR_ROW' : 'YANTEK';
}

/** Closes a finding that no report answers. */
export function selesaikan(temuan: Temuan, catatan: { oleh: Petugas; saat: number }) {
  tambahLangkah(temuan, { action: 'approve', via: 'api', to: 'CLOSED', note: DIKERJAKAN }, catatan);
}

/**
 * Takes a new demo finding as far as its age suggests: one that is old enough is mended, and of the others one in four is
 * handed out, if it has a photo for its crew. What waits for an approval or was sent back comes from a report, and isn't made here.
 */
export function jalani(
  temuan: Temuan,
  { urutan, pemimpin, sekarang }: { urutan: number; pemimpin: Petugas; sekarang: number },
) {
  const saat = Date.parse(temuan.createdAt);
  const selesai = saat + lamaTangani(temuan, urutan) * HARI;
  if (selesai < sekarang) selesaikan(temuan, { oleh: pemimpin, saat: selesai });
  else if (urutan % 4 === 0 && saat + JAM < sekarang && (temuan.fotoUrls as string[]).length > 0) {
    temuan.delegatedToRole = pelaksana(temuan, Math.floor(urutan / 4));
    tambahLangkah(temuan, { action: 'delegate', via: 'mobile', to: 'DELEGASI' }, { oleh: pemimpin, saat: saat + JAM });
  }
}

/** Most defects are mild. */
export function pilihCacat<Cacat extends { prioritas: string }>(
  calon: readonly Cacat[],
  pilih: (calon: readonly Cacat[]) => Cacat,
): Cacat {
  const [satu, lain] = [pilih(calon), pilih(calon)];
  return satu.prioritas > lain.prioritas ? satu : lain;
}
