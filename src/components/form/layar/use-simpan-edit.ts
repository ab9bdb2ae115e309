import { useRef } from 'react';

import type { Asal } from '@/shared/form/asal';
import type { Form } from '@/shared/form/form';
import { submittedFrom } from '@/shared/form/opening';
import { useSubmit, type Submit } from '@/shared/form/use-submit';
import { tungguLangkah } from '@/shared/laporan/aksi';
import { editSlot, type EditLaporan } from '@/shared/laporan/edit';
import { describeOwnAction, showResult } from '@/shared/laporan/pesan-aksi';
import { mergeSnapshotChain } from '@/shared/offline/merge-pending';
import type { LaporanModul } from '@/shared/schemas/modul';

export type Ubahan<Modul extends LaporanModul> = Pick<EditLaporan<Modul>, 'changes' | 'optimisticSnapshot' | 'refs'>;

interface OpsiSimpanEdit<Isian, Modul extends LaporanModul> {
  modul: Modul;
  /** The report as its detail shows it now. */
  laporan: object;
  periksa: (isian: Isian) => string | null;
  susun: (isian: Isian, asal: Asal) => Ubahan<Modul> | Promise<Ubahan<Modul>>;
  onClose: () => void;
  /** What is said once the server has accepted it, where the module has its own words. */
  berhasil?: typeof PESAN_BERHASIL;
}

const PESAN_BERHASIL = {
  simpan: 'Perubahan tersimpan.',
  DRAFT: 'Perubahan tersimpan & laporan terkirim ke approver.',
  REJECT: 'Revisi terkirim ke approver.',
};

/** The save of a `DialogEdit`: the edit, the submission if its mode has one, and the server's verdict while online. */
export function useSimpanEdit<Isian, Modul extends LaporanModul>(
  form: Form<Isian>,
  opsi: OpsiSimpanEdit<Isian, Modul>,
): Submit<Isian> {
  const { modul, laporan, periksa, susun, onClose, berhasil = PESAN_BERHASIL } = opsi;
  const ajukanDari = submittedFrom(form.opening);
  // What the author changes is what differs from the record that the fields were filled from. Beside the newest one, an old
  // value that he has left alone would count as his change.
  const diisiDari = useRef(laporan);

  return useSubmit(form, {
    check: periksa,
    async save(isian, asal) {
      const ubahan = await susun(isian, asal);
      const asli = diisiDari.current;
      const { id: laporanId, userId, draftId } = asal;
      const hasil = await editSlot({ modul, laporanId, userId, draftId, asli, ajukanDari, ...ubahan });
      diisiDari.current = mergeSnapshotChain([asli, ubahan.optimisticSnapshot ?? ubahan.changes]) ?? asli;
      form.setState({ changes: 0 });
      // While the edit itself still waits, so does the submission behind it.
      if (!hasil.ajukanId || hasil.outcome !== 'applied') return hasil;
      return tungguLangkah(hasil.ajukanId).catch((cause: unknown) => {
        throw new Error(`Perubahan tersimpan, tetapi laporan belum diajukan. ${describeOwnAction(cause)}`, { cause });
      });
    },
    describe: describeOwnAction,
    done(hasil) {
      onClose();
      showResult(hasil, berhasil[ajukanDari ?? 'simpan']);
    },
  });
}
