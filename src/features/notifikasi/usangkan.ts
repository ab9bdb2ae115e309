import type { QueryClient } from '@tanstack/react-query';

/**
 * Outdates the lists of the module to which a notice leads, before it is opened. They stay fresh for minutes, and would lack
 * what the notice tells of. Lists that other screens cover aren't fetched for it.
 */
export function usangkanDaftar(client: QueryClient, alamat: string): void {
  // The queries of a module begin with its route folder.
  const [, modul] = alamat.split(/[/?]/);
  void client.invalidateQueries({ queryKey: [modul], refetchType: 'none' });
}
