import { notifications } from '@/platform/notifications';
import { type Channel, DEFAULT_CHANNEL } from '@/platform/notifications/types';

const SALURAN: readonly Channel[] = [
  { id: DEFAULT_CHANNEL, name: 'Umum', importance: 'default' },
  {
    id: 'penugasan',
    name: 'Penugasan & persetujuan',
    importance: 'high',
    vibrationPattern: [0, 250, 250, 250],
  },
];

/** Names the groups of notices in the phone's settings. Never fails. */
export async function siapkanSaluran(): Promise<void> {
  for (const saluran of SALURAN) await notifications.setChannel(saluran).catch(() => {});
}
