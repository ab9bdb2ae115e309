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
import { getFotoAntrean, getPendingCoverFotos } from '@/shared/foto-queue/queue/hitung';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { editSlot } from '@/shared/laporan/edit';
import { siapkanFotoSlot } from '@/shared/laporan/foto-form';
import { LOG_GAGAL_ANTRE } from '@/shared/laporan/foto-kirim';
import { fotoTersimpan } from '@/shared/laporan/foto-tersimpan';
import { bungkus } from '@/shared/laporan/rekaman';
import { addLogSink } from '@/shared/monitoring/log';
import { isTerhubung } from '@/shared/network/net';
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

const SLOTS = {
  sebelum: 'fotoSebelumUrls',
  sesudah: 'fotoSesudahUrls',
  batang: 'fotoBatangUrls',
  collage: 'collageUrl',
};

/** The photos of each group: all, and those that stay when an edit replaces what the dialog's slot shows. */
type PhotosBefore = Record<string, { all: string[]; stay: string[] }>;

/** Where somebody has replaced a photo and its author has sent it again, a group has both. */
async function photosBefore(jenis: LaporanType, laporan: { id: string }): Promise<PhotosBefore> {
  const { id } = laporan;
  const antrean = await getFotoAntrean(jenis, id);
  const fromPhone = await getPendingCoverFotos([id], { includeRetained: !isTerhubung() });
  const failed = antrean.filter(({ status }) => status === 'failed').map(({ hash }) => hash);
  const stored = laporan as unknown as Record<string, string[] | string | null | undefined>;
  const before: PhotosBefore = {};
  for (const [group, field] of Object.entries(SLOTS)) {
    const urls = [stored[field] ?? []].flat();
    const photos = fotoTersimpan({ id, group, urls, alamat: () => '', antrean });
    const all = await hashesOfPhotos(group === 'collage' ? photos.slice(-1) : photos);
    const shown = fromPhone.filter((foto) => foto.group === group).at(-1)?.localPath ?? urls[0];
    const replaced = group === 'collage' ? all : [...failed, shown ? await hashOf(shown) : null];
    before[group] = { all, stay: all.filter((hash) => !replaced.includes(hash)) };
  }
  return before;
}

interface Trees<Form> {
  screen: string;
  opened: Form;
  slots: readonly string[];
  before: PhotosBefore;
}

/** Takes photos for these slots and a collage of them. */
async function saveTrees<Form extends WithPhotos & { catatan: string }>(
  id: string,
  { screen, opened, slots, before }: Trees<Form>,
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
  const after = (added: Record<string, string>) => {
    const old = Object.entries(before).flatMap(([group, { all, stay }]) => (group in added ? stay : all));
    return [...old, ...Object.values(added)].sort();
  };
  const content = { note, photos: after({ ...taken, collage: await hashOf(collage) }) };
  // A full phone saves the report without its collage. The test hears of it at once, since a kill may cut the save short.
  const stopListening = addLogSink(({ message, context }) => {
    if (message !== LOG_GAGAL_ANTRE || context?.group !== 'collage') return;
    content.photos = after(taken);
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
    await saveTrees(id, { ...FELLING, opened, slots: TEMPAT_FOTO, before: {} }, (isian, collage) =>
      createPenebanganEkstraV2({ isian, asal: draft(id), kolase: collageOf(collage) }, signedIn()),
    );
    ownFellings().push(id);
  },
  async change(id) {
    const terbaca = await bacaTerbaru(penebanganEkstraApi, id);
    const asli = terbaca.data && bungkus(terbaca.data).laporan;
    const edit = offeredEdit('penebangan_ekstra', terbaca);
    if (!asli || !edit) return;
    const opened = isianTebang(asli, todayWita());
    const slots = random.pick([['sebelum'], ['batang'], ['sebelum', 'sesudah']]);
    const before = await photosBefore(FELLING.jenis, asli);
    await saveTrees(id, { ...FELLING, opened, slots, before }, async (isian, collage) => {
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
    await saveTrees(id, { ...CLEARING, opened, slots: ['sebelum', 'sesudah'], before: {} }, (isian, collage) =>
      kirimEksekusi(VARIAN_ROW, { isian, asal: draft(id), kolase: collageOf(collage) }),
    );
    ownClearings().push(id);
  },
  async change(id) {
    const terbaca = await bacaTerbaru(eksekusiRowApi, id);
    const asli = terbaca.data;
    const edit = offeredEdit('eksekusi_row', terbaca);
    if (!asli || !edit) return;
    const opened = isianEksekusi(asli, todayWita());
    const slots = random.pick([['sebelum'], ['sesudah'], ['sebelum', 'sesudah']]);
    const before = await photosBefore(CLEARING.jenis, asli);
    await saveTrees(id, { ...CLEARING, opened, slots, before }, async (isian, collage) => {
      const ubahan = await susunEditEksekusi({ isian, asal: draft(id), kolase: collageOf(collage) });
      await editSlot({ modul: 'eksekusi_row', laporanId: id, asli, ...ubahan, ...edit });
    });
  },
};

async function correctMending(
  id: string,
  correct: (opened: IsianJtmr) => Promise<{ isian: IsianJtmr; content: Content }>,
): Promise<void> {
  const terbaca = await bacaTerbaru(pemeliharaanJtmrApi, id);
  const asli = terbaca.data;
  const read = asli && (await muatJtmr(asli));
  const edit = offeredEdit(JTMR, terbaca);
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
