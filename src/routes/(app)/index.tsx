export { HomeScreen as default } from '@/features/beranda/layar/HomeScreen';
