import { daftarAkunTersimpan } from '@/shared/auth/offline-auth';
import { getDb } from '@/shared/db/sqlite';

/** Work of another person that waits on this phone until they sign in again. */
export interface AntreanAkunLain {
  userId: string;
  nama: string | null;
  email: string | null;
  laporan: number;
  foto: number;
}

interface JumlahPerAkun {
  userId: string;
  jumlah: number;
}

const LAPORAN_PER_AKUN = `
  SELECT user_id AS userId, COUNT(*) AS jumlah FROM mutation_queue
  WHERE status IN ('pending', 'in_flight', 'failed_permanent') AND user_id <> ?
  GROUP BY user_id`;

const FOTO_PER_AKUN = `
  SELECT owner_user_id AS userId, COUNT(*) AS jumlah FROM foto_upload_queue
  WHERE status IN ('pending', 'in_progress', 'failed') AND owner_user_id <> ?
  GROUP BY owner_user_id`;

async function hitung(sql: string, userId: string): Promise<JumlahPerAkun[]> {
  try {
    return await getDb().all<JumlahPerAkun>(sql, [userId]);
  } catch {
    return [];
  }
}

/** The accounts with unsent work on this phone apart from the given one, the largest queue first. Never fails. */
export async function hitungAntreanAkunLain(userId: string | null): Promise<AntreanAkunLain[]> {
  const [laporan, foto] = await Promise.all([
    hitung(LAPORAN_PER_AKUN, userId ?? ''),
    hitung(FOTO_PER_AKUN, userId ?? ''),
  ]);
  const ids = [...new Set([...laporan, ...foto].map((baris) => baris.userId))];
  if (ids.length === 0) return [];

  const akun = await daftarAkunTersimpan().catch(() => []);
  const jumlahDari = (baris: JumlahPerAkun[], id: string) => baris.find((satu) => satu.userId === id)?.jumlah ?? 0;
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
