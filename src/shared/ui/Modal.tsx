import { useLayoutEffect } from 'react';
import { Modal as ModalHp, type ModalProps } from 'react-native';

import { SisaKetukan, tahanSisaKetukan } from './SisaKetukan';

/** One modal often makes way for the next, as a chooser does for the camera. */
const JEDA_BERIKUTNYA = 300;

/** What the phone fades or slides out still seems to be there for a moment, and is tapped. */
const SISA_KELUAR = 400;

let terbuka = 0;
const penunggu = new Set<() => void>();

function bangunkanPenunggu(): void {
  if (terbuka > 0) return;
  for (const lanjut of [...penunggu]) if (penunggu.delete(lanjut)) lanjut();
}

/**
 * Calls back once no modal is open. A modal stays above screens that open later. The one that it belongs to is frozen after the
 * second of them, and then nothing closes that modal any more.
 */
export function saatTanpaModal(lanjut: () => void): void {
  if (terbuka === 0) lanjut();
  else penunggu.add(lanjut);
}

/** A window above the whole screen, also under the phone's own bars. */
export function Modal({ visible = true, animationType, children, ...props }: ModalProps) {
  useLayoutEffect(() => {
    if (!visible) return;
    terbuka += 1;
    tahanSisaKetukan();
    return () => {
      terbuka -= 1;
      tahanSisaKetukan(animationType && SISA_KELUAR);
      setTimeout(bangunkanPenunggu, JEDA_BERIKUTNYA);
    };
  }, [visible, animationType]);
  // A browser would keep a closed one while it fades away, and move the focus there from a field that is touched meanwhile.
  if (!visible) return null;
  return (
    <ModalHp statusBarTranslucent navigationBarTranslucent animationType={animationType} {...props}>
      {children}
      <SisaKetukan />
    </ModalHp>
  );
}
