import type { BackButton } from './types';

/** A browser has no such button, and React Native's own listener writes an error to its console. */
export const backButton: BackButton = { listen: () => () => {}, toast: () => {} };
