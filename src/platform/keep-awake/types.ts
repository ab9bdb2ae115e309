/** Keeps the screen on until the returned function is called. Each tag is a hold of its own. A refusal is ignored. */
export type KeepAwake = (tag: string) => () => void;
