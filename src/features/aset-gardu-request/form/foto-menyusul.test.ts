import type { NewPhoto } from '@/shared/form/photos';
import { tunggu } from '@/shared/util/tunggu';
import { stopClock } from '@/testing/clock';
import { fotoBernama } from '@/testing/laporan';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { perJenis, type RequestStatus } from '../aturan/model';
import { kirimFotoMenyusul, serahkanKeForm, tanpaKirimanFoto } from './foto-menyusul';
import {
  bacaFotoTertinggal,
  buangFotoTerlambat,
  garduTanpaFoto,
  hitungFotoMenyusul,
  jagaFoto,
} from './foto-tertinggal';
import { rapikanFotoTertinggal } from './rapikan-foto';

const standIn = withStandIn();
const { foto } = fotoBernama();
let userId: string;

beforeEach(async () => {
  await emptyPhone();
  ({ id: userId } = standIn.signIn('eko'));
});

const diServer = () => standIn.server.state.pengajuanGardu.create.get('p1')!;
const sampai = () => diServer().eviden.flatMap(({ fotoUrls }) => fotoUrls).length;
const kirim = () => kirimFotoMenyusul('create', 'p1');
const menunggu = async () => (await hitungFotoMenyusul(userId)).waiting;

/** A request at the server, of which a save has ended before two photos could go. */
async function duaTertinggal(status: RequestStatus = 'REVISION') {
  // The record starts without photos, so whatever sampai counts later was sent by the test. Ending
  // the save with selesai sends nothing; both photos are left waiting.
  const pengajuan = { id: 'p1', status, submittedBy: userId, eviden: [] };
  standIn.server.state.pengajuanGardu.create.set('p1', pengajuan as never);
  const dua = (await foto('satu', 'dua')) as NewPhoto[];
  await (
    await jagaFoto(
      'p1',
      perJenis((jenis) => (jenis === 'Trafo' ? dua : [])),
      { userId },
    )
  ).selesai();
}

test('the photos of an open form go once it is closed, and each arrives once although an answer is lost', async () => {
  await duaTertinggal();
  // Two forms hold the same request. Closing the first one twice must count once, so the second
  // still holds the photos and the run below sends none: 0 arrived, 2 waiting.
  const tutup = [serahkanKeForm('create', 'p1'), serahkanKeForm('create', 'p1')];
  await kirim();
  tutup[0]!();
  tutup[0]!();
  await kirim();
  expect([sampai(), await menunggu()]).toEqual([0, 2]);

  const path = '/api/aset-gardu-create-request/p1';
  // After the lost answer, the photos can't be counted either.
  for (const how of [{ lateMs: 0 }, { lateMs: 0 }, 'drop-before'] as const) {
    // A delay of 0 ms changes nothing, so the first two entries just use up two reads before the
    // drop takes effect.
    standIn.server.fail({ path, method: 'GET', how });
  }
  // The server stores the photo and only its answer is lost, so the phone can't tell from the
  // upload whether it arrived.
  standIn.server.fail({ path: `${path}/foto/Trafo`, how: 'drop-after' });
  tutup[1]!();
  await until(() => sampai() > 0);
  await tanpaKirimanFoto('p1');
  // The run ends with one photo stored and the other unsent. The next run must recognise the
  // stored one: sending both again would give 3 instead of 2.
  expect(sampai()).toBe(1);
  await kirim();
  expect([sampai(), await menunggu()]).toEqual([2, 0]);
});

test('photos that take minutes over a thin line arrive', async () => {
  await duaTertinggal();
  stopClock();
  const { fetch: send } = globalThis;
  const thinLine = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, request) => {
    if (request?.method === 'POST') await tunggu(150_000);
    // An upload whose signal was aborted during the 150 seconds fails here, so a time limit that
    // is too short for a slow line would keep the photos from arriving.
    request?.signal?.throwIfAborted();
    return send(address, request);
  });
  const isOver = jest.fn();
  // Failure ends the wait as success does. The loop then stops in both cases, and the counts at
  // the end tell which it was.
  kirim().then(isOver, isOver);
  await until(async () => {
    await jest.advanceTimersByTimeAsync(1000);
    return isOver.mock.calls.length;
  });
  thinLine.mockRestore();
  jest.useRealTimers();
  expect([sampai(), await menunggu()]).toEqual([2, 0]);
});

test('a form that is opened while photos are being sent gets those that haven’t begun', async () => {
  await duaTertinggal();
  // The answer comes 200 ms late, which leaves time to open the form after the first photo is
  // stored and before the run goes on to the second.
  standIn.server.fail({ path: '/api/aset-gardu-create-request/p1/foto/Trafo', how: { lateMs: 200 } });
  const kiriman = kirim();
  await until(() => sampai() > 0);
  const tutup = serahkanKeForm('create', 'p1');
  await tanpaKirimanFoto('p1');
  await kiriman;
  // The photo under way is completed and the other stays with the form. It goes only after the
  // form is closed.
  expect([sampai(), await menunggu()]).toEqual([1, 1]);
  tutup();
  await until(() => sampai() === 2);
});

