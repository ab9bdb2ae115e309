export { GaleriScreen as default } from '@/features/galeri-foto/layar/GaleriScreen';
