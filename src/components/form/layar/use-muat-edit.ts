import { useEffect, useState } from 'react';

import type { Form } from '@/shared/form/form';
import { TidakTersediaError, type HasilBaca } from '@/shared/laporan/baca-rekaman';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import type { BacaanSatu } from '@/shared/laporan/bacaan';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

/** Why an edit can't begin: no signal and no copy; a failed read; a copy without its rows. */
export type Halangan = 'offline' | 'gagal' | 'tidak-lengkap';

/** The form's values, or why this record can't give them. */
type Terbaca<Isian> = Partial<Isian> | Halangan;

export interface MuatEdit<Rekaman = unknown> {
  /** The record that the form was filled from, for `editLaporan`. */
  asli: Rekaman | undefined;
  halangan: Halangan | null;
  cobaLagi(this: void): void;
}

/**
 * Fills a form that was opened to edit a record, once. The form stays closed when the record can't be had whole: saving
 * its empty fields would wipe the stored ones. For a new form it does nothing.
 */
export function useMuatEdit<Isian, Rekaman>(
  form: Form<Isian>,
  bacaan: BacaanSatu<Rekaman>,
  dariRekaman: (rekaman: Rekaman) => Terbaca<Isian> | Promise<Terbaca<Isian>>,
): MuatEdit<Rekaman> {
  const [hasil, setHasil] = useState<Omit<MuatEdit<Rekaman>, 'cobaLagi'>>({ asli: undefined, halangan: null });
  const [percobaan, setPercobaan] = useState(0);

  function halangi(halangan: Halangan): void {
    setHasil({ asli: undefined, halangan });
    form.setState({ status: 'blocked' });
  }

  const terima = useFungsiStabil(async ({ data, error }: HasilBaca<Rekaman>) => {
    if (data === undefined) return halangi(error instanceof TidakTersediaError ? 'offline' : 'gagal');
    const isian = await dariRekaman(data);
    if (typeof isian === 'string') return halangi(isian);
    setHasil({ asli: data, halangan: null });
    form.fill(isian);
    form.setState({ status: 'filling' });
  });
  const gagal = useFungsiStabil(() => halangi('gagal'));

  useEffect(() => {
    if (form.opening.kind !== 'edit' || form.getState().status !== 'loading') return;
    const kendali = new AbortController();
    bacaTerbaru(bacaan, form.opening.id, kendali.signal)
      .then((terbaca) => (kendali.signal.aborted ? undefined : terima(terbaca)))
      .catch(gagal);
    return () => kendali.abort();
  }, [form, bacaan, percobaan, terima, gagal]);

  function cobaLagi(): void {
    form.setState({ status: 'loading' });
    setHasil({ asli: undefined, halangan: null });
    setPercobaan(percobaan + 1);
  }

  return { ...hasil, cobaLagi };
}
