import { act, waitFor } from '@testing-library/react-native';

import { createForm } from '@/shared/form/form';
import { deliver, emptyReplica, show } from '@/testing/replika';

import { useGarduDetailPS } from '../data/replika';
import { rowToAsetGardu } from '../rekaman';
import { isianGarduBaru } from './isian';
import { usePilihGardu } from './use-pilih-gardu';

const BARU = { kind: 'new' } as const;
const mulai = { asetGarduId: '1', workOrderId: '' };

beforeEach(emptyReplica);

test.each([
  ['is taken', null, 'TAUTAN'],
  ["doesn't replace the officer's own choice", 'SENDIRI', 'SENDIRI'],
])('the substation of a link that arrives late %s', async (_, pilihan, kodeGardu) => {
  const form = createForm(BARU, isianGarduBaru(null, BARU, mulai), 'filling');
  const { result } = await show(() => ({ ...usePilihGardu(form, { mulai }), tiba: useGarduDetailPS('1').data }));
  if (pilihan) act(() => result.current.pilih(rowToAsetGardu({ id: '2', kode_gardu: pilihan })));

  await deliver('aset_gardu', [{ kode_gardu: 'TAUTAN' }]);
  await waitFor(() => expect([result.current.tiba?.kodeGardu, form.read().kodeGardu]).toEqual(['TAUTAN', kodeGardu]));
});
