export { LayarGalat as ErrorBoundary } from '@/shared/ui/LayarGalat';
export { RootLayout as default } from '@/start/RootLayout';
