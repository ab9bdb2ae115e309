import { isSaved } from '@/shared/offline/service';
import { bacaRow, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { pelapor } from '../../../server/testing/laporan';
import { notifikasiApi } from './api';
import { bawaLaporanDikembalikan } from './dikembalikan';

const standIn = withStandIn();
beforeEach(emptyPhone);

const bacaKotak = async () => bawaLaporanDikembalikan((await notifikasiApi.daftar()).rows);

test('a report that was sent back can be corrected without a signal as soon as the inbox has told of it', async () => {
  standIn.signIn('joko');
  const joko = await pelapor(standIn.server, 'joko', 'eksekusi-row');
  const eko = await pelapor(standIn.server, 'eko', 'eksekusi-row');
  const [{ laporan }, { laporan: selesai }] = [await joko.buat(), await joko.buat()];
  for (const { id } of [laporan, selesai]) {
    await joko.pindahkan(id, { action: 'submit_new', targetStatus: 'PENDING' });
    await bacaRow(id);
    await eko.putuskan(id, 'reject', 'foto sesudah buram');
  }
  await joko.pindahkan(selesai.id, { action: 'submit_revision', targetStatus: 'REVISION' });
  await eko.putuskan(selesai.id, 'approve');

  await bacaKotak();
  const diminta = () => standIn.asked().filter((path) => path.endsWith(laporan.id)).length;
  const sebelum = diminta();
  await bacaKotak();
  expect(diminta()).toBe(sebelum);

  setSinyal(false);
  const { data } = await bacaRow(laporan.id);
  expect(data).toMatchObject({ status: 'REJECT', workflowHistory: [{}, {}, { note: 'foto sesudah buram' }] });
  expect([await isSaved('eksekusi_row', laporan.id), await isSaved('eksekusi_row', selesai.id)]).toEqual([true, false]);
});
