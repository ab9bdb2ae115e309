import { tambahHasil } from '@/features/inspeksi-rutin/kirim/hasil';
import { mulaiSesi } from '@/features/inspeksi-rutin/kirim/sesi';
import { listActiveFotoRows } from '@/shared/foto-queue/queue/daftar';
import { hasilBaru, sesiBaru } from '@/testing/inspeksi-rutin';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { buatPembacaTulisan } from './tulisan';

test('the photo of a patrol’s result is known by the place of that result', async () => {
  await emptyPhone();
  signIn('u1');
  const { id: sesiId } = await mulaiSesi(sesiBaru());
  await tambahHasil({ ...(await hasilBaru('h1')), sesiId });
  const tulisan = await buatPembacaTulisan()('u1', await listActiveFotoRows());
  expect([...tulisan.values()]).toEqual(['Seksi 1']);
});
