export { CatatSusulanScreen as default } from '@/features/inspeksi-rutin/layar/CatatSusulanScreen';
