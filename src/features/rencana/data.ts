import { useQuery, useQueryClient } from '@tanstack/react-query';

import { normalizeError } from '@/shared/api/client';
import { isServersVerdict } from '@/shared/api/http';
import { BentrokError } from '@/shared/mutation-queue/bentrok-langsung';
import { useTerhubung } from '@/shared/network/net';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';

import { rencanaApi, type TanyaJendela } from './api';
import type { IsiRencana } from './isian';
import { ubahRencana } from './kirim';
import type { RencanaKerja } from './rekaman';

const QK_RENCANA = ['rencana-kerja'] as const;

export function useJendelaRencana(tanya: TanyaJendela) {
  const { from, to, pekerjaan = '', ulp = '' } = tanya;
  return useQuery({
    queryKey: [...QK_RENCANA, from, to, pekerjaan, ulp],
    queryFn: () => rencanaApi.jendela(tanya),
    enabled: useTerhubung(),
  });
}

const BELUM_PASTI =
  'Server tidak menjawab, jadi rencana ini belum pasti tersimpan. Periksa dulu kalendernya sebelum menyimpan lagi.';

const TANPA_KONEKSI = 'Menyimpan rencana butuh koneksi internet. Isian dibiarkan di layar ini.';

/** What the plan form saves. Without an id it makes a new plan. */
export interface FormulirRencana {
  id: string | null;
  /** The plan as the form was filled. After a clash it also has what others have just changed in the same fields. */
  awal: IsiRencana;
}

/** Saving and deleting. Each tells its failure by itself, and answers whether it has succeeded. */
export function useTulisRencana() {
  const queryClient = useQueryClient();
  // The message of a success must not wait for a reload that may never end.
  const perbarui = () => void queryClient.invalidateQueries({ queryKey: QK_RENCANA });

  const terhubung = useTerhubung();
  /** After a failure it answers the form's new `awal`. */
  const simpan = useSatuPerSatu(async ({ id, awal }: FormulirRencana, isi: IsiRencana): Promise<IsiRencana | true> => {
    if (!terhubung) {
      showDialog('Gagal menyimpan', TANPA_KONEKSI);
      return awal;
    }
    try {
      await (id === null ? rencanaApi.buat(isi) : ubahRencana(id, { dilihat: awal, isi }));
    } catch (failure) {
      const { status, message } = normalizeError(failure);
      // Without an answer the plan may exist already, and a second press would make it twice.
      const mungkinAda = id === null && (status === undefined || status >= 500);
      // A plan that somebody has deleted meanwhile is refused too.
      perbarui();
      showDialog('Gagal menyimpan', mungkinAda ? BELUM_PASTI : message);
      return failure instanceof BentrokError ? (failure.dilihat as IsiRencana) : awal;
    }
    perbarui();
    if (id === null) showDialog('Rencana dibuat', 'Rencana baru sudah masuk ke kalender.');
    else showDialog('Rencana diubah', 'Perubahannya sudah tersimpan.');
    return true;
  });

  const hapus = useSatuPerSatu(async ({ id }: RencanaKerja): Promise<boolean> => {
    try {
      await rencanaApi.hapus(id);
    } catch (failure) {
      // Somebody else has deleted the plan, or an earlier try did so without an answer.
      if (!isServersVerdict(failure, 404)) {
        showDialog('Gagal menghapus', normalizeError(failure).message);
        return false;
      }
    }
    perbarui();
    return true;
  });

  return { simpan, hapus };
}
