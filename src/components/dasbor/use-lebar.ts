import { useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';

/** The width of the view that gets `onLayout`; 0 until it has been laid out. */
export function useLebar() {
  const [lebar, setLebar] = useState(0);
  return { lebar, onLayout: ({ nativeEvent }: LayoutChangeEvent) => setLebar(nativeEvent.layout.width) };
}
