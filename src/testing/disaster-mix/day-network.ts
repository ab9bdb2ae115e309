// The reports of work on the network for the random days: cut and felled trees, and mended lines. Some answer a finding.
import { v7 as uuidv7 } from 'uuid';

import { eksekusiRowApi } from '@/features/eksekusi/data';
import { isianBaru as eksekusiBaru, isianDariLaporan as isianEksekusi } from '@/features/eksekusi/form/isian';
import { kirimEksekusi, susunEditEksekusi } from '@/features/eksekusi/kirim';
import { VARIAN_ROW } from '@/features/eksekusi/varian';
import { MODUL as JTMR, pemeliharaanJtmrApi } from '@/features/pemeliharaan-jtmr/data';
import { muatIsian as muatJtmr } from '@/features/pemeliharaan-jtmr/form/dari-rekaman';
import { isianBaru as jtmrBaru, type IsianJtmr } from '@/features/pemeliharaan-jtmr/form/isian';
import { createPemeliharaanJtmrV2, editPemeliharaanJtmr } from '@/features/pemeliharaan-jtmr/kirim';
import { TEMPAT_FOTO } from '@/features/penebangan-ekstra/aturan';
import { penebanganEkstraApi } from '@/features/penebangan-ekstra/data';
import { isianBaru as tebangBaru, isianDariLaporan as isianTebang } from '@/features/penebangan-ekstra/form/isian';
import { createPenebanganEkstraV2, perubahanTebang } from '@/features/penebangan-ekstra/kirim';
import { temuanApi } from '@/features/temuan/api';
import { tempatDariTemuan } from '@/features/temuan/untuk-laporan';
import { kotakTugasApi } from '@/features/work-order/api';
import { bacaAntreEksekutor } from '@/features/work-order/data/laporan-di-hp';
import { laporanMenungguUntuk } from '@/features/work-order/data/laporan-menunggu';
import { JENIS_WO_HP } from '@/features/work-order/jenis';
import type { ItemTugas } from '@/features/work-order/tugas/item';
import { ruteMulaiDariDaftar } from '@/features/work-order/tugas/rute';
import { allPhotos, changePhotos, type WithPhotos } from '@/shared/form/photos';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import { getFotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { editSlot } from '@/shared/laporan/edit';
import { siapkanFotoSlot } from '@/shared/laporan/foto-form';
import { LOG_GAGAL_ANTRE } from '@/shared/laporan/foto-kirim';
import { bungkus } from '@/shared/laporan/rekaman';
import { addLogSink } from '@/shared/monitoring/log';
import { todayWita } from '@/shared/util/wita';

import type { ReportKind } from './day-reports';
import type { Content } from './day-story';
import {
  AT_GARDU,
  byMaker,
  draft,
  filled,
  formPhotos,
  newNote,
  offeredEdit,
  PLACE,
  saveOne,
  signedIn,
  withoutOthersPhoto,
  withRow,
} from './day-work';
import { decideOnReport } from './decisions';
import { hashesOfPhotos, hashOf, takePhoto } from './records';
import { random, tell } from './world';

const AT_LINE = { ...PLACE, subUlp: '', latitude: AT_GARDU.latitude, longitude: AT_GARDU.longitude };

/** Without a signal, an officer still sees the tasks that he was shown last. */
let tasks: ItemTugas[] = [];

/** A finding on which the signed-in officer may start this report. It comes with the place that the form takes from it. */
async function findingToAnswer(modul: 'eksekusi_row' | 'pemeliharaan_jtmr') {
  const { id: userId, role } = signedIn();
  tasks = await kotakTugasApi.daftarSaya(role).then(
    ({ rows }) => rows,
    () => tasks,
  );
  const made = await bacaAntreEksekutor(userId);
  const begin = `${JENIS_WO_HP[modul].ruteCreate}?fromTemuan=`;
  const offered = tasks.flatMap((task) => {
    const route = ruteMulaiDariDaftar(task, role);
    const temuanId = route?.startsWith(begin) ? decodeURIComponent(route.slice(begin.length)) : null;
    return temuanId && laporanMenungguUntuk(made, { temuanId }) === 'tidak-ada' ? temuanId : [];
  });
  const id = random.pick([...offered, undefined]);
  const finding = id && (await bacaTerbaru({ modul: 'temuan', get: temuanApi.get }, id)).data;
  return finding ? { temuanId: id, ...tempatDariTemuan(finding, AT_LINE) } : {};
}

const SLOTS = { sebelum: 'fotoSebelumUrls', sesudah: 'fotoSesudahUrls', batang: 'fotoBatangUrls' };

/** The photos that the slots of a report's dialog show, by their groups. */
async function shownInSlots(jenis: LaporanType, laporan: { id: string }): Promise<Record<string, string>> {
  const queued = await getFotoAntrean(jenis, laporan.id);
  const stored = laporan as unknown as Record<string, string[] | undefined> & { collageUrl?: string | null };
  const urls = Object.entries(SLOTS).map(([group, field]) => [group, stored[field]?.[0]] as const);
  const shown: Record<string, string> = {};
  for (const [group, url] of [...urls, ['collage', stored.collageUrl] as const]) {
    const [last] = queued.filter((foto) => foto.group === group).slice(-1);
    const hash = last?.hash ?? (url && (await hashOf(url)));
    if (hash) shown[group] = hash;
  }
  return shown;
}

interface Trees<Form> {
  screen: string;
  opened: Form;
  slots: readonly string[];
  shown: Record<string, string>;
}

/** Takes photos for these slots and a collage of them. */
async function saveTrees<Form extends WithPhotos & { catatan: string }>(
  id: string,
  { screen, opened, slots, shown }: Trees<Form>,
  run: (form: Form, collage: string) => Promise<unknown>,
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
  const content = { note, photos: Object.values({ ...shown, ...taken, collage: await hashOf(collage) }).sort() };
  // A full phone saves the report without its collage. The test hears of it at once, since a kill may cut the save short.
  const stopListening = addLogSink(({ message, context }) => {
    if (message !== LOG_GAGAL_ANTRE || context?.group !== 'collage') return;
    content.photos = Object.values({ ...shown, ...taken }).sort();
    tell({ id, saving: content });
  });
  await saveOne(screen, id, content, () => run({ ...opened, catatan: note, photos }, collage)).finally(stopListening);
}

const collageOf = (collage: string) => ({ untukKirim: () => Promise.resolve(collage) });
const TREES = { jenisPohon: 'Mangga', kondisi: ['Cuaca Cerah'] };

const FELLING = { screen: 'Penebangan Ekstra', jenis: 'laporan_penebangan_ekstra' } as const;
const ownFellings = byMaker();
export const felling: ReportKind = {
  modul: 'penebangan_ekstra',
  own: ownFellings,
  decide: decideOnReport(penebanganEkstraApi),
  async record() {
    const id = uuidv7();
    const opened = { ...tebangBaru(todayWita()), ...AT_LINE, ...TREES, eksekutor: 'YANTEK', diameter: '10–20 cm' };
    await saveTrees(id, { ...FELLING, opened, slots: TEMPAT_FOTO, shown: {} }, (isian, collage) =>
      createPenebanganEkstraV2({ isian, asal: draft(id), kolase: collageOf(collage) }, signedIn()),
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
    const shown = await shownInSlots(FELLING.jenis, asli);
    await saveTrees(id, { ...FELLING, opened, slots, shown }, async (isian, collage) => {
      const refs = await siapkanFotoSlot(isian, TEMPAT_FOTO, collage);
      const changes = perubahanTebang(isian);
      await editSlot({ modul: 'penebangan_ekstra', laporanId: id, asli, changes, refs, ...edit });
    });
  },
};

const CLEARING = { screen: 'Eksekusi ROW', jenis: 'laporan_eksekusi_row' } as const;
const ownClearings = byMaker();
export const clearing: ReportKind = {
  modul: VARIAN_ROW.modul,
  own: ownClearings,
  decide: decideOnReport(eksekusiRowApi),
  async record() {
    const id = uuidv7();
    const opened = { ...eksekusiBaru(todayWita()), ...AT_LINE, ...TREES, ...(await findingToAnswer('eksekusi_row')) };
    await saveTrees(id, { ...CLEARING, opened, slots: ['sebelum', 'sesudah'], shown: {} }, (isian, collage) =>
      kirimEksekusi(VARIAN_ROW, { isian, asal: draft(id), kolase: collageOf(collage) }),
    );
    ownClearings().push(id);
  },
  async change(id) {
    const asli = (await bacaTerbaru(eksekusiRowApi, id)).data;
    const edit = asli && offeredEdit('eksekusi_row', asli);
    if (!edit) return;
    const opened = isianEksekusi(asli, todayWita());
    const slots = random.pick([['sebelum'], ['sesudah'], ['sebelum', 'sesudah']]);
    const shown = await shownInSlots(CLEARING.jenis, asli);
    await saveTrees(id, { ...CLEARING, opened, slots, shown }, async (isian, collage) => {
      const ubahan = await susunEditEksekusi({ isian, asal: draft(id), kolase: collageOf(collage) });
      await editSlot({ modul: 'eksekusi_row', laporanId: id, asli, ...ubahan, ...edit });
    });
  },
};

async function correctMending(
  id: string,
  correct: (opened: IsianJtmr) => Promise<{ isian: IsianJtmr; content: Content }>,
): Promise<void> {
  const asli = (await bacaTerbaru(pemeliharaanJtmrApi, id)).data;
  const read = asli && (await muatJtmr(asli));
  const edit = asli && offeredEdit(JTMR, asli.laporan);
  if (!read || typeof read === 'string' || !edit) return;
  const { isian, content } = await correct({ ...jtmrBaru(todayWita()), ...read });
  await saveOne('Pemeliharaan JTMR', id, content, () =>
    editPemeliharaanJtmr({ isian, asal: draft(id), master: [] }, { asli, ...edit }),
  );
}

const ownMendings = byMaker();
export const mending: ReportKind = {
  modul: JTMR,
  own: ownMendings,
  decide: decideOnReport(pemeliharaanJtmrApi),
  async record() {
    const id = uuidv7();
    const opened = { ...jtmrBaru(todayWita()), ...AT_LINE, ...(await findingToAnswer('pemeliharaan_jtmr')) };
    const { form, note, content } = await filled(opened, random.pick(['sebelum', 'sesudah']));
    await saveOne('Pemeliharaan JTMR', id, content, () =>
      createPemeliharaanJtmrV2(
        { isian: withRow({ ...form, catatan: note }, note), asal: draft(id), master: [] },
        signedIn().role,
      ),
    );
    ownMendings().push(id);
  },
  change: (id) =>
    correctMending(id, async (opened) => {
      const { form, note, content } = await filled(await withoutOthersPhoto(id, opened), 'sebelum');
      return { isian: withRow({ ...form, catatan: note }, note), content };
    }),
};

/** An edit that nobody else's can clash with. */
export const addPhotoToMending = (id: string) =>
  correctMending(id, async (opened) => {
    const added = formPhotos([await takePhoto()]);
    const isian = { ...opened, ...changePhotos('sebelum', (old) => [...old, ...added])(opened) };
    const photos = await hashesOfPhotos(allPhotos(isian));
    return { isian, content: { note: isian.catatan, photos: [...new Set(photos)] } };
  });
