import { normalizeError } from '@/shared/api/client';
import { SECOND_MS } from '@/shared/util/durasi';

import type { ItemTugas } from './tugas/item';
import { besar } from './tugas/status';

const WO_BERAKHIR = ['CLOSED', 'SELESAI', 'CANCELLED', 'BATAL'];

/** Whether work orders can be made of several tasks at once, this one among them. */
export const bisaBuatWoMassal = ({ sumber, statusAsli }: ItemTugas): boolean =>
  sumber === 'TEMUAN' && besar(statusAsli) === 'OPEN';

export const bisaBatalWoMassal = ({ sumber, statusAsli }: ItemTugas): boolean =>
  sumber === 'WO' && !WO_BERAKHIR.includes(besar(statusAsli));

export const bisaDipilihMassal = (item: ItemTugas): boolean => bisaBuatWoMassal(item) || bisaBatalWoMassal(item);

export type HasilMassal<Item> =
  | { item: Item; ok: true; kode: string | null }
  | { item: Item; ok: false; pesan: string };

/** Does the same to one item after the other. A failure never stops the run. */
export async function jalankanBerurutan<Item>(
  items: readonly Item[],
  aksi: (item: Item) => Promise<unknown>,
  padaKemajuan?: (selesai: number, total: number) => void,
): Promise<HasilMassal<Item>[]> {
  const hasil: HasilMassal<Item>[] = [];
  for (const item of items) {
    try {
      const jawaban = (await aksi(item)) as { kode?: string | null } | null | undefined;
      hasil.push({ item, ok: true, kode: jawaban?.kode || null });
    } catch (galat) {
      hasil.push({ item, ok: false, pesan: galat instanceof Error ? galat.message : String(galat) });
    }
    padaKemajuan?.(hasil.length, items.length);
  }
  return hasil;
}

/** So long a run may wait in all for answers that never come. Its sheet can't be closed before the end. */
const SABAR_MS = 45 * SECOND_MS;

/**
 * An action that fails at once for the rest of a run when the server has kept the user waiting too long, or when only his password is
 * missing: asked for after each item, it would come back as often as he puts it off.
 */
export function selamaDijawab<Item, Hasil>(aksi: (item: Item) => Promise<Hasil>): (item: Item) => Promise<Hasil> {
  let sia = 0;
  let tanpaSesi: Error | null = null;
  return async (item) => {
    if (tanpaSesi) throw tanpaSesi;
    if (sia >= SABAR_MS) throw new Error('belum dicoba — server tidak menjawab');
    const mulai = performance.now();
    try {
      return await aksi(item);
    } catch (galat) {
      if (!(galat instanceof Error)) throw galat;
      const { status, isNetworkError } = normalizeError(galat.cause);
      if (isNetworkError) sia += performance.now() - mulai;
      if (status === 401) tanpaSesi = galat;
      throw galat;
    }
  };
}

const MAKS_GAGAL = 5;

export interface RingkasanMassal {
  judul: string;
  pesan: string;
}

/** What the user is told after a run. `berhasil` follows the number of successes, such as "WO dibuat". */
export function ringkasHasilMassal(
  hasil: readonly HasilMassal<{ kode: string }>[],
  { berhasil, judulGagal }: { berhasil: string; judulGagal: string },
): RingkasanMassal {
  const gagal = hasil.flatMap((satu) => (satu.ok ? [] : `• ${satu.item.kode}: ${satu.pesan || 'gagal'}`));
  const jumlahBerhasil = hasil.length - gagal.length;
  if (gagal.length === 0) return { judul: `${jumlahBerhasil} ${berhasil}`, pesan: '' };
  const sisa = gagal.length - MAKS_GAGAL;
  return {
    judul: jumlahBerhasil > 0 ? `${jumlahBerhasil} ${berhasil}, ${gagal.length} gagal` : judulGagal,
    pesan: [...gagal.slice(0, MAKS_GAGAL), ...(sisa > 0 ? [`…dan ${sisa} lainnya`] : [])].join('\n'),
  };
}
