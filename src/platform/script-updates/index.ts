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
  async check() {
    // An order to go back to the package's own scripts counts as no update, but is fetched and started like one.
    const { isAvailable, isRollBackToEmbedded } = await checkForUpdateAsync();
    return isAvailable || isRollBackToEmbedded;
  },
  fetch: async () => void (await fetchUpdateAsync()),
  reload: () => reloadAsync(),
};

export const useUpdatePending: UseUpdatePending = () => useUpdates().isUpdatePending;
