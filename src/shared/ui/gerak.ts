import { create } from 'zustand';

import { accessibility } from '@/platform/accessibility';

const useGerak = create(() => ({ dikurangi: false }));

// One listener for the whole app, for as long as it runs.
accessibility.followReducedMotion((dikurangi) => useGerak.setState({ dikurangi }));

/** The system's setting to reduce motion, kept current. */
export function useGerakDikurangi(): boolean {
  return useGerak((gerak) => gerak.dikurangi);
}
