export { MasterSyncScreen as default } from '@/features/sync-status/layar/MasterSyncScreen';
