import { pengukuranGarduApi } from '@/features/gardu/data/pengukuran';
import type { AsetGardu } from '@/features/gardu/rekaman';
import type { Form } from '@/shared/form/form';
import { adaJaringan } from '@/shared/network/net';

import { usulanDariPengukuran } from '../aturan/usulan';
import type { IsianSeimbang } from './isian';

/** Asks for the last measurement of the substation that was just picked. Without an answer there is simply no proposal. */
export async function cariUsulan(
  form: Form<IsianSeimbang>,
  { id, kodeGardu }: Pick<AsetGardu, 'id' | 'kodeGardu'>,
): Promise<void> {
  form.fill({ usulan: null });
  if (!adaJaringan()) return;
  const jawaban = await pengukuranGarduApi.terakhir({ asetGarduId: id, kodeGardu, mode: 'JURUSAN' }).catch(() => null);
  if (jawaban && form.read().asetGarduId === id) form.fill({ usulan: usulanDariPengukuran(jawaban.laporan) });
}
