export { RencanaScreen as default } from '@/features/rencana/layar/RencanaScreen';
