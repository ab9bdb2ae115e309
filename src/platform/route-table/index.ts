import { ctx } from 'expo-router/_ctx';

import type { RouteTable } from './types';

/** Metro writes this table into the bundle, for the phone and for the browser alike. */
const files = (ctx as { keys: () => string[] }).keys();

export const routeTable: RouteTable = { files: () => files };
