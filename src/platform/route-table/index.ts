import { ctx } from 'expo-router/_ctx';

import type { RouteTable } from './types';

/** Metro writes this table into the bundle, which holds the screens too. */
const files = (ctx as { keys: () => string[] }).keys();

export const routeTable: RouteTable = { files: () => files, preload: () => Promise.resolve() };
