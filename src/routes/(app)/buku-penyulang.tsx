export { BukuPenyulangScreen as default } from '@/features/buku-penyulang/layar/BukuPenyulangScreen';
