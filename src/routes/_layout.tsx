export { LayarGalat as ErrorBoundary } from '@/start/LayarGalat';
export { RootLayout as default } from '@/start/RootLayout';
