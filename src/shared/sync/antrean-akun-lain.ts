import { daftarAkunTersimpan } from '@/shared/auth/offline-auth';
import { countFotosOfOthers } from '@/shared/foto-queue/queue/hitung';
import { countMutationsOfOthers } from '@/shared/mutation-queue/queue/hitung';

/** Work of another person that waits on this phone until they sign in again. */
export interface AntreanAkunLain {
  userId: string;
  nama: string | null;
  email: string | null;
  laporan: number;
  foto: number;
}

/** The accounts with unsent work on this phone apart from the given one, the largest queue first. Never fails. */
export async function hitungAntreanAkunLain(userId: string | null): Promise<AntreanAkunLain[]> {
  const [laporan, foto] = await Promise.all([
    countMutationsOfOthers(userId ?? '').catch(() => []),
    countFotosOfOthers(userId ?? '').catch(() => []),
  ]);
  const ids = [...new Set([...laporan, ...foto].map((baris) => baris.userId))];
  if (ids.length === 0) return [];

  const akun = await daftarAkunTersimpan().catch(() => []);
  const jumlahDari = (baris: typeof laporan, id: string) => baris.find((satu) => satu.userId === id)?.count ?? 0;
  return ids
    .map((id) => {
      const dikenal = akun.find((satu) => satu.id === id);
      return {
        userId: id,
        nama: dikenal?.name ?? null,
        email: dikenal?.email ?? null,
        laporan: jumlahDari(laporan, id),
        foto: jumlahDari(foto, id),
      };
    })
    .sort((a, b) => b.laporan + b.foto - (a.laporan + a.foto));
}

/** Such as "3 laporan · 2 foto". */
export function ringkasJumlah({ laporan, foto }: AntreanAkunLain): string {
  return [laporan > 0 && `${laporan} laporan`, foto > 0 && `${foto} foto`].filter(Boolean).join(' · ');
}
