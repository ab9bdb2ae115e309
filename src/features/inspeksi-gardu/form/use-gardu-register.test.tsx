import { act, waitFor } from '@testing-library/react-native';

import { rowToAsetGardu } from '@/features/gardu/rekaman';
import { createForm } from '@/shared/form/form';
import { deliver, emptyReplica, show } from '@/testing/replika';

import { isianBaru, ringkasGardu, ubahKomponen } from './isian';
import { useGarduRegister } from './use-gardu-register';

const BETON = { id: 'g1', kode_gardu: 'A', jenis: 'Beton' };
const PORTAL = { id: 'g2', kode_gardu: 'B', jenis: 'Portal' };

beforeEach(emptyReplica);

test('the tick that a concrete substation has lost comes back with another one, unless it was touched', async () => {
  await deliver('aset_gardu', [BETON, PORTAL]);
  const form = createForm({ kind: 'new' }, isianBaru(1, '2026-01-05'), 'filling');
  const pilih = (baris: typeof BETON) => act(() => form.change({ gardu: ringkasGardu(rowToAsetGardu(baris)) }));
  const FCO = (ada: boolean) => waitFor(() => expect(form.read().daftar.FCO.ada).toBe(ada));
  await show(() => useGarduRegister(form, ''));

  pilih(BETON);
  await FCO(false);
  pilih(PORTAL);
  await FCO(true);

  pilih(BETON);
  await FCO(false);
  act(() => form.change(ubahKomponen('FCO', () => ({ ada: false }))));
  pilih(PORTAL);
  await FCO(false);
});
