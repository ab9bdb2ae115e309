export { RootLayout as default } from '@/start/RootLayout';
