import type { UseHoldPage } from './types';

export const useHoldPage: UseHoldPage = () => {};
