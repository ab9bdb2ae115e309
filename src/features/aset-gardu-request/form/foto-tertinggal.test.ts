import { files } from '@/platform/files';
import type { NewPhoto } from '@/shared/form/photos';
import { fotoBernama } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { until } from '@/testing/until';

import { perJenis } from '../aturan/model';
import { bacaFotoTertinggal, simpanFotoTertinggal } from './foto-tertinggal';

test('photos outlive the files of their form, until a later save has no more of them', async () => {
  await emptyPhone();
  signIn({ role: 'TL_ULP' });
  const { foto, namaFoto } = fotoBernama();
  const [satu, dua] = (await foto('satu', 'dua')) as [NewPhoto, NewPhoto];
  const simpan = (trafo: readonly NewPhoto[]) =>
    simpanFotoTertinggal(
      'p1',
      perJenis((jenis) => (jenis === 'Trafo' ? trafo : [])),
    );
  const terbaca = async () => {
    const { Trafo } = await bacaFotoTertinggal('p1');
    return Promise.all(Trafo.map(namaFoto));
  };

  await simpan([satu, dua]);
  await Promise.all([satu, dua].map(({ uri }) => files.remove(uri)));
  expect(await terbaca()).toEqual(['satu', 'dua']);

  const [, sisa] = (await bacaFotoTertinggal('p1')).Trafo;
  await simpan([sisa!]);
  expect(await terbaca()).toEqual(['dua']);
  await simpan([]);
  expect(await terbaca()).toEqual([]);
  await until(async () => !(await files.info(sisa!.uri)));
});
