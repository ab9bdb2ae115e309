// Random days of one list of photos, to which an officer and colleagues add. See docs/queues.md for how to run more seeds.
import { v7 as uuidv7 } from 'uuid';

import { photosAt } from '@/shared/form/photos';
import { resumeAllForNetworkRecovery } from '@/shared/foto-queue/queue/ulang';
import { tickSekali as kirimFoto } from '@/shared/foto-queue/worker/worker';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { tickSekali as kirimPerubahan } from '@/shared/mutation-queue/worker/worker';
import { MINUTE_MS } from '@/shared/util/durasi';
import { SEEDS } from '@/testing/disaster-mix/life';
import { fotoBernama, kirimSemua, rekanMenambah, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { createRandom } from '../../../server/demo/random';
import { JENIS_FOTO, pemeliharaanJtmrApi, RUTE } from './data';
import { muatIsian } from './form/dari-rekaman';
import { isianBaru, type IsianJtmr } from './form/isian';
import { createPemeliharaanJtmrV2, editPemeliharaanJtmr } from './kirim';

const standIn = withStandIn();
const { foto, namaDari, namaFoto } = fotoBernama();
const LANGKAH = 9;

let lewat = 0;
const jam = performance.now.bind(performance);
jest.spyOn(performance, 'now').mockImplementation(() => jam() + lewat);

test.each(SEEDS)('the photos of one list are those that people have left there, with seed %i', async (seed) => {
  await emptyPhone();
  standIn.signIn('eko');
  const acak = createRandom(seed);
  const mungkin = (peluang: number) => acak.next() < peluang;
  const id = uuidv7();
  const kiriman = (isian: IsianJtmr) => ({ isian, asal: { id, draftId: null, progres() {} }, master: [] });
  const diServer = () => namaDari(standIn.server.state.laporan[RUTE].get(id)?.fotoSebelumUrls ?? []);
  const cerita: string[] = [];
  const harus = new Set(['a', 'b']);

  async function kirim(...antrean: (() => Promise<unknown>)[]): Promise<void> {
    const how = acak.pick(['drop-after', 'drop-before', null, null] as const);
    const pulih = how && standIn.server.fail({ path: '/api/photos/upload', how });
    setSinyal(true);
    if (mungkin(0.5)) await resumeAllForNetworkRecovery();
    for (const satu of antrean) await satu();
    pulih?.();
    cerita.push(`sent, ${how}: ${diServer().join()}`);
  }

  async function ubah(nama: string): Promise<void> {
    setSinyal(mungkin(0.5));
    const { data: asli } = await bacaTerbaru(pemeliharaanJtmrApi, id);
    const isian = { ...isianBaru('2026-01-05'), ...((await muatIsian(asli!)) as Partial<IsianJtmr>) };
    const lama = photosAt(isian, 'sebelum');
    const diganti = mungkin(0.6) ? acak.pick(lama) : null;
    if (diganti) harus.delete(await namaFoto(diganti));
    cerita.push(
      `edit of ${(await Promise.all(lama.map(namaFoto))).join()}: ${nama} for ${diganti && (await namaFoto(diganti))}`,
    );
    if (mungkin(0.3)) await kirim(kirimSemua);
    setSinyal(false);
    const sebelum = [...lama.filter((satu) => satu !== diganti), ...(await foto(nama))];
    await editPemeliharaanJtmr(kiriman({ ...isian, photos: { ...isian.photos, sebelum } }), { asli: asli! });
    harus.add(nama);
  }

  async function rekan(nama: string): Promise<void> {
    if (!standIn.server.state.laporan[RUTE].has(id)) return;
    setSinyal(true);
    const tempat = { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: diServer().length };
    await rekanMenambah(await foto(nama), tempat);
    harus.add(nama);
    cerita.push(`a colleague adds ${nama}`);
  }

  setSinyal(false);
  const baru = { up3: 'Lawaro', ulp: 'Lawaro Kota', photos: { sebelum: await foto('a', 'b') } };
  await createPemeliharaanJtmrV2(kiriman({ ...isianBaru('2026-01-05'), ...baru }), 'TL_ULP');
  for (let ke = 0; ke < LANGKAH; ke += 1) {
    const langkah = acak.pick([
      () => ubah(`n${ke}`),
      () => ubah(`n${ke}`),
      () => rekan(`r${ke}`),
      () => kirim(kirimPerubahan),
      () => kirim(kirimFoto),
      () => kirim(kirimSemua),
    ]);
    await langkah();
  }
  setSinyal(true);
  for (let ke = 0; ke < LANGKAH; ke += 1) {
    // Later the phone looks whether its photos are still where they went.
    lewat += 3 * MINUTE_MS;
    await resumeAllForNetworkRecovery();
    await kirimSemua();
  }

  // A lost upload leaves a gap, around which phones and server may number differently. Each phone looks after its own photos then
  // (`pastikanDiTempat`), and the colleagues have none here.
  const adaCelah = cerita.some((satu) => satu.includes('drop-before'));
  const dinilai = (daftar: Iterable<string | undefined>) =>
    [...daftar].filter((nama) => !adaCelah || !nama?.startsWith('r')).sort();
  if (dinilai(diServer()).join() !== dinilai(harus).join()) {
    throw new Error([...cerita, `in the end ${diServer().join()}`, `instead of ${[...harus].join()}`].join('\n'));
  }
});
