import type { SessionUser } from '@/shared/auth/schemas';
import { useAuth } from '@/shared/auth/store';

/** A field officer of the demo's first unit, with whatever a test wants to be different. */
export function testUser(differences: Partial<SessionUser> = {}): SessionUser {
  return {
    id: 'u1',
    email: 'fajar@dorirur.test',
    name: 'Fajar Nugroho',
    role: 'INSPEKSI',
    up3: 'Lawaro',
    ulp: 'Lawaro Kota',
    subUlp: null,
    unitId: null,
    isActive: true,
    ...differences,
  };
}

/**
 * Makes somebody the app's user, by their id or by how they differ from `testUser`; null signs out. Nothing else of a real
 * sign-in happens. Against the stand-in server, use its own `signIn`, which also gets a token.
 */
export function signIn(who: string | Partial<SessionUser> | null = {}, { sesiServer = true } = {}): void {
  const user = who === null ? null : testUser(typeof who === 'string' ? { id: who } : who);
  useAuth.setState({ user, sesiServer: sesiServer && user !== null });
}
