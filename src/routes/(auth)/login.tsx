export { LoginScreen as default } from '@/features/auth/layar/LoginScreen';
