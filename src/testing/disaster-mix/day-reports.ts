// Three more kinds of reports for the random days: balanced substations, extra felling and cleared kilometres.
import { v7 as uuidv7 } from 'uuid';

import { isianGarduBaru } from '@/features/gardu/form/isian';
import { tawaranKms } from '@/features/kms-row/aturan';
import { kmsRowApi } from '@/features/kms-row/data';
import { isianBaru as kmsBaru, isianDariLaporan as isianKms, type IsianKms } from '@/features/kms-row/form/isian';
import { createKmsRowV2, perubahanKms } from '@/features/kms-row/kirim';
import { ruasKosong } from '@/features/kms-row/ruas';
import { TEMPAT_FOTO } from '@/features/penebangan-ekstra/aturan';
import { penebanganEkstraApi } from '@/features/penebangan-ekstra/data';
import {
  isianBaru as tebangBaru,
  isianDariLaporan as isianTebang,
  type IsianTebang,
} from '@/features/penebangan-ekstra/form/isian';
import { createPenebanganEkstraV2, perubahanTebang } from '@/features/penebangan-ekstra/kirim';
import { JENIS_EVIDEN } from '@/features/penyeimbangan-gardu/aturan/alamat-eviden';
import { penyeimbanganGarduApi } from '@/features/penyeimbangan-gardu/data';
import { muatIsian as muatSeimbang } from '@/features/penyeimbangan-gardu/form/dari-rekaman';
import { isianBaru as seimbangBaru, type IsianSeimbang } from '@/features/penyeimbangan-gardu/form/isian';
import { createPenyeimbanganGarduV2 } from '@/features/penyeimbangan-gardu/kirim/buat';
import { ubahPenyeimbangan } from '@/features/penyeimbangan-gardu/kirim/ubah';
import { useAuth } from '@/shared/auth/store';
import { changePhotos, photosAt } from '@/shared/form/photos';
import { getFotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { editLaporan, editSlot } from '@/shared/laporan/edit';
import { siapkanFotoSlot } from '@/shared/laporan/foto-form';
import { bungkus } from '@/shared/laporan/rekaman';
import type { LaporanModul } from '@/shared/schemas/modul';
import type { PenebanganEkstra } from '@/shared/schemas/penebangan-ekstra';
import { todayWita } from '@/shared/util/wita';

import {
  AT_GARDU,
  byMaker,
  draft,
  filled,
  formPhotos,
  newNote,
  offeredEdit,
  ownWorkOrder,
  PLACE,
  saveOne,
} from './day-work';
import { decideOnReport } from './decisions';
import { hashesOf, hashOf, isOwnPhoto, takePhoto } from './records';
import { random } from './world';

export interface ReportKind {
  modul: LaporanModul;
  /** Those of the signed-in user. */
  own: () => string[];
  record: () => Promise<void>;
  change: (id: string) => Promise<void>;
  decide: (id: string) => Promise<void>;
}

const user = () => useAuth.getState().user!;
const SET = { sebelum: { r: '90', s: '50', t: '30', n: '40', ff: '400', fn: '230' } };
const emptyBalancing = (workOrderId: string) => ({
  ...seimbangBaru(isianGarduBaru(null, { kind: 'new' }, { asetGarduId: 'g1', workOrderId }), todayWita()),
  ...AT_GARDU,
  induk: { ...SET, sesudah: SET.sebelum },
});

/** The form, mostly without one photo of evidence that was taken with this phone, and with another reading's photo. */
async function rearranged(form: IsianSeimbang): Promise<IsianSeimbang> {
  const { group } = random.pick(JENIS_EVIDEN);
  const photos = photosAt(form, group);
  const hashes = await hashesOf(photos.map(({ uri }) => uri));
  const removed = random.pick([...hashes.filter(isOwnPhoto), undefined]);
  const kept = await Promise.all(photos.map(async (photo) => ((await hashOf(photo.uri)) === removed ? [] : photo)));
  const reading = formPhotos(random.pick([[], [await takePhoto()]]));
  const without = { ...form, ...changePhotos(group, () => kept.flat())(form) };
  return reading.length > 0 ? { ...without, ...changePhotos('r_sesudah', () => reading)(without) } : without;
}

const ownBalancings = byMaker();
export const balancing: ReportKind = {
  modul: 'penyeimbangan_gardu',
  own: ownBalancings,
  decide: decideOnReport(penyeimbanganGarduApi),
  async record() {
    const id = uuidv7();
    const empty = emptyBalancing(await ownWorkOrder());
    const { form, note, content } = await filled(await rearranged(empty), random.pick(JENIS_EVIDEN).group);
    await saveOne('Penyeimbangan Gardu', id, content, () =>
      createPenyeimbanganGarduV2({ ...form, keterangan: note }, { asal: draft(id), role: user().role, master: [] }),
    );
    ownBalancings().push(id);
  },
  async change(id) {
    const asli = (await bacaTerbaru(penyeimbanganGarduApi, id)).data;
    const read = asli && (await muatSeimbang(asli));
    const edit = asli && offeredEdit('penyeimbangan_gardu', asli.laporan);
    if (!read || typeof read === 'string' || !edit) return;
    const opened = await rearranged({ ...emptyBalancing(''), ...read });
    const { form, note, content } = await filled(opened, random.pick(JENIS_EVIDEN).group);
    await saveOne('Penyeimbangan Gardu', id, content, () =>
      ubahPenyeimbangan({ ...form, keterangan: note }, { asal: draft(id), asli, master: [], ...edit }),
    );
  },
};

/** The photos that the slots of a report's dialog show, by their groups. */
async function shownInSlots(laporan: PenebanganEkstra): Promise<Record<string, string>> {
  const queued = await getFotoAntrean('laporan_penebangan_ekstra', laporan.id);
  const stored = {
    sebelum: laporan.fotoSebelumUrls[0],
    sesudah: laporan.fotoSesudahUrls[0],
    batang: laporan.fotoBatangUrls[0],
    collage: laporan.collageUrl,
  };
  const shown: Record<string, string> = {};
  for (const [group, url] of Object.entries(stored)) {
    const [last] = queued.filter((foto) => foto.group === group).slice(-1);
    const hash = last?.hash ?? (url && (await hashOf(url)));
    if (hash) shown[group] = hash;
  }
  return shown;
}

const ownFellings = byMaker();
/** Takes photos for these slots and a collage of them. */
async function saveFelling(
  id: string,
  { opened, slots, shown }: { opened: IsianTebang; slots: readonly string[]; shown: Record<string, string> },
  run: (form: IsianTebang, collage: string) => Promise<unknown>,
): Promise<void> {
  const photos: Record<string, ReturnType<typeof formPhotos>> = {};
  const taken: Record<string, string> = {};
  for (const slot of slots) {
    const uri = await takePhoto();
    photos[slot] = formPhotos([uri]);
    taken[slot] = await hashOf(uri);
  }
  const collage = await takePhoto();
  const note = newNote();
  const collageHash = await hashOf(collage);
  const content = { note, photos: Object.values({ ...shown, ...taken, collage: collageHash }).sort() };
  await saveOne('Penebangan Ekstra', id, content, async () => {
    await run({ ...opened, catatan: note, photos }, collage);
    // A full phone saves the report without its collage.
    const queued = await getFotoAntrean('laporan_penebangan_ekstra', id);
    if (!queued.some(({ hash }) => hash === collageHash)) content.photos = Object.values({ ...shown, ...taken }).sort();
  });
}

export const felling: ReportKind = {
  modul: 'penebangan_ekstra',
  own: ownFellings,
  decide: decideOnReport(penebanganEkstraApi),
  async record() {
    const id = uuidv7();
    const point = { latitude: AT_GARDU.latitude, longitude: AT_GARDU.longitude };
    const opened = {
      ...tebangBaru(todayWita()),
      ...PLACE,
      ...point,
      eksekutor: 'YANTEK',
      jenisPohon: 'Mangga',
      diameter: '10–20 cm',
      kondisi: ['Cuaca Cerah'],
    };
    await saveFelling(id, { opened, slots: TEMPAT_FOTO, shown: {} }, (isian, collage) =>
      createPenebanganEkstraV2(
        { isian, asal: draft(id), kolase: { untukKirim: () => Promise.resolve(collage) } },
        user(),
      ),
    );
    ownFellings().push(id);
  },
  async change(id) {
    const { data } = await bacaTerbaru(penebanganEkstraApi, id);
    const asli = data && bungkus(data).laporan;
    const edit = asli && offeredEdit('penebangan_ekstra', asli);
    if (!edit) return;
    const opened = isianTebang(asli, todayWita());
    const slots = random.pick([['sebelum'], ['batang'], ['sebelum', 'sesudah']]);
    await saveFelling(id, { opened, slots, shown: await shownInSlots(asli) }, async (isian, collage) => {
      const refs = await siapkanFotoSlot(isian, TEMPAT_FOTO, collage);
      const changes = perubahanTebang(isian);
      await editSlot({ modul: 'penebangan_ekstra', laporanId: id, asli, changes, refs, ...edit });
    });
  },
};

const ownKilometres = byMaker();
async function saveKilometres(id: string, form: IsianKms, run: (form: IsianKms) => Promise<unknown>): Promise<void> {
  const catatan = newNote();
  await saveOne('KMS ROW', id, { note: catatan, photos: [] }, () => run({ ...form, catatan }));
}

export const kilometres: ReportKind = {
  modul: 'kms_row',
  own: ownKilometres,
  decide: decideOnReport(kmsRowApi, tawaranKms),
  async record() {
    const id = uuidv7();
    const { up3, ulp, ...ruas } = PLACE;
    const form = { ...kmsBaru(todayWita()), up3, ulp, ruas: [ruasKosong(ruas)], rencanaKms: '1,5' };
    await saveKilometres(id, form, (isian) => createKmsRowV2(isian, draft(id)));
    ownKilometres().push(id);
  },
  async change(id) {
    const { data } = await bacaTerbaru(kmsRowApi, id);
    const asli = data && bungkus(data).laporan;
    const edit = asli && offeredEdit('kms_row', asli, tawaranKms);
    if (!edit) return;
    await saveKilometres(id, isianKms(asli), (isian) =>
      editLaporan({ modul: 'kms_row', laporanId: id, asli, changes: perubahanKms(asli, isian), ...edit }),
    );
  },
};
