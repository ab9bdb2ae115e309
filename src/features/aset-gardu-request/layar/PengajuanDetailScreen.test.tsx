import { fireEvent, screen } from '@testing-library/react-native';

import { apiClient } from '@/shared/api/client';
import { HttpError } from '@/shared/api/http';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { pengajuanApi } from '../api';
import { LanjutkanPengajuanScreen } from './FormPengajuanScreen';
import { AsetGarduRequestDetail } from './PengajuanDetailScreen';

test('an approver whom a colleague has forestalled sees what became of the request', async () => {
  await emptyPhone();
  stopClock();
  setSinyal(true);
  signIn({ role: 'TL_UP3' });
  const get = jest.spyOn(pengajuanApi, 'get').mockResolvedValue({ id: 'p1', status: 'PENDING' });
  const permintaan = { method: 'PATCH', path: '/', headers: new Headers() };
  const ditolak = new HttpError('gagal', permintaan, { status: 409, data: { error: 'Status sudah berubah' } });
  jest.spyOn(apiClient, 'patch').mockRejectedValue(ditolak);
  renderScreen(<AsetGarduRequestDetail mode="create" id="p1" />);
  await advance();

  get.mockResolvedValue({ id: 'p1', status: 'CLOSED' });
  for (const name of ['Setujui', 'Ya, setujui']) {
    fireEvent.press(screen.getByRole('button', { name }));
    await advance(400);
  }
  expect(screen.getByText('Disetujui')).toBeTruthy();
  expect(screen.queryByRole('button', { name: 'Setujui' })).toBeNull();
});

test('a reason for a rejection that doesn’t arrive is still there, and never reopens what a colleague has approved', async () => {
  const get = jest.spyOn(pengajuanApi, 'get').mockResolvedValue({ id: 'p1', status: 'PENDING' });
  const patch = jest.spyOn(apiClient, 'patch').mockRejectedValue(new Error('Koneksi terputus'));
  renderScreen(<AsetGarduRequestDetail mode="create" id="p1" />);
  await advance();
  fireEvent.press(screen.getByRole('button', { name: 'Tolak' }));
  await advance(400);
  fireEvent.changeText(screen.getByLabelText('Alasan'), 'Kode gardu tidak sesuai');
  get.mockResolvedValue({ id: 'p1', status: 'CLOSED' });
  patch.mockClear();
  for (const kali of [1, 2]) {
    fireEvent.press(screen.getByRole('button', { name: 'Tolak Request' }));
    await advance(400);
    expect(screen.getByLabelText('Alasan').props.value).toBe('Kode gardu tidak sesuai');
    expect(patch).toHaveBeenCalledTimes(kali);
  }
  expect(patch.mock.lastCall?.[1]).toMatchObject({ action: 'reject' });
});

test('an approver looks again at a request that its author has changed since, also when its history lacks that', async () => {
  const versi = (menit: number, kapasitas: number) => {
    return { id: 'p1', status: 'PENDING', updatedAt: `2026-03-02T01:0${menit}:00Z`, payload: { kapasitas } };
  };
  const get = jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: versi(1, 100) });
  jest.spyOn(pengajuanApi, 'get').mockResolvedValue(versi(1, 100));
  const patch = jest.spyOn(apiClient, 'patch').mockResolvedValue({ status: 200, data: { id: 'p1' } });
  patch.mockClear();
  renderScreen(<AsetGarduRequestDetail mode="create" id="p1" />);
  await advance();
  get.mockResolvedValue({ status: 200, data: versi(2, 250) });
  for (const kali of [0, 1]) {
    for (const name of ['Setujui', 'Ya, setujui']) {
      fireEvent.press(screen.getByRole('button', { name }));
      await advance(400);
    }
    expect(patch).toHaveBeenCalledTimes(kali);
  }
});

test('the approver of a revision reads its note on its page, and its author the reason of a refusal also in its form', async () => {
  const get = jest.spyOn(pengajuanApi, 'get');
  const ajukan = { action: 'submit_revision', to: 'REVISION', note: 'Ada data baru.' };
  get.mockResolvedValue({ id: 'p2', status: 'REVISION', workflowHistory: [ajukan] });
  const halaman = renderScreen(<AsetGarduRequestDetail mode="create" id="p2" />);
  await advance();
  expect(screen.getByText('Ada data baru.')).toBeTruthy();
  halaman.unmount();

  get.mockResolvedValue({ id: 'p2', status: 'REJECT', rejectReason: 'Foto buram', workflowHistory: [ajukan] });
  renderScreen(<LanjutkanPengajuanScreen mode="create" requestId="p2" />);
  await advanceUntil(() => screen.queryByLabelText('Kode Gardu'));
  expect([screen.queryByText('Foto buram'), screen.queryByText('Ada data baru.')]).toEqual([expect.anything(), null]);
});
