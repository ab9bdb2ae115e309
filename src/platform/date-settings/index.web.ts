import type { OpenDateSettings } from './types';

export const openDateSettings: OpenDateSettings = null;
