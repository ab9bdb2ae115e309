import { Sentuh, type SentuhProps } from '@/shared/ui/Sentuh';

/** React Native looks for a card on the map in a wrong place, where each tremble of a finger would cancel the press. */
export const TAHAN_GETAR = 10_000;

export function SentuhPopup(props: SentuhProps) {
  return <Sentuh pressRetentionOffset={TAHAN_GETAR} {...props} />;
}
