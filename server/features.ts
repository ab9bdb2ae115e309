import { type MutationType } from './core/mutation';
import { type Route } from './core/router';
import { auth } from './features/auth';
import { forgotPassword } from './features/forgot-password';
import { foto } from './features/foto';
import { gardu } from './features/gardu';
import { jaringan } from './features/jaringan';
import { laporan } from './features/laporan';
import { master } from './features/master';
import { peta } from './features/peta';
import { photos } from './features/photos';
import { powersync } from './features/powersync';
import { push } from './features/push';

/** Paths, and kinds of changes that the outbox delivers. */
export type Feature = readonly (Route | MutationType)[];

/**
 * What the server can do, a file for each feature. To add yours:
 *
 * 1. Its records get a line in `data/state.ts`; their type and demo rows go into a file beside it.
 * 2. Its file in `features/` lists what it answers and what it applies:
 *
 *        export const temuan = [
 *          route('GET /api/temuan/:id', {}, ({ state, params }) => found(state.temuan.get(params.id), 'Temuan')),
 *          mutation('temuan.create', { payload: temuanSchema, roles: PELAPOR }, ({ state, resourceId, payload }) => {
 *            state.temuan.set(resourceId, { id: resourceId, ...payload });
 *          }),
 *        ];
 *
 *    Token, role, headers, and the shape of query, body or payload are checked before your function runs. What a path
 *    returns is sent as JSON. `throw new Refusal(409, 'Sudah disetujui')` refuses, in both.
 * 3. The list gets a line here.
 */
export const features: Feature = [
  ...auth,
  ...forgotPassword,
  ...push,
  ...gardu,
  ...master,
  ...jaringan,
  ...laporan,
  ...foto,
  ...photos,
  ...powersync,
  ...peta,
];
