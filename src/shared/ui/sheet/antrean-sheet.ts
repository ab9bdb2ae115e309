import { useLayoutEffect, useState } from 'react';

import { ingatKetukan, tahanSisaKetukan } from '../SisaKetukan';

/** Time for a sheet to slide out before its modal goes. */
const SISA_MODAL = 260;

/** The sheet takes a second tap itself while it slides out. On a busy phone that may come later, but by less than this. */
const SISA_KETUKAN = 100;

/** Android needs a moment after a modal has gone before it can show another window. */
const JEDA_BANGUN = 60;

const terpasang = new Set<object>();
const menutup = new Set<object>();
const penunggu = new Set<() => void>();

function bangunkanPenunggu(): void {
  if (menutup.size > 0) return;
  for (const lanjut of [...penunggu]) if (penunggu.delete(lanjut)) lanjut();
}

/** Calls back when no sheet is closing. Returns the function that cancels the wait. */
function saatTakAdaYangMenutup(lanjut: () => void): () => void {
  if (menutup.size === 0) lanjut();
  else penunggu.add(lanjut);
  return () => penunggu.delete(lanjut);
}

/** Whether a sheet is on the screen, closing ones included. */
export function adaSheetTerpasang(): boolean {
  return terpasang.size > 0;
}

/** For what follows a sheet, such as a route or the next sheet: close the sheet first, then call this. */
export function setelahSheetTertutup(lanjut: () => void): void {
  const tunggu = () => saatTakAdaYangMenutup(() => lanjut());
  // Outside of event handlers React draws after the next turn: the sheet doesn't know yet that it's to close.
  setTimeout(() => (adaSheetTerpasang() ? setTimeout(tunggu, 0) : tunggu()), 0);
}

/** Whether the sheet's modal is there: from when no other sheet is closing until its own has slid out. */
export function useSheetTerpasang(visible: boolean): boolean {
  const [tampil, setTampil] = useState(visible);
  const [sheet] = useState(() => ({}));

  // Layout effects, since a caller's `setelahSheetTertutup` looks for closing sheets in the next turn already.
  useLayoutEffect(() => {
    if (visible && !tampil) return saatTakAdaYangMenutup(() => setTampil(true));
    if (visible) {
      if (menutup.delete(sheet)) bangunkanPenunggu();
      return;
    }
    if (!tampil) return;
    menutup.add(sheet);
    const sisa = setTimeout(() => {
      tahanSisaKetukan(SISA_KETUKAN);
      // Or its modal would hold the place as long as any other.
      ingatKetukan();
      setTampil(false);
    }, SISA_MODAL);
    return () => clearTimeout(sisa);
  }, [visible, tampil, sheet]);

  useLayoutEffect(() => {
    if (!tampil) return;
    terpasang.add(sheet);
    return () => {
      terpasang.delete(sheet);
      menutup.delete(sheet);
      setTimeout(bangunkanPenunggu, JEDA_BANGUN);
    };
  }, [tampil, sheet]);

  return tampil;
}
