export { NotFoundScreen as default } from '@/shared/ui/NotFoundScreen';
