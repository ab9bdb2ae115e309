export { AsetTiangScreen as default } from '@/features/aset-tiang/layar/AsetTiangScreen';
