import { useEffect, useRef } from 'react';

import type { Form } from '@/shared/form/form';
import { usePhoneClock } from '@/shared/network/phone-clock';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { jamWita } from '@/shared/util/wita';

/**
 * Lets a new form that was opened yesterday, and left as it was, begin today, and at the present time if it has one. With any
 * input, its day stays, unless that is the false one of a phone whose date has been put right since. Returns today in WITA.
 */
export function useMulaiHariIni<Kolom extends string>(
  form: Form<Record<Kolom, string>>,
  kolom: Kolom,
  kolomJam?: Kolom,
): string {
  const hariIni = useHariIniWita();
  const tanggalHpSalah = usePhoneClock(({ isWrong }) => isWrong);
  const awal = useRef({ hariIni, isian: form.read(), salah: false });
  useEffect(() => {
    const { hariIni: hariAwal, isian, salah } = awal.current;
    if (tanggalHpSalah) {
      awal.current.salah ||= hariIni === hariAwal;
      return;
    }
    const { changes, values } = form.getState();
    if (hariIni === hariAwal || form.opening.kind !== 'new') return;
    if ((changes > 0 && !salah) || values[kolom] !== isian[kolom]) return;
    const jamTetap = kolomJam && values[kolomJam] === isian[kolomJam];
    form.fill({ [kolom]: hariIni, ...(jamTetap && { [kolomJam]: jamWita(Date.now()) }) } as Record<Kolom, string>);
    awal.current = { hariIni, isian: form.read(), salah: false };
  }, [form, kolom, kolomJam, hariIni, tanggalHpSalah]);
  return hariIni;
}
