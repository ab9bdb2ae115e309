import { useQuery, type QueryClient } from '@tanstack/react-query';

import { apiClient } from '@/shared/api/client';
import { jawabanBerdaftar } from '@/shared/api/daftar-jawaban';
import { MINUTE_MS } from '@/shared/util/durasi';

import type { PayloadBuatWoGardu } from '../buat/isian';
import { bacaDaftarUsulan, type AwalBuatWo, type DaftarUsulanWo, type UsulanWo } from './aturan';

export const QK_USULAN_WO = ['work-order', 'usulan'] as const;

export const usulanWoApi = {
  daftar: async (): Promise<DaftarUsulanWo> =>
    bacaDaftarUsulan(jawabanBerdaftar((await apiClient.get('/api/work-order/usulan')).data, 'rows')),

  /** Hides a proposal until the substation is measured again. */
  async abaikan({ kunci, gardu, modul, paket }: UsulanWo, alasan?: string): Promise<void> {
    const isi = { asetGarduId: gardu.id, modul, idLaporan: paket, alasan: alasan?.trim() || null };
    const isDone = async () => (await usulanWoApi.daftar()).rows.every((satu) => satu.kunci !== kunci);
    await apiClient.post('/api/work-order/usulan/abaikan', isi, { isDone });
  },
};

/**
 * Of the work that a form would give out, the codes of the substations for which it was proposed and is no more: a colleague has
 * given it out, or dismissed it. None when the server can't be asked.
 */
export async function usulanYangHilang(
  usulan: AwalBuatWo | null,
  { modul, asetGarduIds }: PayloadBuatWoGardu,
): Promise<string[]> {
  if (usulan?.modul !== modul) return [];
  const kini = await usulanWoApi.daftar().catch(() => null);
  const masihAda = (id: string) => kini?.rows.some((satu) => satu.modul === modul && satu.gardu.id === id) ?? true;
  return usulan.gardu.filter(({ id }) => asetGarduIds.includes(id) && !masihAda(id)).map(({ kodeGardu }) => kodeGardu);
}

/** Takes out a proposal that was just dismissed. On a weak signal the list is read again only after many seconds. */
export function keluarkanUsulan(queryClient: QueryClient, { kunci }: UsulanWo): void {
  const tanpa = (lama?: DaftarUsulanWo) => lama && { ...lama, rows: lama.rows.filter((satu) => satu.kunci !== kunci) };
  queryClient.setQueryData<DaftarUsulanWo>(QK_USULAN_WO, tanpa);
  void queryClient.invalidateQueries({ queryKey: QK_USULAN_WO });
}

/** The proposals, for their screen and for the card that leads there. */
export const useUsulanWo = () =>
  useQuery({
    queryKey: QK_USULAN_WO,
    queryFn: usulanWoApi.daftar,
    staleTime: MINUTE_MS,
    retry: false,
    refetchOnReconnect: false,
  });
