import { useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';

import { useLebarAplikasi } from '@/shared/ui/KolomAplikasi';

/** The width of the view that gets `onLayout`; 0 until it has been laid out. */
export function useLebar() {
  const [lebar, setLebar] = useState(0);
  return { lebar, onLayout: ({ nativeEvent }: LayoutChangeEvent) => setLebar(nativeEvent.layout.width) };
}

/** True on the narrowest phones, where some texts fit only in a smaller type or with less room between them. */
export const useLayarSempit = () => useLebarAplikasi() < 380;
