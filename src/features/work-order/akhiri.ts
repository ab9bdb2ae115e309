import { useMutation, useQueryClient, type QueryClient } from '@tanstack/react-query';

import { isServersVerdict } from '@/shared/api/http';
import { pesanTindakan } from '@/shared/auth/tanya-password';
import { useOnline } from '@/shared/network/net';

import { workOrderApi } from './api';
import { catatDihentikan } from './data/dihentikan';
import { ditolakServer, segarkanWorkOrder } from './kirim';
import { jalankanBerurutan, selamaDijawab, type HasilMassal } from './massal';

/** The server takes no shorter reason for a refusal or a cancellation. */
export const PANJANG_ALASAN = 3;

/** How a work order shows that it was ended so, and with which reason. */
const AKHIR = {
  batal: { status: 'CANCELLED', alasan: 'alasanBatal' },
  tolak: { status: 'DITOLAK', alasan: 'alasanTolak' },
} as const;

async function sudahBerakhir(aksi: keyof typeof AKHIR, id: string): Promise<boolean> {
  try {
    return (await workOrderApi.detail(id)).status === AKHIR[aksi].status;
  } catch (galat) {
    // Whoever has refused a work order may not see it any more.
    return isServersVerdict(galat, 403, 404);
  }
}

/** Cancels or refuses a work order. The server takes neither twice, so after a lost answer it refuses what it has done already. */
async function hentikan(aksi: keyof typeof AKHIR, id: string, alasan: string): Promise<void> {
  try {
    await workOrderApi[aksi](id, alasan, { isDone: () => sudahBerakhir(aksi, id) });
  } catch (galat) {
    const wo = ditolakServer(galat) ? await workOrderApi.detail(id).catch(() => null) : null;
    if (wo?.status !== AKHIR[aksi].status || wo[AKHIR[aksi].alasan] !== alasan) throw galat;
  }
}

/** Cancels one work order after the other. A failure is told in the server's own words. */
export function batalkanWorkOrder<Wo extends { id: string; kode: string }>(
  daftar: readonly Wo[],
  alasan: string,
  padaKemajuan: (selesai: number) => void,
): Promise<HasilMassal<Wo>[]> {
  const batalkan = async ({ id }: Wo) => {
    try {
      await hentikan('batal', id, alasan);
    } catch (galat) {
      throw new Error(pesanTindakan(galat) || 'gagal', { cause: galat });
    }
  };
  return jalankanBerurutan(daftar, selamaDijawab(batalkan), padaKemajuan);
}

interface Permintaan {
  id: string;
  alasan: string;
}

/** Refuses or cancels one work order, which the phone then offers no more, with or without a signal. */
export async function hentikanWorkOrder(
  jenis: keyof typeof AKHIR,
  { id, alasan }: Permintaan,
  queryClient: QueryClient,
): Promise<void> {
  await hentikan(jenis, id, alasan);
  await catatDihentikan([id], AKHIR[jenis].status, queryClient);
  // The user isn't kept waiting for the lists, which a thin line may never bring.
  void segarkanWorkOrder(queryClient);
}

/** An action on one work order that needs the server now. */
function useAksiWorkOrder(jenis: keyof typeof AKHIR, pesanOffline: string) {
  const online = useOnline();
  const queryClient = useQueryClient();
  const aksi = useMutation({
    mutationFn: (permintaan: Permintaan) =>
      online ? hentikanWorkOrder(jenis, permintaan, queryClient) : Promise.reject(new Error(pesanOffline)),
    networkMode: 'always',
  });
  return { ...aksi, online };
}

export const useBatalWorkOrder = () =>
  useAksiWorkOrder('batal', 'Tidak ada koneksi. Membatalkan Work Order hanya bisa saat online.');

export const useTolakWorkOrder = () =>
  useAksiWorkOrder('tolak', 'Tidak ada koneksi. Menolak Work Order hanya bisa saat online.');
