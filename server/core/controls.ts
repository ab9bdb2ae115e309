import { failureSchema, type Failures } from './failures';
import { openRoute } from './router';

/** Lets people and scripts outside the process read the ledger and cause failures, as tests do directly. */
export function controlRoutes(failures: Failures) {
  return [
    openRoute('GET /__uji/ledger', { headers: [] }, ({ ledger }) => ledger),
    openRoute('POST /__uji/gagal', { headers: [], body: failureSchema }, ({ body }) => {
      failures.add(body);
    }),
  ];
}
