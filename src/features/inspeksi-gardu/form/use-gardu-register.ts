import { useEffect, useRef } from 'react';

import { useGarduDetailPS } from '@/features/gardu/data/replika';
import type { Form } from '@/shared/form/form';
import { useFormState, usePrefill } from '@/shared/form/use-form';

import { garduBeton, komponenBelumDisentuh, type DraftKomponen } from '../aturan/daftar-periksa';
import { laporanLama, ringkasGardu, ubahKomponen, type IsianInspeksi } from './isian';

/**
 * What the register knows of the form's substation: it serves the one that a link named, and says whether the chosen one
 * stands in a building. Such a substation usually has no fuse cut-outs, so these lose their tick while nothing was entered.
 */
export function useGarduRegister(form: Form<IsianInspeksi>, asetGarduId: string): { beton: boolean } {
  const { idGardu, dipilih } = useFormState(form, ({ status, values: { gardu, koreksi } }) => ({
    idGardu: gardu?.id,
    // The substation of a stored record was inspected already.
    dipilih: status === 'filling' && gardu !== null && gardu.id !== koreksi?.laporan.asetGarduId,
  }));
  const preset = form.opening.kind === 'new' ? asetGarduId : '';
  const { data } = useGarduDetailPS(idGardu ?? (preset || null));
  usePrefill(form, data, (gardu, isian) => (isian.gardu ? {} : { gardu: ringkasGardu(gardu) }));

  const beton = !!idGardu && data?.id === idGardu && garduBeton(data.jenis);
  const disarankan = useRef<string>(undefined);
  const dilepas = useRef<DraftKomponen>(undefined);
  // The tick was taken for another substation. Whoever has touched it since has decided for themselves.
  useEffect(() => {
    disarankan.current = undefined;
    if (form.read().daftar.FCO === dilepas.current) form.fill(ubahKomponen('FCO', () => ({ ada: true })));
  }, [form, idGardu]);
  // An unfinished inspection that is opened again has had this advice.
  const dariDraf = useFormState(form, ({ draft }) => draft !== null);
  useEffect(() => {
    if (dariDraf) disarankan.current = form.read().gardu?.id;
  }, [form, dariDraf]);
  useEffect(() => {
    if (!beton || !dipilih || disarankan.current === idGardu || laporanLama(form.read())) return;
    disarankan.current = idGardu;
    if (!komponenBelumDisentuh(form.read(), 'FCO')) return;
    form.fill(ubahKomponen('FCO', () => ({ ada: false })));
    dilepas.current = form.read().daftar.FCO;
  }, [form, beton, dipilih, idGardu]);
  return { beton };
}
