import type { UntilAlone } from './types';

/** A phone never runs the app twice, so there is nothing to wait for. */
export const untilAlone: UntilAlone = () => Promise.resolve();
