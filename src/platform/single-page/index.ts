import type { UntilAlone } from './types';

/** A phone runs an app once. */
export const untilAlone: UntilAlone = () => Promise.resolve();
