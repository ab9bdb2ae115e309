import { useEffect } from 'react';

import { holdApp } from './held';
import type { UseHoldPage } from './types';

export const useHoldPage: UseHoldPage = (hold) => {
  useEffect(() => (hold ? holdApp() : undefined), [hold]);
};
