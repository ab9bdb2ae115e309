import { ctx } from 'expo-router/_ctx';

import type { RouteTable } from './types';

const table = ctx as { keys: () => string[] } & ((file: string) => Promise<unknown>);
const files = table.keys();

export const routeTable: RouteTable = {
  files: () => files,
  // The router asks for the file again when its screen opens, and shows a failure then.
  preload: (file) =>
    table(file).then(
      () => {},
      () => {},
    ),
};
