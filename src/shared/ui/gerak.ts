import { AccessibilityInfo } from 'react-native';
import { create } from 'zustand';

const useGerak = create(() => ({ dikurangi: false }));

const simpan = (dikurangi: boolean) => useGerak.setState({ dikurangi });

// One listener for the whole app, for as long as it runs.
AccessibilityInfo.isReduceMotionEnabled().then(simpan, () => {});
AccessibilityInfo.addEventListener('reduceMotionChanged', simpan);

/** The system's setting to reduce motion, kept current. */
export function useGerakDikurangi(): boolean {
  return useGerak((gerak) => gerak.dikurangi);
}
