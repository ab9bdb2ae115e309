import { failureSchema, type Failures } from './failures';
import { openRoute } from './router';

/** For people and scripts outside the process: what tests do through the object that `startServer` gives. */
export function controlRoutes(failures: Failures) {
  return [
    openRoute('GET /__uji/ledger', { headers: [] }, ({ ledger }) => ledger),
    openRoute('POST /__uji/gagal', { headers: [], body: failureSchema }, ({ body }) => {
      failures.add(body);
    }),
  ];
}
