// Tests have no browser history. Without this file they would be given the browser's.
export {};
