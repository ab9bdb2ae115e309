import { emitRecordChanged } from '@/shared/mutation-queue/acara';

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
});
