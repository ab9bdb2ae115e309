import { act, fireEvent, screen } from '@testing-library/react-native';
import { router } from 'expo-router';

import { DRAF_EKSEKUSI } from '@/features/eksekusi/form/draf';
import { isianBaru } from '@/features/eksekusi/form/isian';
import { apiClient } from '@/shared/api/client';
import { getDb } from '@/shared/db/sqlite';
import { useDraft } from '@/shared/form/use-draft';
import { useForm } from '@/shared/form/use-form';
import { listKind, writeCache } from '@/shared/offline/write-cache';
import { advance, advanceUntil } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { temuanApi } from '../api';
import { bacaTemuan } from '../rekaman';
import { TemuanDetail } from './TemuanDetail';

test('without a signal a finding that was never opened shows its row, but not what rests on its work orders', async () => {
  await emptyPhone();
  signIn({ role: 'TL_ULP' });
  const data = { id: 't1', idLaporan: 'TMN-1', status: 'OPEN', deskripsi: 'Dahan menempel', klasifikasi: 'VEGETASI' };
  await writeCache(getDb(), 'u1', [{ kind: listKind('temuan'), resourceId: 't1', data }], Date.now());
  setSinyal(false);
  renderScreen(<TemuanDetail id="t1" />);
  expect(await screen.findByText('Dahan menempel')).toBeTruthy();
  expect(screen.queryByText('Buat Work Order')).toBeNull();
});

test('without a signal a finding that the phone doesn’t have isn’t said to be missing, and opens once the signal is back', async () => {
  signIn({ role: 'HAR_ROW' });
  setSinyal(false);
  const temuan = bacaTemuan({ id: 't4', status: 'OPEN', deskripsi: 'Dahan menempel' });
  jest.spyOn(temuanApi, 'get').mockResolvedValue(temuan);
  renderScreen(<TemuanDetail id="t4" />);
  await advanceUntil(() => screen.queryByText(/^Temuan ini belum tersimpan di HP/));
  expect(screen.queryByText('Data temuan tidak ditemukan')).toBeNull();
  act(() => setSinyal(true));
  await advanceUntil(() => screen.queryByText('Dahan menempel'));
});

test('a team lead who has taken the work order back can hand the finding to another crew at once', async () => {
  signIn({ role: 'TL_ULP' });
  setSinyal(true);
  const wo = { id: 'w1', kode: 'WO-1', modul: 'eksekusi_row', peranPenerima: 'HAR_ROW' };
  const jawab = (status: string, statusWo: string) =>
    jest
      .spyOn(temuanApi, 'get')
      .mockResolvedValue(bacaTemuan({ id: 't2', status, workOrders: [{ ...wo, status: statusWo }] }));
  jawab('DELEGASI', 'DELEGASI');
  renderScreen(<TemuanDetail id="t2" />, { routes: { 'work-order/[id]': () => null } });
  await advanceUntil(() => screen.queryByText('WO-1'));
  expect(screen.queryByText('Buat Work Order')).toBeNull();
  fireEvent.press(screen.getByText('WO-1'));
  await advance();
  jawab('OPEN', 'CANCELLED');
  act(() => router.back());
  await advanceUntil(() => screen.queryByText('Buat Work Order'));
});

test('a finding that is opened over the form of its report doesn’t offer to begin another one', async () => {
  signIn({ role: 'HAR_ROW' });
  const temuan = bacaTemuan({ id: 't3', status: 'OPEN', klasifikasi: 'VEGETASI', deskripsi: 'Dahan menempel' });
  jest.spyOn(temuanApi, 'get').mockResolvedValue(temuan);
  function Form() {
    useDraft(
      useForm({ kind: 'new' }, () => isianBaru('2026-12-30', 't3')),
      'eksekusi-row',
      DRAF_EKSEKUSI,
    );
    return null;
  }
  renderScreen(<Form />, { routes: { 'temuan/[id]': () => <TemuanDetail id="t3" /> } });
  act(() => router.push('/temuan/t3'));
  await advanceUntil(() => screen.queryByText('Dahan menempel'));
  expect(screen.queryByText('Mulai Kerjakan')).toBeNull();
  act(() => router.back());
  act(() => router.replace('/temuan/t3'));
  await advanceUntil(() => screen.queryByText('Mulai Kerjakan'));
});

