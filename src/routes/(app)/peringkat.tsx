export { PeringkatScreen as default } from '@/features/peringkat/layar/PeringkatScreen';
