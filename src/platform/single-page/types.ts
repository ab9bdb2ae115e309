/** Resolves when no other page of this app is open. It then stays the only one until it's closed. */
export type UntilAlone = () => Promise<void>;
