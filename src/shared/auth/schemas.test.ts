import * as v from 'valibot';

import { loginInputSchema } from './schemas';

const BAD_IDENTIFIER = 'format email tidak valid atau username minimal 3 karakter';

test.each([
  ['budi@kantor.example', 'rahasia1', []],
  ['  b.d ', 'rahasia1', []],
  ['', '', ['email atau username wajib diisi', BAD_IDENTIFIER, 'password minimal 8 karakter']],
  ['ab', 'rahasia1', [BAD_IDENTIFIER]],
  ['a bc', 'rahasia1', [BAD_IDENTIFIER]],
  ['budi@kantor', 'rahasia1', [BAD_IDENTIFIER]],
  ['a@b@c.d', 'rahasia1', [BAD_IDENTIFIER]],
  ['budi', '1234567', ['password minimal 8 karakter']],
])('signing in as %j with %j reports %j', (email, password, messages) => {
  const result = v.safeParse(loginInputSchema, { email, password });
  expect((result.issues ?? []).map(({ message }) => message)).toEqual(messages);
});
