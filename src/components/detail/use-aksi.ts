import type { Href } from 'expo-router';
import { useEffect, useState } from 'react';

import { isServersVerdict } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { describeSaveFailure } from '@/shared/form/failure';
import type { LaporanActionResult } from '@/shared/laporan/aksi';
import { describeOwnAction, showResult } from '@/shared/laporan/pesan-aksi';
import { ternyataSampai } from '@/shared/laporan/putusan';
import type { Laporan } from '@/shared/laporan/rekaman';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { hapticError } from '@/shared/ui/haptics';
import { goBack } from '@/shared/ui/header/go-back';
import { useMasihDiSini } from '@/shared/ui/use-masih-di-sini';
import { gabungTeks } from '@/shared/util/teks';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';

export interface KeadaanAksi {
  sibuk: boolean;
  /** Why the last action failed, in words for the user. */
  galat: string | null;
  tutupGalat: () => void;
}

interface Penjaga extends KeadaanAksi {
  /** Answers undefined when the work has failed, or wasn't started because other work is running. Never rejects. */
  jalankanAman: <Hasil>(kerja: () => Promise<Hasil>) => Promise<Hasil | undefined>;
  /** Tells how an action has ended. */
  kabarkanHasil: (hasil: LaporanActionResult, sukses: string) => void;
  /** Tells that the record is deleted. "OK" leads to the list. To be called while the record is still drawn. */
  kabarkanTerhapus: (kabar: { judul: string; pesan: string; daftar: Href }) => void;
}

/**
 * Runs a screen's actions one at a time, whichever button starts them, and turns each failure into a message. Given the record that
 * they decide on, the message of a verdict without an answer goes once the record shows that it has arrived, and a failure after the
 * screen was left is told in a dialog: on a weak signal, hardly anybody waits for the answer. Once the record is gone (`sudahTiada`),
 * nothing is left to try again, and a deletion without an answer has arrived. Who has left the screen stays where he is.
 */
export function useAksi(rekaman?: Pick<Laporan, 'idLaporan' | 'workflowHistory'>, sudahTiada = false): Penjaga {
  const masihDiSini = useMasihDiSini();
  /** Over the next record, the words alone would be taken for what became of that one. */
  const sebutNomor = (pesan: string) => (masihDiSini() ? pesan : gabungTeks(': ', [rekaman?.idLaporan, pesan]));
  const [galat, setGalat] = useState<{ failure: unknown; pesan: string } | null>(null);
  const { sibuk, mulai } = useSatuPerSatu(async (kerja: () => Promise<unknown>) => {
    setGalat(null);
    const { user } = useAuth.getState();
    try {
      return await kerja();
    } catch (failure) {
      hapticError();
      const pesan = describeSaveFailure(failure, describeOwnAction);
      setGalat({ failure, pesan });
      const ditinggalkan = !masihDiSini() && useAuth.getState().user?.id === user?.id;
      if (rekaman && ditinggalkan) showDialog('Aksi gagal', sebutNomor(pesan));
      return undefined;
    }
  });
  // Whoever has just typed his password would read that he has to sign in again.
  useEffect(
    () =>
      useAuth.subscribe(({ sesiServer }, sebelumnya) => {
        if (sesiServer && !sebelumnya.sesiServer)
          setGalat((kini) => (kini && isServersVerdict(kini.failure, 401) ? null : kini));
      }),
    [],
  );
  const usang = sudahTiada || (galat && rekaman && ternyataSampai(galat.failure, rekaman));
  return {
    sibuk,
    galat: usang ? null : (galat?.pesan ?? null),
    tutupGalat: () => setGalat(null),
    jalankanAman: mulai as Penjaga['jalankanAman'],
    kabarkanHasil: (hasil, sukses) => showResult(hasil, sebutNomor(sukses)),
    kabarkanTerhapus({ judul, pesan, daftar }) {
      const onPress = masihDiSini() ? () => goBack(daftar) : undefined;
      showDialog(judul, sebutNomor(pesan), [{ label: 'OK', onPress }]);
    },
  };
}
