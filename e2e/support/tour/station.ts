import { startServer, type StandIn } from '../../../server';
import type { Role } from '../../../server/accounts/roles';
import { WEB_APP } from '../paths';
import { ALL_PERMISSIONS, openPhone, type Phone, type PhoneOptions } from '../phone';
import { preparedProfile, storedProfile } from '../prepared';
import { accountOf } from '../steps';

/** A phone that has done no more than store the app and sign somebody in, and a server that nobody has used. */
export interface Station {
  server: StandIn;
  phone: Phone;
}

export async function openStation(role: Role | null, look: Pick<PhoneOptions, 'scale' | 'motion'>): Promise<Station> {
  const server = await startServer({ data: 'demo', webRoot: WEB_APP });
  const profile = await (role ? preparedProfile(server, accountOf(server, role)) : storedProfile());
  return { server, phone: await openPhone(server.url, { ...look, profile, permissions: ALL_PERMISSIONS }) };
}

export async function closeStation({ server, phone }: Station): Promise<void> {
  await phone.close();
  await server.close();
}
