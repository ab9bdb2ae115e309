import { ctx } from 'expo-router/_ctx';

import type { RouteTable } from './types';

/** It gives a promise of the file, but in `npm run dev` the file itself. */
const table = ctx as { keys: () => string[] } & ((file: string) => unknown);
const files = table.keys();

export const routeTable: RouteTable = {
  files: () => files,
  async preload(file) {
    try {
      await table(file);
    } catch {
      // The router asks for the file again when its screen opens, and shows the failure then.
    }
  },
};
