import { renderHook, waitFor } from '@testing-library/react-native';

import type { EditMode } from '@/shared/form/opening';
import { useForm } from '@/shared/form/use-form';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { useMuatEditLaporan } from './use-muat-edit-laporan';

beforeEach(emptyPhone);

test.each<[string, EditMode, string, object, string]>([
  ['its creator', 'edit', 'DRAFT', { createdBy: 'u1' }, 'filling'],
  ['its creator', 'edit-submit', 'REJECT', { createdBy: 'u1' }, 'filling'],
  ['its creator, after its approval', 'edit', 'CLOSED', { createdBy: 'u1' }, 'blocked'],
  ['its creator, who must submit a revision', 'edit', 'REJECT', { createdBy: 'u1' }, 'blocked'],
  ['somebody else', 'edit', 'DRAFT', { createdBy: 'u2' }, 'blocked'],
])('a link opens the form for %s: %s of a %s report', async (_, mode, status, laporan, hasil) => {
  signIn({ id: 'u1', role: 'YANTEK', ulp: 'Kota' });
  const bacaan = {
    modul: 'pengukuran_gardu',
    get: () => Promise.resolve({ id: 'L1', status, ulp: 'Kota', ...laporan }),
  } as const;
  const { result } = renderHook(() => {
    const form = useForm({ kind: 'edit', id: 'L1', mode }, () => ({ catatan: '' }));
    useMuatEditLaporan(form, bacaan, () => ({ catatan: 'terisi' }));
    return form;
  });
  await waitFor(() => expect(result.current.getState().status).toBe(hasil));
});
