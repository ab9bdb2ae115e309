import { HttpError } from '@/shared/api/http';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { initNetListener } from '@/shared/network/net';
import { setSinyal } from '@/testing/laporan';
import { until } from '@/testing/until';

import { jagaCatatan, jagaSalinan, salinanTuntas } from './jaga-salinan';

test('what the phone can note by itself waits for no answer of the server, and changes that come together are one read', async () => {
  let jawab = () => {};
  const dibaca: string[] = [];
  const dicatat: string[] = [];
  jagaSalinan('temuan', async (id) => {
    dibaca.push(id);
    await new Promise<void>((selesai) => (jawab = selesai));
  });
  jagaCatatan('temuan', (id) => {
    dicatat.push(id);
    return Promise.resolve();
  });
  for (const resourceId of ['a', 'a', 'b']) emitRecordChanged({ resourceType: 'temuan', resourceId, where: 'server' });

  await Promise.race([salinanTuntas(), new Promise((lewat) => setTimeout(lewat, 20))]);
  expect([dibaca, dicatat]).toEqual([['a'], ['a', 'b']]);
  jawab();
  await new Promise((lewat) => setTimeout(lewat, 20));
  expect(dibaca).toEqual(['a', 'b']);
  jawab();
});

test('a record that couldn’t be read for want of a signal is read when that returns', async () => {
  const dibaca: string[] = [];
  let galat: HttpError | null = new HttpError('Koneksi terputus', { method: 'GET', path: '/', headers: new Headers() });
  initNetListener();
  jagaSalinan('gangguan', (id) => {
    dibaca.push(id);
    return galat ? Promise.reject(galat) : Promise.resolve();
  });
  setSinyal(true);
  emitRecordChanged({ resourceType: 'gangguan', resourceId: 'a', where: 'server' });
  await salinanTuntas();
  setSinyal(false);
  galat = null;
  setSinyal(true);
  await salinanTuntas();
  setSinyal(false);
  setSinyal(true);
  await salinanTuntas();
  expect(dibaca).toEqual(['a', 'a']);
});

test('what a full phone couldn’t note is noted as soon as there is room again', async () => {
  const catat = jest.fn().mockRejectedValueOnce(new Error('database or disk is full')).mockResolvedValue(undefined);
  jagaCatatan('inspeksi', catat);
  emitRecordChanged({ resourceType: 'inspeksi', resourceId: 'a', where: 'server' });
  await until(() => catat.mock.calls.length > 1);
});
