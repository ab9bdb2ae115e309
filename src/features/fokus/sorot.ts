import { create } from 'zustand';

/**
 * The key of the item that is highlighted in the queue and on the map. Each row and the map ask for it by themselves, so that
 * a tap redraws those two and not the whole screen.
 */
export const useSorotFokus = create<{ kunci: string | null }>()(() => ({ kunci: null }));

export const sorotkan = (kunci: string | null): void => useSorotFokus.setState({ kunci });
