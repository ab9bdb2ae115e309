import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

// The cost is low on purpose: the accounts are made up, and every test hashes all their passwords.
const COST = { N: 64 };

export interface PasswordHash {
  salt: Buffer;
  hash: Buffer;
}

export function hashPassword(password: string): PasswordHash {
  const salt = randomBytes(16);
  return { salt, hash: scryptSync(password, salt, 32, COST) };
}

export function passwordFits(password: string, { salt, hash }: PasswordHash): boolean {
  return timingSafeEqual(scryptSync(password, salt, 32, COST), hash);
}
