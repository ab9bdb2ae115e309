import {
  checkAutomatically,
  checkForUpdateAsync,
  fetchUpdateAsync,
  isEmergencyLaunch,
  isEnabled,
  reloadAsync,
  UpdatesCheckAutomaticallyValue,
  useUpdates,
} from 'expo-updates';

import type { ScriptUpdates, UseUpdatePending } from './types';

export const scriptUpdates: ScriptUpdates = {
  isUsable: isEnabled && !isEmergencyLaunch,
  checksOnLoad: checkAutomatically === UpdatesCheckAutomaticallyValue.ON_LOAD,
  check: async () => (await checkForUpdateAsync()).isAvailable,
  fetch: async () => void (await fetchUpdateAsync()),
  reload: () => reloadAsync(),
};

export const useUpdatePending: UseUpdatePending = () => useUpdates().isUpdatePending;
