import { createContext, use, useEffect, useState, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { Sentuh, type SentuhProps } from '@/shared/ui/Sentuh';
import { DIAM_MS } from '@/shared/ui/token';

const PopupDiam = createContext(true);

interface SetelahDiamProps {
  /** Resolves when the map has lain still for so long. */
  petaDiam: (ms: number) => Promise<void>;
  children: ReactNode;
}

/**
 * Lets the buttons of a popup take taps only when the map has brought them to their place, and they have lain there for a
 * moment. Until then the second tap of a double one on the marker would meet them.
 */
export function SetelahDiam({ petaDiam, children }: SetelahDiamProps) {
  const [diam, setDiam] = useState(false);
  useEffect(() => {
    let masihAda = true;
    void petaDiam(DIAM_MS).then(() => masihAda && setDiam(true));
    return () => {
      masihAda = false;
    };
  }, [petaDiam]);
  return <PopupDiam value={diam}>{children}</PopupDiam>;
}

/** What all buttons of a popup have in common. */
export function useSentuhPopup() {
  return { disabled: !use(PopupDiam), gayaMati: gaya.utuh } satisfies SentuhProps;
}

export function SentuhPopup(props: SentuhProps) {
  return <Sentuh {...useSentuhPopup()} {...props} />;
}

const gaya = StyleSheet.create({ utuh: { opacity: 1 } });