test('a crew whose report of a finding still waits reads so there, and comes to the report', async () => {
  signIn({ role: 'HAR_ROW' });
  const temuan = bacaTemuan({ id: 't6', status: 'DELEGASI', klasifikasi: 'VEGETASI', deskripsi: 'Dahan menempel' });
  jest.spyOn(temuanApi, 'get').mockResolvedValue(temuan);
  const laporan = { type: 'eksekusi_row.create', resource_type: 'eksekusi_row', resource_id: 'l1' };
  await queueMutation('u1', { ...laporan, payload: JSON.stringify({ header: { temuanId: 't6' } }) });
  const { getPathname } = renderScreen(<TemuanDetail id="t6" />, { routes: { 'eksekusi-row/[id]': () => null } });
  await advanceUntil(() => screen.queryByText('Laporan menunggu terkirim'));
  expect(screen.queryByText('Mulai Kerjakan')).toBeNull();
  fireEvent.press(screen.getByText('Laporan menunggu terkirim'));
  expect(getPathname()).toBe('/eksekusi-row/l1');
});

test.each([
  ['patch', [/^Cancel Temuan/, 'Ya, cancel'], 'TMN-5: Temuan dibatalkan (CANCELLED).'],
  ['delete', [/^Hapus Temuan/, 'Hapus'], 'TMN-5: Temuan telah dihapus.'],
] as const)(
  'who opens the next finding before a %s is answered reads which one it was, and stays there',
  async (...kasus) => {
    const [cara, aksi, pesan] = kasus;
    signIn({ role: 'ADMIN' });
    const get = jest.spyOn(temuanApi, 'get');
    async function buka(id: string) {
      get.mockResolvedValue(bacaTemuan({ id, idLaporan: `TMN-${id}`, status: 'OPEN', deskripsi: 'Dahan menempel' }));
      const layar = renderScreen(<TemuanDetail id={id} />, { url: '/detail', routes: { 'temuan/index': () => null } });
      await advanceUntil(() => screen.queryByText('Dahan menempel'));
      return layar;
    }
    async function tekan(name: string | RegExp) {
      fireEvent.press(screen.getAllByRole('button', { name })[0]!);
      await advance(400);
    }
    const { unmount } = await buka('5');
    let terima = (_: { status: number; data: object }) => {};
    jest.spyOn(apiClient, cara).mockReturnValueOnce(new Promise((resolve) => (terima = resolve)));
    for (const name of ['Aksi lainnya', ...aksi]) await tekan(name);
    unmount();
    const layar = await buka('6');
    terima({ status: 200, data: {} });
    await advance(400);
    expect(screen.getByText(pesan)).toBeTruthy();
    await tekan('OK');
    expect(layar.getPathname()).toBe('/detail');
  },
);

test.each([
  ['a crew can start a finding that was opened again after each approved report', 'reopen', 'CLOSED', true],
  ['but not while one of them waits for its approval', 'reopen', 'PENDING', false],
  ['nor while the phone doesn’t know that it was opened again', 'create', 'CLOSED', false],
])('%s', async (_, action, status, ada) => {
  signIn({ role: 'HAR_ROW' });
  setSinyal(true);
  const workflowHistory = [{ action }, { action }];
  const temuan = bacaTemuan({ id: 't5', status: 'OPEN', klasifikasi: 'VEGETASI', workOrders: [], workflowHistory });
  const row = ['CLOSED', status].map((satu, ke) => ({ id: `r${ke}`, idLaporan: `ROW-${ke}`, status: satu }));
  jest.spyOn(temuanApi, 'get').mockResolvedValue(temuan);
  jest.spyOn(temuanApi, 'getLaporanChain').mockResolvedValue({ row, p0: [], jtmr: [] });
  renderScreen(<TemuanDetail id="t5" />);
  await advanceUntil(() => screen.queryByText(/ROW-1/));
  expect(screen.queryByText('Mulai Kerjakan') !== null).toBe(ada);
});
