export { BerandaScreen as default } from '@/features/beranda/layar/BerandaScreen';
