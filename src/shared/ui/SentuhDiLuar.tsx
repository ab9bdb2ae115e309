import { StyleSheet, View } from 'react-native';

import { ingatKetukan } from './SisaKetukan';

interface SentuhDiLuarProps {
  onSentuh: () => void;
  disabled?: boolean;
}

/** Lies behind the card or sheet of a modal, and takes the taps beside it. Back and the card's own button do the same. */
export const SentuhDiLuar = ({ onSentuh, disabled = false }: SentuhDiLuarProps) => (
  <View
    aria-hidden
    onStartShouldSetResponder={() => !disabled}
    onResponderRelease={(ketukan) => {
      // In a browser the tap's click would otherwise land on what was behind the modal.
      ketukan.preventDefault();
      ingatKetukan(ketukan);
      onSentuh();
    }}
    style={StyleSheet.absoluteFill}
  />
);
