import { act, fireEvent, screen } from '@testing-library/react-native';

import { apiClient } from '@/shared/api/client';
import { enqueueMutation } from '@/shared/mutation-queue/queue/enqueue';
import { setSinyal } from '@/testing/laporan';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { DetailWorkOrderScreen } from './DetailWorkOrderScreen';

test('who shares a work order is told that his report of it still waits on this phone', async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'YANTEK' });
  setSinyal(true);
  await queueMutation('u1', {
    type: 'pemeliharaan_gardu.create',
    resource_type: 'pemeliharaan_gardu',
    resource_id: 'l1',
    payload: JSON.stringify({ laporan: { id: 'l1', workOrderId: 'w1' } }),
  });
  const wo = { id: 'w1', kode: 'WO-1', modul: 'pemeliharaan_gardu', status: 'OPEN', temuanId: 't1', laporan: [] };
  jest
    .spyOn(apiClient, 'get')
    .mockImplementation((alamat) =>
      Promise.resolve({ status: 200, data: alamat === '/api/bagikan-wa' ? { teks: 'Temuan' } : wo }),
    );
  renderScreen(<DetailWorkOrderScreen id="w1" />, { url: '/work-order/w1' });
  await screen.findByText(/tersimpan di HP ini dan menunggu terkirim/);
  fireEvent.press(screen.getAllByRole('button', { name: 'Bagikan ke WhatsApp' })[0]!);
  expect(await screen.findByText(/tidak ikut dibagikan: perubahan\.$/)).toBeTruthy();
});

test('who has made a mistake in a report that still waits comes to it from its work order', async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'HAR_KONSTRUKSI' });
  setSinyal(true);
  await queueMutation('u1', {
    type: 'pemeliharaan_gardu.create',
    resource_type: 'pemeliharaan_gardu',
    resource_id: 'l1',
    payload: JSON.stringify({ parent: { id: 'l1', workOrderId: 'w1' } }),
  });
  const wo = { id: 'w1', modul: 'pemeliharaan_gardu', status: 'DELEGASI', peranPenerima: 'HAR_KONSTRUKSI' };
  jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: wo });
  const routes = { 'pemeliharaan-gardu/[id]': () => null };
  const { getPathname } = renderScreen(<DetailWorkOrderScreen id="w1" />, { url: '/work-order/w1', routes });
  fireEvent.press(await screen.findByRole('button', { name: 'Laporan menunggu terkirim' }));
  expect(getPathname()).toBe('/pemeliharaan-gardu/l1');
});

test('who has corrected a report without a signal isn’t asked to correct it again', async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'HAR_KONSTRUKSI' });
  setSinyal(true);
  const laporan = [{ id: 'l1', status: 'REJECT' }];
  const wo = {
    id: 'w1',
    kode: 'WO-1',
    modul: 'pemeliharaan_gardu',
    status: 'REJECT',
    peranPenerima: 'HAR_KONSTRUKSI',
    laporan,
  };
  jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: wo });
  renderScreen(<DetailWorkOrderScreen id="w1" />, { url: '/work-order/w1' });
  await screen.findByText('Perbaiki Laporan');
  expect(screen.getByText(/perlu diperbaiki/)).toBeTruthy();

  await act(() =>
    enqueueMutation({
      type: 'pemeliharaan_gardu.edit',
      resourceType: 'pemeliharaan_gardu',
      resourceId: 'l1',
      payload: {},
    }),
  );
  await screen.findByText('Laporan menunggu terkirim');
  expect(screen.queryByText(/perlu diperbaiki/)).toBeNull();
});

test.each([
  ['pemeliharaan_gardu', true],
  ['pemeliharaan_jtmr', false],
])('the jobs that a work order of the kind %s asks for stand in its form: %s', async (modul, diForm) => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'HAR_KONSTRUKSI' });
  setSinyal(true);
  const wo = { id: 'w1', kode: 'WO-1', modul, status: 'DELEGASI', pekerjaan: [{ item: 'Ganti FCO' }] };
  jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: wo });
  renderScreen(<DetailWorkOrderScreen id="w1" />, { url: '/work-order/w1' });
  await screen.findByText('Ganti FCO');
  expect(screen.queryByText(/terisi otomatis di form/) !== null).toBe(diForm);
});