test('a form doesn’t wait for a photo that a weak signal holds up, and each photo still arrives once', async () => {
  await duaTertinggal();
  const path = '/api/aset-gardu-create-request/p1/foto/Trafo';
  standIn.server.fail({ path, how: { lateMs: 60_000 } });
  // The run may be rejected when it is cut short, and that rejection isn't what this test looks
  // at.
  const kiriman = kirim().catch(() => {});
  await until(() => sampai() > 0);
  const tutup = serahkanKeForm('create', 'p1');
  // The form's patience ends at once.
  const waktu = jest.spyOn(globalThis, 'setTimeout').mockImplementationOnce((habis) => setImmediate(habis) as never);
  // The replaced setTimeout applies to one call only, the timer that this wait sets. Later timers
  // run normally, and the 60 second answer never has to be waited out.
  await tanpaKirimanFoto('p1');
  waktu.mockRestore();
  await kiriman;
  // One of the two photos is in the server's eviden although its answer never came, so comparing
  // with that list leaves one to send.
  expect((await bacaFotoTertinggal('p1', diServer().eviden)).Trafo).toHaveLength(1);
  tutup();
  await until(() => sampai() === 2);
  await tanpaKirimanFoto('p1');
  expect([sampai(), await menunggu()]).toEqual([2, 0]);
});

// Each row gives a name, the number of photos that should still count as waiting, and the setup.
// Nothing may reach the server in any row; the number separates photos that wait their turn (2)
// from those that aren't counted as on their way (0).
test.each<[string, number, () => Promise<unknown>]>([
  [
    'while a change of the request waits',
    2,
    async () => {
      await duaTertinggal();
      await queueMutation(userId, { resource_type: 'aset_gardu_create_request', resource_id: 'p1' });
    },
  ],
  ['before a refused request is revised', 0, () => duaTertinggal('REJECT')],
  [
    'of a save that was cut off before it was stored',
    0,
    async () => {
      await duaTertinggal();
      const [tiga] = (await foto('tiga')) as [NewPhoto];
      // The two earlier photos came from a save that ended properly, yet this unfinished one holds
      // them back too: none of the three goes, and the count is 0.
      await jagaFoto('p1', { ...perJenis(() => []), Trafo: [tiga] }, { userId, simpanan: 'belum' });
    },
  ],
])('no photo goes %s', async (_kapan, jumlah, siapkan) => {
  await siapkan();
  await kirim();
  expect([sampai(), await menunggu()]).toEqual([0, jumlah]);
});

test('photos behind a refused request don’t count as being sent', async () => {
  await duaTertinggal();
  await queueMutation(userId, {
    resource_type: 'aset_gardu_create_request',
    resource_id: 'p1',
    status: 'failed_permanent',
  });
  // Held photos are part of the waiting ones and not an addition to them: there are two photos
  // here, not four.
  expect(await hitungFotoMenyusul(userId)).toEqual({ waiting: 2, held: 2, failed: 0 });
});

test('who took photos that came too late for the approval hears of them, and of none that had arrived', async () => {
  await duaTertinggal();
  const { Trafo } = await bacaFotoTertinggal('p1');
  const berangkat = await jagaFoto('p1', { ...perJenis(() => []), Trafo }, { userId });
  // Notes that the first photo set off when the server had none of its kind. That number is what a
  // later count at the server can be compared with.
  await berangkat.berangkat(berangkat.foto.Trafo[0]!, { jenis: 'Trafo', diServer: 0 });
  await berangkat.selesai();
  // One Trafo photo at the server, where none was noted at departure, accounts for the first
  // photo. The second never set off, so it alone is too late for the closed request, and failed is
  // 1 instead of 2.
  const eviden = [{ jenis: 'Trafo', fotoUrls: ['/foto/x/trafo.jpg'] }];
  Object.assign(diServer(), { status: 'CLOSED', kodeGardu: 'LWK9', eviden });
  await kirim();
  await rapikanFotoTertinggal();
  expect(await hitungFotoMenyusul(userId)).toEqual({ waiting: 0, held: 0, failed: 1 });
  expect(await garduTanpaFoto()).toEqual(['LWK9']);

  // Discarding the late photos clears the failed count as well, so their owner isn't told of them
  // again.
  await buangFotoTerlambat();
  expect(await hitungFotoMenyusul(userId)).toEqual({ waiting: 0, held: 0, failed: 0 });
});
