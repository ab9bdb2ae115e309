export { AsetPeralatanScreen as default } from '@/features/peralatan/layar/AsetPeralatanScreen';
