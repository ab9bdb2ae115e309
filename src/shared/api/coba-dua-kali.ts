import { SECOND_MS } from '@/shared/util/durasi';
import { tunggu } from '@/shared/util/tunggu';

import { isServersVerdict } from './http';

/**
 * For whoever asks for many things in a row: asks again after a second, unless the server itself has refused. Where a gateway allows only
 * so many requests a second, the phone would otherwise be refused ever faster, and get hardly anything.
 */
export async function cobaDuaKali<Hasil>(minta: () => Promise<Hasil>): Promise<Hasil> {
  try {
    return await minta();
  } catch (failure) {
    if (isServersVerdict(failure, 403, 404)) throw failure;
    await tunggu(SECOND_MS);
    return minta();
  }
}
