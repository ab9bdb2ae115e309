import { NavigationContext } from 'expo-router/react-navigation';
import { use, useEffect } from 'react';
import { create } from 'zustand';

/** The measured header of the screen in front. Each report is an object of its own, so only its owner takes it back. */
const useHeader = create<{ kini: { tinggi: number } | null }>(() => ({ kini: null }));

/** Where the header of the screen in front ends, for what floats over all screens. Zero when that screen doesn't tell. */
export const useBawahHeader = (): number => useHeader(({ kini }) => kini?.tinggi ?? 0);

/** Tells the height of a screen's header for as long as that screen is in front. */
export function useKabarkanHeader(tinggi: number): void {
  const navigation = use(NavigationContext);
  useEffect(() => {
    const milikku = { tinggi };
    const pasang = () => useHeader.setState({ kini: milikku });
    const lepas = () => useHeader.setState(({ kini }) => ({ kini: kini === milikku ? null : kini }));
    // A covered screen is frozen and is not drawn again, so this follows the events.
    const stops = [navigation?.addListener('focus', pasang), navigation?.addListener('blur', lepas), lepas];
    if (navigation?.isFocused()) pasang();
    return () => stops.forEach((stop) => stop?.());
  }, [navigation, tinggi]);
}
