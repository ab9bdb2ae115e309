import { useAuth } from '@/shared/auth/store';
import { useLayarFokusAman } from '@/shared/network/polling';

/** Whether the home may ask the server for its lists: while it can be seen, and the server knows who asks. */
export function useBertanya(): boolean {
  const diDepan = useLayarFokusAman();
  const sesiServer = useAuth((auth) => auth.sesiServer);
  return diDepan && sesiServer;
}
