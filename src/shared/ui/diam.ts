/** Whoever taps something sooner after it came to lie there was on his way to something else, and hasn't read it. */
export const DIAM_MS = 400;
