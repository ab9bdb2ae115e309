export { AppLayout as default } from '@/start/AppLayout';
