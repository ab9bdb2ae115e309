export { NotifikasiScreen as default } from '@/features/notifikasi/layar/NotifikasiScreen';
