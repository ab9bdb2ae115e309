// Random days of one list of photos, to which an officer and colleagues add. See docs/queues.md for how to run more seeds.
import { v7 as uuidv7 } from 'uuid';

import { files } from '@/platform/files';
import { getDb } from '@/shared/db/sqlite';
import { photosAt, type FormPhoto } from '@/shared/form/photos';
import { isTakenOut, type FotoUploadQueueRow } from '@/shared/foto-queue/queue/baris';
import { unseenInPlace } from '@/shared/foto-queue/queue/kirim';
import { resumeAllForNetworkRecovery, retryFailed } from '@/shared/foto-queue/queue/ulang';
import { tickSekali as kirimFoto } from '@/shared/foto-queue/worker/worker';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { tickSekali as kirimPerubahan } from '@/shared/mutation-queue/worker/worker';
import { photoHash } from '@/shared/offline/record-photos';
import { MINUTE_MS } from '@/shared/util/durasi';
import { SEEDS } from '@/testing/disaster-mix/life';
import { chooseName, hasFewPictures } from '@/testing/disaster-mix/values';
import { semuaBaris } from '@/testing/foto-rows';
import { fotoBernama, kirimSemua, rekanMenambah, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { createRandom } from '../../../server/demo/random';
import { JENIS_FOTO, pemeliharaanJtmrApi, RUTE } from './data';
import { muatIsian } from './form/dari-rekaman';
import { isianBaru, type IsianJtmr } from './form/isian';
import { createPemeliharaanJtmrV2, editPemeliharaanJtmr } from './kirim';

const standIn = withStandIn();
const { foto, namaDari, namaFoto, namaPerHash } = fotoBernama();
const LANGKAH = 12;

let lewat = 0;
const jam = performance.now.bind(performance);
jest.spyOn(performance, 'now').mockImplementation(() => jam() + lewat);

/** The answer to the next photo is lost, and the phone's copy of it too. */
function kehilanganSalinan(): () => void {
  const { fetch: kirim } = globalThis;
  globalThis.fetch = async (alamat, isi) => {
    const jawaban = await kirim(alamat, isi);
    if (!(alamat as string).endsWith('/api/photos/upload')) return jawaban;
    globalThis.fetch = kirim;
    const hash = (isi!.body as FormData).get('hash');
    for (const row of await semuaBaris()) if (row.foto_hash === hash) await files.remove(row.local_path);
    throw new TypeError('Network request failed');
  };
  return () => (globalThis.fetch = kirim);
}

/** The officer stays with the photos of which he is told that somebody has replaced them. */
async function tetapPakai(): Promise<void> {
  for (const row of await semuaBaris()) if (isTakenOut(row)) await retryFailed(row.id);
}

test.each(SEEDS)('the photos of one list are those that people have left there, with seed %i', async (seed) => {
  await emptyPhone();
  standIn.signIn('eko');
  const acak = createRandom(seed);
  const mungkin = (peluang: number) => acak.next() < peluang;
  const id = uuidv7();
  const kiriman = (isian: IsianJtmr) => ({ isian, asal: { id, draftId: null, progress() {} }, master: [] });
  const fotoDiServer = () => (standIn.server.state.laporan[RUTE].get(id)?.fotoSebelumUrls ?? []) as string[];
  const diServer = () => namaDari(fotoDiServer());
  const cerita: string[] = [];
  const harus = new Set(['a', 'b']);
  /** Of these, what the officer has chosen himself. */
  const sendiri = new Set(harus);
  /** Who takes a photo out and adds none leaves it at the server, or what it was to replace. */
  const bebas = new Set<string>();
  /**
   * Photos that he has taken out, with none for them, before his phone had heard of their delivery. It has forgotten their numbers. When he
   * replaces such a photo behind a gap, the new one may fill the gap, and he has both.
   */
  const tanpaNomor = new Set<string>();
  const digantiOleh = new Map<string, string>();
  /**
   * A lost upload leaves a gap, and so do two photos that make way for a colleague's at the same moment. Phones and server may number
   * differently around it. Each phone looks after its own photos then (`pastikanDiTempat`), and the colleagues have none here.
   */
  let adaCelah = false;

  async function kirim(...antrean: (() => Promise<unknown>)[]): Promise<void> {
    const how = acak.pick(['drop-after', 'drop-before', 'copy lost', null, null, null] as const);
    const pulih =
      how === 'copy lost' ? kehilanganSalinan() : how && standIn.server.fail({ path: '/api/photos/upload', how });
    setSinyal(true);
    if (mungkin(0.5)) await resumeAllForNetworkRecovery();
    for (const satu of antrean) await satu();
    pulih?.();
    await tetapPakai();
    const rows = await semuaBaris();
    const bergeser = fotoDiServer().some((url, index) => {
      const sama = rows.filter(({ foto_hash }) => foto_hash === photoHash(url));
      return sama.length > 0 && sama.every(({ photo_index }) => photo_index !== index);
    });
    adaCelah ||= how === 'drop-before' || bergeser;
    cerita.push(`sent, ${how}: ${diServer().join()}`);
  }

  let sementara: string[] = [];
  /** The other list of the report, whose photos the officer sometimes picks all anew. */
  async function fotoSementara(): Promise<{ sementara?: FormPhoto[] }> {
    if (!hasFewPictures(seed) || !mungkin(0.5)) return {};
    sementara = ['n', 'm'].map((nama) => chooseName({ seed, random: acak }, nama));
    cerita.push(`${sementara.join()} instead of the others`);
    return { sementara: await foto(...sementara) };
  }

  /** Adds a photo, or puts it in the place of another one. Without a new one, `dibuang` is taken out. */
  async function ubah(nama: string | null, dibuang?: string): Promise<void> {
    setSinyal(mungkin(0.5));
    const { data: asli } = await bacaTerbaru(pemeliharaanJtmrApi, id);
    const isian = { ...isianBaru('2026-01-05'), ...((await muatIsian(asli!)) as Partial<IsianJtmr>) };
    const lama = photosAt(isian, 'sebelum');
    const namaLama = await Promise.all(lama.map(namaFoto));
    const keluar = dibuang ?? (mungkin(0.6) ? acak.pick(namaLama) : null);
    cerita.push(`edit of ${namaLama.join()}: ${nama} for ${keluar}`);
    if (mungkin(0.3)) await kirim(kirimSemua);
    setSinyal(false);
    const belumTerjawab = (await semuaBaris()).filter(
      ({ status, sent_at }) => status !== 'success' && sent_at !== null,
    );
    const sebelum = [...lama.filter((_, ke) => namaLama[ke] !== keluar), ...(nama ? await foto(nama) : [])];
    const photos = { ...isian.photos, sebelum, ...(await fotoSementara()) };
    await editPemeliharaanJtmr(kiriman({ ...isian, photos }), { asli: asli! });
    if (keluar) for (const daftar of [harus, sendiri, bebas]) daftar.delete(keluar);
    if (nama) for (const daftar of [harus, sendiri]) daftar.add(nama);
    else if (belumTerjawab.some(({ foto_hash }) => namaPerHash.get(foto_hash!) === keluar)) tanpaNomor.add(keluar!);
    // Equal pictures may have replaced each other in turn, and no judgement asks which of them may stay.
    if (!keluar || hasFewPictures(seed)) return;
    if (nama) return void digantiOleh.set(nama, keluar);
    for (let satu: string | undefined = keluar; satu; satu = digantiOleh.get(satu)) {
      bebas.add(satu);
      if (diServer().includes(satu)) break;
    }
  }

  /** Takes a new photo out again, perhaps while it is on its way. */
  async function berubahPikiran(nama: string): Promise<void> {
    await ubah(nama);
    await kirim(kirimPerubahan, kirimFoto);
    await ubah(null, nama);
  }

  async function rekan(nama: string): Promise<void> {
    if (!standIn.server.state.laporan[RUTE].has(id)) return;
    setSinyal(true);
    const tempat = { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: diServer().length };
    await rekanMenambah(await foto(nama), tempat);
    harus.add(nama);
    cerita.push(`a colleague adds ${nama}`);
  }

  /** His phone has asked for the list before one of this phone's photos came, and so takes its place. */
  async function rekanMenimpa(nama: string): Promise<void> {
    const baruSampai = await getDb().all<FotoUploadQueueRow>(
      `SELECT * FROM foto_upload_queue AS foto
       WHERE status = 'success' AND foto_group = 'sebelum' AND ${unseenInPlace('foto')}`,
    );
    const index = fotoDiServer().findIndex((url) => baruSampai.some(({ foto_hash }) => foto_hash === photoHash(url)));
    if (index < 0 || adaCelah) return;
    const lama = diServer()[index]!;
    cerita.push(`a colleague puts ${nama} in the place of ${lama}`);
    // Of equal pictures, it may be one that he has added himself.
    if (!sendiri.has(lama)) harus.delete(lama);
    setSinyal(true);
    await rekanMenambah(await foto(nama), { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index });
    harus.add(nama);
  }

  async function tanpaSinyal(): Promise<void> {
    setSinyal(false);
    await kirimSemua();
    lewat += 70 * MINUTE_MS;
    cerita.push('no signal for over an hour');
  }

  setSinyal(false);
  const baru = { up3: 'Lawaro', ulp: 'Lawaro Kota', photos: { sebelum: await foto('a', 'b') } };
  await createPemeliharaanJtmrV2(kiriman({ ...isianBaru('2026-01-05'), ...baru }), 'TL_ULP');
  for (let ke = 0; ke < LANGKAH; ke += 1) {
    const pilih = (nama: string) => chooseName({ seed, random: acak }, nama);
    const langkah = acak.pick([
      () => ubah(pilih(`n${ke}`)),
      () => ubah(pilih(`n${ke}`)),
      () => berubahPikiran(pilih(`n${ke}`)),
      () => rekan(pilih(`r${ke}`)),
      () => rekanMenimpa(pilih(`r${ke}`)),
      tanpaSinyal,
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
    await tetapPakai();
  }

  const takPasti = (nama: string) => nama.startsWith('r') || tanpaNomor.has(nama);
  const dinilai = (daftar: Iterable<string | undefined>) =>
    [...daftar].filter((nama) => !bebas.has(nama!) && (!adaCelah || !takPasti(nama!))).sort();
  // Of equal pictures nobody can tell which one was taken out, but none of those that should be there is missing.
  const lain = namaDari(standIn.server.state.laporan[RUTE].get(id)!.fotoSementaraUrls ?? []);
  const semuaAda =
    [...(adaCelah ? sendiri : harus)].every((nama) => diServer().includes(nama)) &&
    sementara.every((nama) => lain.includes(nama));
  if (hasFewPictures(seed) ? !semuaAda : dinilai(diServer()).join() !== dinilai(harus).join()) {
    const akhir = [`in the end ${diServer().join()} | ${lain.join()}`, `instead of ${[...harus].join()}`];
    throw new Error([...cerita, ...akhir].join('\n'));
  }
});
