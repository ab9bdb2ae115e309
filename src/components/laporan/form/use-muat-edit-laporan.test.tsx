import { renderHook, screen, waitFor } from '@testing-library/react-native';
import { useState } from 'react';

import { LayarForm } from '@/components/form/layar/LayarForm';
import { useKeluar } from '@/components/form/layar/use-keluar';
import { HttpError } from '@/shared/api/http';
import type { EditMode } from '@/shared/form/opening';
import { useForm } from '@/shared/form/use-form';
import { useSubmit } from '@/shared/form/use-submit';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import type { Laporan } from '@/shared/laporan/rekaman';
import { advance, stopClock } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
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

test('a form isn’t held up by a line that never answers while the phone has the report', async () => {
  signIn({ id: 'u1', role: 'YANTEK', ulp: 'Kota' });
  const get = jest.fn(() => Promise.resolve<Laporan>({ id: 'L1', status: 'REJECT', createdBy: 'u1' }));
  await bacaTerbaru({ modul, get }, 'L1');
  stopClock();
  get.mockReturnValue(new Promise(() => {}));
  const { current } = bukaForm(get, 'edit-submit');
  await advance(4000);
  expect(current.form.getState().status).toBe('loading');
  for (let kali = 0; kali < 5; kali += 1) await advance(500);
  expect(current.form.getState().status).toBe('filling');
});

function FormKoreksi({ laporan }: { laporan: Laporan }) {
  const form = useForm({ kind: 'edit', id: 'L1', mode: 'edit-submit' }, () => ({ catatan: '' }));
  const [bacaan] = useState(() => ({ modul, get: () => Promise.resolve(laporan) }) as const);
  const muat = useMuatEditLaporan(form, bacaan, () => ({ catatan: 'terisi' }));
  const keluar = useKeluar(form, { rute: 'pengukuran-gardu' });
  const kirim = useSubmit(form, { check: () => null, save: () => Promise.resolve(''), done: () => {} });
  return (
    <LayarForm form={form} muat={muat} modul="pengukuran-gardu" kirim={kirim} keluar={keluar} teks={{ kirim: 'Kirim' }}>
      <></>
    </LayarForm>
  );
}

test.each([
  ['reject', 'PENDING'],
  ['reopen', 'CLOSED'],
])('the reason of a %s stands in the form that mends the report', async (action, from) => {
  signIn({ id: 'u1', role: 'YANTEK', ulp: 'Kota' });
  const workflowHistory = [{ action, from, to: 'REJECT', note: 'Fasa S tertukar', byName: 'Eko' }];
  renderScreen(<FormKoreksi laporan={{ id: 'L1', status: 'REJECT', createdBy: 'u1', workflowHistory }} />);
  for (let kali = 0; kali < 5; kali += 1) await advance(10);
  expect(screen.getByText('Fasa S tertukar')).toBeTruthy();
});
