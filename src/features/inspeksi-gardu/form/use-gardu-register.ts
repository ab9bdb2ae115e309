import { useGarduDetailPS } from '@/features/gardu/data/replika';
import type { Form } from '@/shared/form/form';
import { usePrefill, useValue } from '@/shared/form/use-form';

import { garduBeton } from '../aturan/daftar-periksa';
import { denganGardu, type IsianInspeksi } from './isian';

/** Chooses the substation that a link named, once the register has it. Tells whether the chosen one stands in a building. */
export function useGarduRegister(form: Form<IsianInspeksi>, asetGarduId: string): { beton: boolean } {
  const idGardu = useValue(form, ({ gardu }) => gardu?.id);
  const preset = form.opening.kind === 'new' ? asetGarduId : '';
  const { data } = useGarduDetailPS(idGardu ?? (preset || null));
  usePrefill(form, data, (gardu, isian) => (isian.gardu ? {} : denganGardu(gardu)(isian)));
  return { beton: !!idGardu && data?.id === idGardu && garduBeton(data.jenis) };
}
