import { cakupanAkun } from '../auth/schemas';
import { useAuth } from '../auth/store';

/** What a copy of the server's answer is marked with. Undefined for somebody who isn't signed in. */
export function cakupanKini(userId: string): string | undefined {
  const { user } = useAuth.getState();
  return user?.id === userId ? cakupanAkun(user) : undefined;
}

/** Whether a copy is of the role or unit that the user had before. Copies of older versions aren't marked, and count. */
export const cakupanLama = (cakupan: unknown, userId: string): boolean =>
  cakupan !== undefined && cakupan !== (cakupanKini(userId) ?? cakupan);
