import { useEffect, useState } from 'react';

import { bacaTokenBersama } from '@/shared/auth/header-sesi';

/** The session's token, read once when the component mounts. Undefined until then; null when there is none. */
export function useTokenTerbaca(): string | null | undefined {
  const [token, setToken] = useState<string | null>();
  useEffect(() => {
    let ditunggu = true;
    void bacaTokenBersama().then((terbaca) => ditunggu && setToken(terbaca));
    return () => {
      ditunggu = false;
    };
  }, []);
  return token;
}

/** The session's token for a screen's photo requests. Null until it has been read, and when there is none. */
export function useAuthToken(): string | null {
  return useTokenTerbaca() ?? null;
}
