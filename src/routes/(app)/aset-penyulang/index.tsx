export { AsetPenyulangScreen as default } from '@/features/aset-penyulang/layar/AsetPenyulangScreen';
