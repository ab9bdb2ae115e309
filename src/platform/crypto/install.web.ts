// Browsers bring their own random source.
export {};
