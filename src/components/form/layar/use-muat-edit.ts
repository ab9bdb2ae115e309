import { useEffect, useState } from 'react';

import type { Form } from '@/shared/form/form';
import { TidakTersediaError, type HasilBaca } from '@/shared/laporan/baca-rekaman';
import { bacaUntukForm } from '@/shared/laporan/baca-terbaru';
import type { BacaanSatu } from '@/shared/laporan/bacaan';
import { log } from '@/shared/monitoring/log';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { isOnline, onNetworkBack } from '@/shared/network/net';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

/** Why a record can't be read whole: no signal and no copy; a failed read; a copy without its rows. */
export type Halangan = 'offline' | 'gagal' | 'tidak-lengkap';

/** A module's own reason why a record that was read can't be edited, such as a missing right or a waiting change. */
export class EditTertutup {
  constructor(
    readonly pesan: string,
    readonly judul?: string,
  ) {}
}

/**
 * All values of a form, from a record. `Kurang` names those that it doesn't have, or not always: there, the form keeps its
 * first value. Any other one that is forgotten would begin empty, and be saved as the author's change.
 */
export type DariRekaman<Isian, Kurang extends keyof Isian = never> = Required<Omit<Isian, Kurang>> & Partial<Isian>;

/** The form's values, or why this record can't give them. */
export type Terbaca<Isian, Kurang extends keyof Isian = never> = DariRekaman<Isian, Kurang> | Halangan | EditTertutup;

export interface MuatEdit<Rekaman = unknown, Isian = unknown> {
  /** The record that the form was filled from, for `editLaporan`. */
  asli: Rekaman | undefined;
  /** The values as they were filled in. */
  awal: Isian | undefined;
  halangan: Halangan | EditTertutup | null;
  cobaLagi(this: void): void;
}

const tertahan = (terbaca: unknown): terbaca is Halangan | EditTertutup =>
  typeof terbaca === 'string' || terbaca instanceof EditTertutup;

const BELUM = { asli: undefined, awal: undefined, halangan: null };

/**
 * Fills a form that was opened to edit a record, once. The form stays closed when the record can't be had whole: saving
 * its empty fields would wipe the stored ones. A closed form reads again whenever its record changes, and one that
 * couldn't read it also when the signal is back. For a new form it does nothing.
 */
export function useMuatEdit<Isian, Rekaman, Kurang extends keyof Isian = never>(
  form: Form<Isian>,
  bacaan: BacaanSatu<Rekaman>,
  /** Is also told where the record came from, and whether changes of it wait or were refused. */
  dariRekaman: (
    rekaman: Rekaman,
    hasil: HasilBaca<Rekaman>,
  ) => Terbaca<NoInfer<Isian>, Kurang> | Promise<Terbaca<NoInfer<Isian>, Kurang>>,
): MuatEdit<Rekaman, Isian> {
  const [hasil, setHasil] = useState<Omit<MuatEdit<Rekaman, Isian>, 'cobaLagi'>>(BELUM);
  const [percobaan, setPercobaan] = useState(0);

  const halangi = useFungsiStabil((halangan: Halangan | EditTertutup) => {
    setHasil({ ...BELUM, halangan });
    form.setState({ status: 'blocked' });
  });

  const isi = useFungsiStabil(async (terbaca: HasilBaca<Rekaman>, signal: AbortSignal) => {
    const { data, error } = terbaca;
    if (data === undefined) return halangi(error instanceof TidakTersediaError ? 'offline' : 'gagal');
    const isian = await dariRekaman(data, terbaca);
    if (signal.aborted) return;
    if (tertahan(isian)) return halangi(isian);
    form.fill(isian);
    setHasil({ asli: data, awal: form.read(), halangan: null });
    form.setState({ status: 'filling' });
  });

  const cukup = useFungsiStabil(
    async (salinan: HasilBaca<Rekaman>) =>
      salinan.data !== undefined && !tertahan(await dariRekaman(salinan.data, salinan)),
  );

  useEffect(() => {
    if (form.opening.kind !== 'edit' || form.getState().status !== 'loading') return;
    const kendali = new AbortController();
    const { signal } = kendali;
    bacaUntukForm(bacaan, form.opening.id, { signal, cukup })
      .then((terbaca) => (signal.aborted ? undefined : isi(terbaca, signal)))
      .catch((failure: unknown) => {
        log.error('[form] rekaman gagal dimuat ke form', failure, { modul: bacaan.modul });
        if (!signal.aborted) halangi('gagal');
      });
    return () => kendali.abort();
  }, [form, bacaan, percobaan, isi, cukup, halangi]);

  const cobaLagi = useFungsiStabil(() => {
    form.setState({ status: 'loading' });
    setHasil(BELUM);
    setPercobaan((kali) => kali + 1);
  });

  useEffect(() => {
    const { opening } = form;
    if (opening.kind !== 'edit') return;
    return onRecordChanged(({ resourceType, resourceId }) => {
      // What a running read has found by now may be out of date as well.
      const belumTerisi = ['loading', 'blocked'].includes(form.getState().status);
      if (belumTerisi && resourceType === bacaan.modul && resourceId === opening.id) cobaLagi();
    });
  }, [form, bacaan, cobaLagi]);

  const takTerbaca = typeof hasil.halangan === 'string';
  // The read asks the server only while `isOnline`.
  useEffect(() => (takTerbaca ? onNetworkBack(cobaLagi, isOnline) : undefined), [takTerbaca, cobaLagi]);

  return { ...hasil, cobaLagi };
}
