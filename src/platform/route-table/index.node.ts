import { readdirSync } from 'node:fs';
import path from 'node:path';

import type { RouteTable } from './types';

let files: readonly string[] | undefined;

function readFolder(): string[] {
  const names = readdirSync(path.join(__dirname, '../../routes'), { recursive: true, encoding: 'utf8' });
  return names.filter((name) => /\.tsx?$/.test(name)).map((name) => `./${name.replaceAll(path.sep, '/')}`);
}

/** Tests have no bundler, so they read the real folder. */
export const routeTable: RouteTable = {
  files: () => (files ??= readFolder()),
  preload: () => Promise.resolve(),
};

/** Gives the app other routes, named as for `renderRouter`: "gardu/[id]". Without names it has its own again. */
export function setRoutes(names?: readonly string[]): void {
  files = names?.map((name) => `./${name}.tsx`);
}
