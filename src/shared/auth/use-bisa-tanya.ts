import { useOnline } from '@/shared/network/net';

import { useAuth } from './store';

/** Whether the server can be asked: there is a connection that carries data, and the session is one of the server's. */
export function useBisaTanya(): boolean {
  const sesiServer = useAuth((state) => state.sesiServer);
  return useOnline() && sesiServer;
}
