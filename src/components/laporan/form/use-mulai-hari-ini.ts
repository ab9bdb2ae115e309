import { useEffect, useRef } from 'react';

import type { Form } from '@/shared/form/form';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { jamWita } from '@/shared/util/wita';

/**
 * Lets a new form that was opened yesterday, and left as it was, begin today, and at the present time if it has one. With any
 * input, its day stays. Returns today in WITA.
 */
export function useMulaiHariIni<Kolom extends string>(
  form: Form<Record<Kolom, string>>,
  kolom: Kolom,
  kolomJam?: Kolom,
): string {
  const hariIni = useHariIniWita();
  const awal = useRef({ hariIni, tanggal: form.read()[kolom] });
  useEffect(() => {
    const { changes, values } = form.getState();
    if (hariIni === awal.current.hariIni || form.opening.kind !== 'new') return;
    if (changes > 0 || values[kolom] !== awal.current.tanggal) return;
    awal.current = { hariIni, tanggal: hariIni };
    form.fill({ [kolom]: hariIni, ...(kolomJam && { [kolomJam]: jamWita(Date.now()) }) } as Record<Kolom, string>);
  }, [form, kolom, kolomJam, hariIni]);
  return hariIni;
}
