/** The router asks it where a link from outside the app leads. */
export { redirectSystemPath } from '@/features/notifikasi/deep-link';
