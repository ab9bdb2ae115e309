import type { LoadBackgroundTasks } from './types';

export const loadBackgroundTasks: LoadBackgroundTasks = () => null;
