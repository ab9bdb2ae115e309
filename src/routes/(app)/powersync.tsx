export { PowerSyncMonitorScreen as default } from '@/features/sync-status/layar/PowerSyncMonitorScreen';
