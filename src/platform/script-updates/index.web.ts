import type { ScriptUpdates, UseUpdatePending } from './types';

const refuse = () => Promise.reject(new Error('A browser gets new scripts through its service worker.'));

export const scriptUpdates: ScriptUpdates = {
  isUsable: false,
  checksOnLoad: false,
  check: refuse,
  fetch: refuse,
  reload: refuse,
};

export const useUpdatePending: UseUpdatePending = () => false;
