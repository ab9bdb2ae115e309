import { act, waitFor } from '@testing-library/react-native';

import { apiClient } from '@/shared/api/client';
import { createForm } from '@/shared/form/form';
import type { Opening } from '@/shared/form/opening';
import { tunggu } from '@/shared/util/tunggu';
import { emptyPhone } from '@/testing/phone';
import { deliver, emptyReplica, show } from '@/testing/replika';

import { useGarduDetailPS } from '../data/replika';
import { rowToAsetGardu } from '../rekaman';
import { isianGarduBaru, periksaGardu } from './isian';
import { usePilihGardu } from './use-pilih-gardu';

const BARU = { kind: 'new' } as const;
const DRAF = { kind: 'draft', draftId: 'd' } as const;
const mulai = { asetGarduId: '1', workOrderId: '' };

// Once only, since it takes the open replica's file away.
beforeAll(emptyPhone);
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

test.each<Opening>([BARU, DRAF])('a work order for a removed double can be answered: %j', async (opening) => {
  const wo = {
    id: 'wo',
    kode: 'WO-1',
    asetGarduId: 'dihapus',
    kodeGardu: 'GT-1',
    ulp: 'Kota',
    latitude: -1,
    longitude: 122,
  };
  jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: wo });
  const dariWo = { asetGarduId: 'dihapus', workOrderId: 'wo' };
  const form = createForm(opening, isianGarduBaru(null, BARU, dariWo), 'filling');
  const { result } = await show(() => usePilihGardu(form, { mulai: dariWo }));
  // Before the first download, every substation is missing.
  await act(() => tunggu(100));
  expect(form.read().asetGarduId).toBeNull();
  // The one that is left tells what the order doesn't. With three phases, an officer would have to measure two that aren't there.
  await deliver('aset_gardu', [{ kode_gardu: 'gt-1 ', ulp: 'Kota', fasa: 1, latitude: -2, longitude: 122 }]);
  await waitFor(() => expect(form.read()).toMatchObject({ asetGarduId: 'dihapus', kodeGardu: 'GT-1', latitude: '-1' }));
  expect(form.read().garduSnapshot).toMatchObject({ id: 'dihapus', fasa: 1 });
  expect([periksaGardu(form.read()), result.current.kunci]).toEqual([null, 'Dari WO']);
});
