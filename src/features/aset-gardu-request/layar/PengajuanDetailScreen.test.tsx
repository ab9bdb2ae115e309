import { fireEvent, screen } from '@testing-library/react-native';

import { apiClient } from '@/shared/api/client';
import { HttpError } from '@/shared/api/http';
import { useDialogs } from '@/shared/ui/dialog/dialog';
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

test.each([
  ['patch', 'PENDING', ['Setujui', 'Ya, setujui'], 'REQ-1: Request disetujui. Aset gardu baru telah dibuat.'],
  ['delete', 'DRAFT', ['Aksi lainnya', 'Hapus Request', 'Hapus'], 'REQ-1: Request telah dihapus.'],
  ['delete', 'DRAFT', ['Aksi lainnya', 'Hapus Request', 'Hapus'], 'REQ-1: Koneksi terputus'],
] as const)(
  'who opens the next request before a %s is answered reads which one it was, and stays there',
  async (...kasus) => {
    const [cara, status, aksi, pesan] = kasus;
    signIn({ role: 'ADMIN' });
    useDialogs.setState({ waiting: [] });
    async function buka(id: string) {
      const isi = { id, idRequest: `REQ-${id}`, status, updatedAt: '2026-03-02T01:00:00Z' };
      jest.spyOn(pengajuanApi, 'get').mockResolvedValue(isi);
      jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: isi });
      const layar = renderScreen(<AsetGarduRequestDetail mode="create" id={id} />, { url: '/detail' });
      await advance();
      return layar;
    }
    async function tekan(name: string) {
      fireEvent.press(screen.queryByRole('menuitem', { name }) ?? screen.getAllByRole('button', { name })[0]!);
      await advance(400);
    }
    const { unmount } = await buka('1');
    let jawab = { terima: (_: { status: number; data: object }) => {}, tolak: (_: Error) => {} };
    const jawaban = new Promise<never>((resolve, tolak) => (jawab = { terima: resolve as never, tolak }));
    jest.spyOn(apiClient, cara).mockReturnValueOnce(jawaban);
    for (const name of aksi) await tekan(name);
    unmount();
    const layar = await buka('2');
    if (pesan.endsWith('terputus')) jawab.tolak(new Error('Koneksi terputus'));
    else jawab.terima({ status: 200, data: {} });
    await advance(400);
    expect(useDialogs.getState().waiting.map(({ message }) => message)).toEqual([pesan]);
    await tekan('OK');
    expect(layar.getPathname()).toBe('/detail');
  },
);
