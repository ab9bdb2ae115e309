import { useKurangPassword } from '@/shared/auth/tanya-password';

import type { Ditunggu } from './teks';

/** What stands between the reports on this phone and the server. */
export const useDitunggu = (): Ditunggu => (useKurangPassword() ? 'password' : 'sinyal');
