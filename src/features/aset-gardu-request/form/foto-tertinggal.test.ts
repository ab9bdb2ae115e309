import { files } from '@/platform/files';
import { useAuth } from '@/shared/auth/store';
import type { NewPhoto } from '@/shared/form/photos';
import { fotoBernama } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { until } from '@/testing/until';

import { perJenis } from '../aturan/model';
import { bacaFotoTertinggal, jagaFoto } from './foto-tertinggal';

test('photos outlive their form and a save that was cut short, until all have arrived', async () => {
  await emptyPhone();
  signIn({ role: 'TL_ULP' });
  const { foto, namaFoto } = fotoBernama();
  const [satu, dua] = (await foto('satu', 'dua')) as [NewPhoto, NewPhoto];
  const jaga = (trafo: readonly NewPhoto[]) =>
    jagaFoto(
      'p1',
      perJenis((jenis) => (jenis === 'Trafo' ? trafo : [])),
      useAuth.getState().user?.id,
    );
  const terbaca = async () => {
    const { Trafo } = await bacaFotoTertinggal('p1');
    return Promise.all(Trafo.map(namaFoto));
  };

  const terputus = await jaga([satu, dua]);
  await Promise.all([satu, dua].map(({ uri }) => files.remove(uri)));
  expect(await terbaca()).toEqual(['satu', 'dua']);
  terputus.sampai(satu);
  await until(async () => (await terbaca()).length < 2);
  expect(await terbaca()).toEqual(['dua']);

  const [sisa] = (await bacaFotoTertinggal('p1')).Trafo;
  const lagi = await jaga([sisa!]);
  lagi.sampai(lagi.foto.Trafo[0]!);
  expect(await lagi.selesai()).toBe(true);
  expect(await terbaca()).toEqual([]);
  await until(async () => !(await files.info(sisa!.uri)));
});
