export { RingkasanScreen as default } from '@/features/ringkasan/layar/RingkasanScreen';
