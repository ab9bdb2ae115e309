import type { QueryClient, QueryKey } from '@tanstack/react-query';

import { QK_POIN } from '@/features/peringkat/kunci';
import { QK_RENCANA } from '@/features/rencana/kunci';
import { ruteModul } from '@/shared/schemas/modul';

/** What a module's screens also show, where those queries don't begin with its route folder. */
const JUGA: ReadonlyMap<string, readonly QueryKey[]> = new Map([
  ['gardu', [[ruteModul('aset_gardu_create_request')], [ruteModul('aset_gardu_update_request')]]],
  ['rencana', [QK_RENCANA]],
  ['peringkat', [QK_POIN.papan]],
]);

/**
 * Outdates the lists of the module to which a notice leads, before it is opened. They stay fresh for minutes, and would lack
 * what the notice tells of. Lists that other screens cover aren't fetched for it.
 */
export function usangkanDaftar(client: QueryClient, alamat: string): void {
  const [, modul = ''] = alamat.split(/[/?]/);
  for (const queryKey of [[modul], ...(JUGA.get(modul) ?? [])]) {
    void client.invalidateQueries({ queryKey, refetchType: 'none' });
  }
}
