/** Whether master data comes from the replica rather than the server: always. */
export function usePowerSyncEnabled(): boolean {
  return true;
}
