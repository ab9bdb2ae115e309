export { SyncStatusScreen as default } from '@/features/sync-status/layar/SyncStatusScreen';
