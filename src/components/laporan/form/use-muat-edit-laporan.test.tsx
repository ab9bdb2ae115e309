import { renderHook, waitFor } from '@testing-library/react-native';

import { HttpError } from '@/shared/api/http';
import type { EditMode } from '@/shared/form/opening';
import { useForm } from '@/shared/form/use-form';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import type { Laporan } from '@/shared/laporan/rekaman';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { useMuatEditLaporan } from './use-muat-edit-laporan';

beforeEach(emptyPhone);

const modul = 'pengukuran_gardu';

function bukaForm(get: () => Promise<Laporan>, mode: EditMode) {
  const { result } = renderHook(() => {
    const form = useForm({ kind: 'edit', id: 'L1', mode }, () => ({ catatan: '' }));
    return { form, muat: useMuatEditLaporan(form, { modul, get }, () => ({ catatan: 'terisi' })) };
  });
  return result;
}

test.each<[string, EditMode, string, object, string]>([
  ['its creator', 'edit', 'DRAFT', { createdBy: 'u1' }, 'filling'],
  ['its creator', 'edit-submit', 'REJECT', { createdBy: 'u1' }, 'filling'],
  ['its creator, after its approval', 'edit', 'CLOSED', { createdBy: 'u1' }, 'blocked'],
  ['its creator, who must submit a revision', 'edit', 'REJECT', { createdBy: 'u1' }, 'blocked'],
  ['somebody else', 'edit', 'DRAFT', { createdBy: 'u2' }, 'blocked'],
])('a link opens the form for %s: %s of a %s report', async (_, mode, status, laporan, hasil) => {
  signIn({ id: 'u1', role: 'YANTEK', ulp: 'Kota' });
  const { current } = bukaForm(() => Promise.resolve({ id: 'L1', status, ulp: 'Kota', ...laporan }), mode);
  await waitFor(() => expect(current.form.getState().status).toBe(hasil));
});

test('a report that was deleted on the server is not edited from its copy', async () => {
  signIn({ id: 'u1', role: 'YANTEK', ulp: 'Kota' });
  const get = jest.fn(() => Promise.resolve<Laporan>({ id: 'L1', status: 'DRAFT', createdBy: 'u1' }));
  await bacaTerbaru({ modul, get }, 'L1');
  const permintaan = { method: 'GET', path: '/', headers: new Headers() };
  get.mockRejectedValue(new HttpError('Not found', permintaan, { status: 404, data: {} }));
  const hasil = bukaForm(get, 'edit');
  await waitFor(() => expect(hasil.current.muat.halangan).toMatchObject({ judul: 'Laporan tidak ada lagi di server' }));
});
