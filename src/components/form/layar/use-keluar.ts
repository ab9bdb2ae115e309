import type { Href } from 'expo-router';

import { kabarkanBulanLain, pesanBulanLain } from '@/components/daftar/bulan-lain';
import type { ModuleKey } from '@/shared/auth/roles';
import type { Form } from '@/shared/form/form';
import type { Draft } from '@/shared/form/use-draft';
import { useFormState } from '@/shared/form/use-form';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { objekAtauKosong } from '@/shared/util/nilai';
import { gabungTeks } from '@/shared/util/teks';

import { useFokusForm } from '../use-fokus-form';
import { useUnsavedGuard, type PertanyaanKeluar } from '../use-unsaved-guard';

interface OpsiKeluar<Isian> extends Pick<PertanyaanKeluar, 'title' | 'message'> {
  /** The module's route folder, which has its list and its details. */
  rute: ModuleKey;
  /** The list to go back to when no screen came before, where the module has several. */
  daftar?: Href;
  draf?: Draft;
  /** Says whether what the user has entered is worth a question. By default any change is. */
  kotor?: (isian: Isian) => boolean;
}

/** The ways to leave a form without the guard's question. */
export interface Keluar {
  kembali(this: void): void;
  keDetail(this: void, id: string): void;
  /** The same for a new report, which the module's list doesn't show on the first of a month. */
  keDetailBaru(this: void, id: string, tanggal: string): void;
  /** Tells that the report is queued, and lets the user choose between the two ways above. */
  dialogDibuat(this: void, id: string, judul?: string): void;
  /** Ends a save. A form that came from the work queue returns there with this text; any other calls `lainnya`. */
  selesai(this: void, pesanFokus: string, lainnya: () => void): void;
}

/** Guards a form's screen against being left with unsaved input, and gives it its own ways out. */
export function useKeluar<Isian>(form: Form<Isian>, { rute, daftar, draf, kotor, ...teks }: OpsiKeluar<Isian>): Keluar {
  const { dirty, busy } = useFormState(form, ({ status, values, changes }) => ({
    dirty: status === 'filling' && changes > 0 && (kotor?.(values) ?? true),
    busy: status === 'saving',
  }));
  const onSaveDraft = form.opening.kind === 'edit' ? undefined : draf?.save;
  const { allowLeave, leaveBack, leaveReplace } = useUnsavedGuard({ dirty, busy, onSaveDraft, ...teks });
  const fokus = useFokusForm(rute);

  const kembali = () => leaveBack(daftar ?? (`/${rute}` as Href));
  const keDetail = (id: string) => leaveReplace(`/${rute}/${encodeURIComponent(id)}` as Href);
  return {
    kembali,
    keDetail,
    keDetailBaru(id, tanggal) {
      keDetail(id);
      kabarkanBulanLain('Laporan tersimpan', 'Laporan', tanggal);
    },
    dialogDibuat(id, judul = 'Laporan berhasil dibuat') {
      const { tanggal } = objekAtauKosong(form.read());
      const bulanLain = typeof tanggal === 'string' && pesanBulanLain('Laporan', tanggal);
      showDialog(judul, gabungTeks(' ', ['Laporan telah masuk antrian sync (local-first).', bulanLain]), [
        { label: 'Kembali', kind: 'cancel', onPress: kembali },
        { label: 'Lihat detail', onPress: () => keDetail(id) },
      ]);
    },
    selesai(pesanFokus, lainnya) {
      if (fokus.aktif) allowLeave();
      fokus.selesai(pesanFokus, lainnya);
    },
  };
}
