import { Pressable, type PressableProps } from 'react-native';

/** React Native looks for a card on the map in a wrong place, where each tremble of a finger would cancel the press. */
export function Sentuh(props: PressableProps) {
  return <Pressable pressRetentionOffset={10_000} {...props} />;
}
