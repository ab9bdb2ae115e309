import { useEffect, useState } from 'react';

import { bacaTokenBersama } from '@/shared/auth/header-sesi';
import { useAuth } from '@/shared/auth/store';

interface TokenSesi {
  userId: string | undefined;
  sesiServer: boolean;
  token: string | null;
}

/**
 * The session's token, read when the component mounts and again whenever a session begins or ends. Undefined until it has
 * been read; null when there is none.
 */
export function useTokenTerbaca(): string | null | undefined {
  const userId = useAuth(({ user }) => user?.id);
  const sesiServer = useAuth((auth) => auth.sesiServer);
  const [terbaca, setTerbaca] = useState<TokenSesi>();
  useEffect(() => {
    let ditunggu = true;
    void bacaTokenBersama().then((baru) => {
      if (!ditunggu) return;
      // When only the server session has ended, the old token stays: a change would load all photos on the screen again.
      setTerbaca((lama) => {
        const token = lama && lama.userId === userId && !sesiServer ? (baru ?? lama.token) : baru;
        return { userId, sesiServer, token };
      });
    });
    return () => {
      ditunggu = false;
    };
  }, [userId, sesiServer]);
  const berlaku = terbaca?.userId === userId && (terbaca?.sesiServer || !sesiServer);
  return berlaku ? terbaca?.token : undefined;
}

/** The session's token for a screen's photo requests. Null until it has been read, and when there is none. */
export function useAuthToken(): string | null {
  return useTokenTerbaca() ?? null;
}
