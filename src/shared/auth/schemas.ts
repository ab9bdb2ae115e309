import * as v from 'valibot';

import { ROLES } from './roles';

const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;
const USERNAME = /^[A-Za-z0-9._-]{3,}$/;

function isIdentifier(typed: string): boolean {
  const identifier = typed.trim();
  return (identifier.includes('@') ? EMAIL : USERNAME).test(identifier);
}

export const loginInputSchema = v.object({
  email: v.pipe(
    v.string(),
    v.minLength(1, 'email atau username wajib diisi'),
    v.check(isIdentifier, 'format email tidak valid atau username minimal 3 karakter'),
  ),
  password: v.pipe(v.string(), v.minLength(8, 'password minimal 8 karakter')),
});

export const sessionUserSchema = v.object({
  id: v.string(),
  email: v.pipe(v.string(), v.regex(EMAIL)),
  name: v.string(),
  role: v.picklist(ROLES),
  up3: v.nullable(v.string()),
  ulp: v.nullable(v.string()),
  subUlp: v.nullable(v.string()),
  unitId: v.nullable(v.string()),
  isActive: v.boolean(),
  image: v.optional(v.nullable(v.string())),
});
export type SessionUser = v.InferOutput<typeof sessionUserSchema>;

/** What decides which records the server gives to a user. It may change while the app is open. */
export const cakupanAkun = ({ role, up3, ulp, subUlp }: SessionUser): string =>
  JSON.stringify([role, up3, ulp, subUlp]);

export const signInResponseSchema = v.object({
  token: v.pipe(v.string(), v.nonEmpty()),
  user: sessionUserSchema,
});
