import { KotakPesan } from '@/shared/ui/KotakPesan';
import { formatWita } from '@/shared/util/wita';

export interface AsalBuku {
  /** When the phone's copy that is shown was made; null for a fresh answer. */
  salinanDari: number | null;
  berjalan: boolean;
  galat: unknown;
}

export const waktuSalinan = (disimpan: number): string => `${formatWita(disimpan, { withTime: true })} WITA`;

/** Says when figures aren't fresh. While a request runs, its answer is about to replace them. */
export function Catatan({ salinanDari, berjalan, galat }: AsalBuku) {
  if (berjalan) return null;
  if (salinanDari !== null) {
    return (
      <KotakPesan nada="pending" pesan={`Tanpa koneksi atau gagal memuat. Data per ${waktuSalinan(salinanDari)}.`} />
    );
  }
  if (!galat) return null;
  return <KotakPesan nada="pending" pesan="Gagal memperbarui — angka di bawah dari pemuatan sebelumnya." />;
}
