import { useQuery, useQueryClient } from '@tanstack/react-query';

import { isServersVerdict } from '@/shared/api/http';
import { pesanTindakan } from '@/shared/auth/tanya-password';
import { useTerhubung } from '@/shared/network/net';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';

import { rencanaApi, type TanyaJendela } from './api';
import { hapusRencana, simpanRencana, type FormulirRencana } from './kirim';
import { QK_RENCANA } from './kunci';
import type { JendelaRencana, RencanaKerja } from './rekaman';

export function useJendelaRencana(tanya: TanyaJendela) {
  const { from, to, pekerjaan = '', ulp = '' } = tanya;
  return useQuery({
    queryKey: [...QK_RENCANA, from, to, pekerjaan, ulp],
    queryFn: () => rencanaApi.jendela(tanya),
    enabled: useTerhubung(),
  });
}

const TANPA_KONEKSI = 'Menyimpan rencana butuh koneksi internet. Isian dibiarkan di layar ini.';

/** Saving and deleting. Each tells its failure by itself, and answers whether it has succeeded. */
export function useTulisRencana() {
  const queryClient = useQueryClient();
  // The message of a success must not wait for a reload that may never end.
  const perbarui = () => void queryClient.invalidateQueries({ queryKey: QK_RENCANA });

  const terhubung = useTerhubung();
  /** After a failure it answers the form as the next save needs it. */
  const simpan = useSatuPerSatu(
    async (...[formulir, isi, saatKirim]: Parameters<typeof simpanRencana>): Promise<FormulirRencana | true> => {
      if (!terhubung) {
        showDialog('Gagal menyimpan', TANPA_KONEKSI);
        return formulir;
      }
      const gagal = await simpanRencana(formulir, isi, saatKirim);
      // Also after a failure: somebody may have deleted the plan meanwhile.
      perbarui();
      if (gagal) {
        showDialog('Gagal menyimpan', gagal.pesan);
        return gagal.formulir;
      }
      if (formulir.id === null) showDialog('Rencana dibuat', 'Rencana baru sudah masuk ke kalender.');
      else showDialog('Rencana diubah', 'Perubahannya sudah tersimpan.');
      return true;
    },
  );

  const hapus = useSatuPerSatu(async (rencana: RencanaKerja): Promise<boolean> => {
    try {
      await hapusRencana(rencana);
    } catch (failure) {
      // Somebody else has deleted the plan, or an earlier try did so without an answer.
      if (!isServersVerdict(failure, 404)) {
        showDialog('Gagal menghapus', pesanTindakan(failure));
        return false;
      }
    } finally {
      // Also after a failure: only the answer may have been lost.
      perbarui();
    }
    // On a weak signal the calendar is read again only after many seconds, and he would delete the plan once more.
    queryClient.setQueriesData<JendelaRencana>(
      { queryKey: QK_RENCANA },
      (lama) => lama && { ...lama, rencana: lama.rencana.filter(({ id }) => id !== rencana.id) },
    );
    return true;
  });

  return { simpan, hapus };
}
