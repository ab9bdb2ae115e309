// What the officers of the random days fill in: each form of the app, new or opened again.
import { v7 as uuidv7 } from 'uuid';

import { tawaranTerbaca, type RekamanLaporan } from '@/components/laporan/detail/use-detail-laporan';
import { pekerjaanBaru, type DenganPekerjaan } from '@/components/laporan/form/rincian/baris';
import { GRUP_FOTO_GANGGUAN, type GrupFotoGangguan } from '@/features/gangguan/aturan/dasar';
import { bisaDihapus, isianBaru as gangguanBaru, type IsianGangguan } from '@/features/gangguan/form/isian';
import { muatIsian } from '@/features/gangguan/form/use-muat';
import { simpanGangguan } from '@/features/gangguan/kirim';
import { pengukuranGarduApi } from '@/features/gardu/data/pengukuran';
import { isianGarduBaru } from '@/features/gardu/form/isian';
import { BACAAN_INSPEKSI_GARDU } from '@/features/inspeksi-gardu/api';
import { isianBaru as inspeksiBaru, ubahKomponen } from '@/features/inspeksi-gardu/form/isian';
import { isianDari as isianKoreksi } from '@/features/inspeksi-gardu/form/use-koreksi';
import { simpanInspeksi } from '@/features/inspeksi-gardu/kirim/simpan';
import { grupFotoKomponen } from '@/features/inspeksi-gardu/komponen';
import { daftarSesiAktif } from '@/features/inspeksi-rutin/aturan/sesi';
import { AMBANG_BAWAAN } from '@/features/inspeksi-rutin/aturan/ukur';
import { useSesiInspeksi } from '@/features/inspeksi-rutin/data/sesi';
import { tambahHasil } from '@/features/inspeksi-rutin/kirim/hasil';
import { mulaiSesi, selesaiSesi } from '@/features/inspeksi-rutin/kirim/sesi';
import { pemeliharaanGarduApi } from '@/features/pemeliharaan-gardu/data';
import { muatIsian as muatPemeliharaan } from '@/features/pemeliharaan-gardu/form/dari-rekaman';
import { isianBaru as pemeliharaanBaru } from '@/features/pemeliharaan-gardu/form/isian';
import { createPemeliharaanGarduV2, editPemeliharaanGardu } from '@/features/pemeliharaan-gardu/kirim/simpan';
import { muatIsian as muatPengukuran } from '@/features/pengukuran-gardu/form/dari-rekaman';
import { bacaMulaiUkur, isianBaru as pengukuranBaru, type IsianUkur } from '@/features/pengukuran-gardu/form/isian';
import { createPengukuranGarduV2, editPengukuran } from '@/features/pengukuran-gardu/kirim';
import { temuanApi } from '@/features/temuan/api';
import { muatTemuan } from '@/features/temuan/form/dari-rekaman';
import { bebasDiubah, isianBaru as temuanBaru, type IsianTemuan } from '@/features/temuan/form/isian';
import { emptyTemuanItem } from '@/features/temuan/item';
import { simpanTemuan } from '@/features/temuan/kirim';
import type { TemuanRecord } from '@/features/temuan/rekaman';
import { kotakTugasApi } from '@/features/work-order/api';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import {
  allPhotos,
  changePhotos,
  mapPhotos,
  newPhoto,
  photosAt,
  type Photos,
  type WithPhotos,
} from '@/shared/form/photos';
import type { HasilBaca } from '@/shared/laporan/baca-rekaman';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import type { Laporan } from '@/shared/laporan/rekaman';
import type { AturanTawaran } from '@/shared/laporan/tawaran';
import { KOMPONEN_GARDU } from '@/shared/master/komponen';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { createsRecord } from '@/shared/mutation-queue/row';
import { getOfflineData } from '@/shared/offline/service';
import type { ModulKerja } from '@/shared/schemas/modul';
import { todayWita } from '@/shared/util/wita';

import type { Content, DayMemories } from './day-story';
import { hashesOf, hashesOfPhotos, hashOf, isOwnPhoto, nextValue, save, takePhoto, takePhotos } from './records';
import { OFFICERS_ROW } from './rows';
import type { PhotoNews } from './taken-out';
import { toldFailed, toldSaved, toldTakenOut } from './without-signal';
import { currentUsername, life, random, tell } from './world';

const UNIT = { up3: 'Lawaro', ulp: 'Lawaro Kota' };
export const PLACE = { ...UNIT, penyulang: 'ANGGREK', zona: 'Zona 1', segmen: 'Jl. Merdeka' };
export const AT_GARDU = { ...UNIT, kodeGardu: 'LWK0001', latitude: '-0.875', longitude: '122.75' };
const POINT = { latitude: -0.875, longitude: 122.75 };

const { outages, findings, gardu, kategoriId } = life as unknown as DayMemories;
const { getState } = useSesiInspeksi;
export const signedIn = () => useAuth.getState().user!;
const userId = () => signedIn().id;
export const newNote = () => `catatan ${nextValue()}`;
export const draft = (id: string) => ({ id, draftId: null, progress() {} });

export const formPhotos = (uris: readonly string[]) =>
  uris.map((uri) => newPhoto({ uri, width: 4, height: 3, source: 'gallery' }));

/** The form with another note and up to `most` more photos in a place, and what its record must then hold. */
export async function filled<Form extends WithPhotos>(form: Form, place: string, most = 1) {
  const added = await takePhotos(life.isLast ? [most] : [0, most]);
  const photos: Photos = { ...form.photos, [place]: [...photosAt(form, place), ...formPhotos(added)] };
  const note = newNote();
  // A photo that has arrived without the phone hearing of it stands in the form twice: as the server's and as its own.
  const hashes = [...new Set(await hashesOfPhotos(allPhotos({ photos })))];
  return { form: { ...form, photos }, note, content: { note, photos: hashes } };
}

/** The photos that users of this phone have added to a record, and that are still to be sent. */
const waitingPhotos = (id: string) =>
  getDb().all<{ id: string; hash: string; isOwn: 0 | 1 }>(
    `SELECT id, foto_hash AS hash, owner_user_id = ? AS isOwn FROM foto_upload_queue
     WHERE resource_client_id = ? AND status <> 'success' AND foto_group <> 'collage'`,
    [userId(), id],
  );

/** The form of a record, mostly without one of those photos. */
export async function withoutOthersPhoto<Form extends WithPhotos>(id: string, form: Form): Promise<Form> {
  const ofOthers = (await waitingPhotos(id)).filter(({ isOwn }) => !isOwn);
  const removed = random.pick([...ofOthers, undefined]);
  return { ...form, photos: mapPhotos(form.photos, (photo) => (photo.key === removed?.id ? null : photo)) };
}

async function tellPhotos(id: string, kept: string[]): Promise<void> {
  const gone = (await waitingPhotos(id)).filter(({ hash }) => !kept.includes(hash));
  const takenOut = gone.flatMap(({ hash, isOwn }) => (isOwn ? [] : hash));
  const letGo = gone.flatMap(({ hash, isOwn }) => (isOwn ? hash : []));
  tell({ savedPhotosOf: id, kept, takenOut, letGo } satisfies PhotoNews);
  toldTakenOut(takenOut);
}

/** Saves a record that is listed on a screen. */
export async function saveOne(
  screen: string,
  id: string,
  content: Content,
  run: () => Promise<unknown>,
): Promise<void> {
  const tellStory = (end: string) => tell({ did: `${currentUsername()} ${screen} ${id} "${content.note}" ${end}` });
  await tellPhotos(id, content.photos);
  await save(new Map([[id, content]]), run).catch((failure: unknown) => {
    toldFailed(content);
    tellStory('fails');
    throw failure;
  });
  toldSaved(id, screen, content);
  tellStory('is saved');
}

/** The form, mostly without one of the photos that its screen lets go and that were taken with this phone. */
async function withoutOwnPhoto(form: IsianGangguan, place: GrupFotoGangguan): Promise<IsianGangguan> {
  const photos = photosAt(form, place).filter((photo) => bisaDihapus(form, place, photo));
  const hashes = await Promise.all(photos.map(({ uri }) => hashOf(uri)));
  const removed = random.pick([...photos.filter((_, index) => isOwnPhoto(hashes[index]!)), undefined]);
  return { ...form, ...changePhotos(place, (all) => all.filter((one) => one !== removed))(form) };
}

export async function recordOutage(id = uuidv7(), opened?: IsianGangguan): Promise<void> {
  const empty = { ...gangguanBaru(Date.now()), ...PLACE, kategoriId, indikasi: ['TANPA INDIKASI'] };
  const place = random.pick(GRUP_FOTO_GANGGUAN);
  const { form, note, content } = await filled(opened ? await withoutOwnPhoto(opened, place) : empty, place);
  await saveOne('Gangguan', id, content, () => simpanGangguan({ ...form, deskripsi: note }, { id }));
  if (!opened) outages.push(id);
}

/**
 * Whether the phone can show a record without a signal. A full one keeps no copy of what a form has just read, so its officer
 * makes room before he changes anything.
 */
async function isKept(kind: string, id: string): Promise<boolean> {
  const changes = await getMutations({ resourceId: id });
  return changes.some(({ type }) => createsRecord(type)) || (await getOfflineData(kind, id)) !== null;
}

export async function changeOutage(id: string): Promise<void> {
  const opened = await muatIsian(id);
  if (typeof opened === 'string' || !('tanggal' in opened)) return;
  if (await isKept('gangguan_penyulang', id)) await recordOutage(id, opened);
}

export async function recordFinding(id = uuidv7(), opened?: IsianTemuan, asli?: TemuanRecord): Promise<void> {
  const klasifikasi = random.pick(['VEGETASI', 'NON_VEGETASI'] as const);
  const empty = { ...temuanBaru(todayWita(), 'JARINGAN'), ...PLACE, klasifikasi };
  // The form of a finding that has left the phone takes no photos.
  const most = opened && !bebasDiubah(opened) ? 0 : 1;
  const { form, note, content } = await filled(opened ?? empty, random.pick(['kondisi', 'eviden']), most);
  await saveOne('Temuan JTM/R', id, content, () =>
    simpanTemuan({ isian: { ...form, deskripsi: note }, asal: draft(id), ambangUkur: AMBANG_BAWAAN }, asli),
  );
  if (!opened) findings.push(id);
}

export async function changeFinding(id: string): Promise<void> {
  const read = await bacaTerbaru({ modul: 'temuan', get: temuanApi.get }, id);
  const opened = read.data && (await muatTemuan(read.data, read));
  if (opened && 'photos' in opened) await recordFinding(id, opened, read.data);
}

/** The form with its officer's work item as the note has it. */
export const withRow = <Form extends DenganPekerjaan>(form: Form, note: string): Form => ({
  ...form,
  items: [
    ...form.items.filter(({ item }) => item !== OFFICERS_ROW),
    { ...pekerjaanBaru({ item: OFFICERS_ROW }), jumlah: note.split(' ')[1]! },
  ],
});

/** A work order that waits for the signed-in executor. */
export async function ownWorkOrder(): Promise<string> {
  if (signedIn().role !== 'HAR_KONSTRUKSI') return '';
  const { rows } = await kotakTugasApi.daftarSaya('HAR_KONSTRUKSI');
  return rows.find(({ sumber, statusTampil }) => sumber === 'WO' && statusTampil === 'DITUGASKAN')?.id ?? '';
}

/** What each user has made in this life. Nobody sees the reports of another account before the server has them. */
export function byMaker(): () => string[] {
  const made = new Map<string, string[]>();
  return () => {
    const own = made.get(userId()) ?? [];
    made.set(userId(), own);
    return own;
  };
}
export const ownReports = byMaker();
export const ownMeasurements = byMaker();

export async function recordMaintenance(): Promise<void> {
  const id = uuidv7();
  const origin = isianGarduBaru(null, { kind: 'new' }, { asetGarduId: gardu.id, workOrderId: await ownWorkOrder() });
  const { form, note, content } = await filled({ ...pemeliharaanBaru(todayWita(), origin), ...AT_GARDU }, 'sebelum');
  await saveOne('Pemeliharaan Gardu', id, content, () =>
    createPemeliharaanGarduV2(
      { isian: withRow({ ...form, catatan: note }, note), asal: draft(id), master: [] },
      signedIn().role,
    ),
  );
  ownReports().push(id);
}

/** What an edit of a report needs to know besides its form. Null when its screen doesn't offer one. */
export function offeredEdit<Rekaman extends Laporan | RekamanLaporan>(
  modul: ModulKerja,
  read: HasilBaca<Rekaman>,
  aturan?: AturanTawaran,
): { ajukanDari?: string } | null {
  const { menu } = tawaranTerbaca(read, { modul, user: signedIn(), aturan });
  if (menu.includes('edit-submit')) return { ajukanDari: 'REJECT' };
  return menu.includes('edit') ? {} : null;
}

export async function changeMaintenance(id: string): Promise<void> {
  const terbaca = await bacaTerbaru(pemeliharaanGarduApi, id);
  const asli = terbaca.data;
  const read = asli && (await muatPemeliharaan(asli));
  const edit = offeredEdit('pemeliharaan_gardu', terbaca);
  if (!read || typeof read === 'string' || !edit) return;
  const empty = pemeliharaanBaru(
    todayWita(),
    isianGarduBaru(null, { kind: 'new' }, { asetGarduId: '', workOrderId: '' }),
  );
  const { form, note, content } = await filled({ ...empty, ...read }, 'sebelum');
  await saveOne('Pemeliharaan Gardu', id, content, () =>
    editPemeliharaanGardu(
      { isian: withRow({ ...form, catatan: note }, note), asal: draft(id), master: [] },
      { asli, ...edit },
    ),
  );
}

const emptyMeasurement = () => {
  const start = bacaMulaiUkur({ waktu: 'Siang' });
  return { ...pengukuranBaru(isianGarduBaru(null, { kind: 'new' }, start), todayWita(), start), ...AT_GARDU };
};

/** A measurement has one photo for each reading. The officer takes those of some readings, and later again. */
async function saveMeasurement(id: string, form: IsianUkur, run: (form: IsianUkur) => Promise<unknown>): Promise<void> {
  const taken: Record<string, Photos[string]> = {};
  for (const reading of random.pick([['r'], ['fn'], ['r', 'fn']])) taken[reading] = formPhotos([await takePhoto()]);
  const photos = { ...form.photos, ...taken };
  const keterangan = newNote();
  const content = { note: keterangan, photos: await hashesOfPhotos(allPhotos({ photos })) };
  await saveOne('Pengukuran Gardu', id, content, () => run({ ...form, keterangan, photos }));
}

export async function measure(): Promise<void> {
  const id = uuidv7();
  const nilai = { r: '10', s: '20', t: '30', n: '4', ff: '400', fn: '230' };
  await saveMeasurement(id, { ...emptyMeasurement(), asetGarduId: gardu.id, nilai }, (form) =>
    createPengukuranGarduV2(form, draft(id)),
  );
  ownMeasurements().push(id);
}

export async function changeMeasurement(id: string): Promise<void> {
  const terbaca = await bacaTerbaru(pengukuranGarduApi, id);
  const asli = terbaca.data;
  const read = asli && (await muatPengukuran(asli));
  const edit = offeredEdit('pengukuran_gardu', terbaca);
  if (!read || typeof read === 'string' || !edit) return;
  await saveMeasurement(id, { ...emptyMeasurement(), ...read }, (form) =>
    editPengukuran(form, draft(id), { asli, ...edit }),
  );
}

/** The inspections of substations that were recorded in this life. */
export const inspections: string[] = [];

export async function inspectSubstation(): Promise<void> {
  const id = uuidv7();
  const [first, ...others] = KOMPONEN_GARDU;
  let form = { ...inspeksiBaru(1, todayWita()), gardu };
  for (const kode of others) form = { ...form, ...ubahKomponen(kode, () => ({ ada: false }))(form) };
  const defect = { kondisi: 'TEMUAN', items: [{ ...emptyTemuanItem(), kategori: 'Trafo', jenis: 'Bocor' }] } as const;
  form = { ...form, ...ubahKomponen(first, () => random.pick([{ kondisi: 'BAIK' }, defect]))(form) };
  const photo = await takePhoto();
  const catatan = newNote();
  const photos = { [grupFotoKomponen(first)]: formPhotos([photo]) };
  await saveOne('Inspeksi Gardu', id, { note: catatan, photos: await hashesOf([photo]) }, () =>
    simpanInspeksi({ ...form, catatan, photos }, { asal: { id }, lokasi: POINT, petugas: signedIn() }),
  );
  inspections.push(id);
}

/** Another photo takes the place of the one that its first component has. */
export async function correctInspection(id: string): Promise<void> {
  const read = await bacaTerbaru(BACAAN_INSPEKSI_GARDU, id);
  const opened = read.data && (await isianKoreksi(read.data, read));
  if (!opened || typeof opened === 'string' || !('catatan' in opened)) return;
  const photo = await takePhoto();
  const photos = { ...opened.photos, [grupFotoKomponen(KOMPONEN_GARDU[0])]: formPhotos([photo]) };
  const form = { ...inspeksiBaru(1, todayWita()), ...opened, photos, catatan: newNote(), alasan: 'Salah catat' };
  const content = { note: form.catatan, photos: await hashesOfPhotos(allPhotos({ photos })) };
  await saveOne('Inspeksi Gardu', id, content, () =>
    simpanInspeksi(form, { asal: { id }, lokasi: POINT, petugas: signedIn() }),
  );
}

export async function patrol(): Promise<void> {
  await getState().muat(userId());
  const [running] = daftarSesiAktif(getState().aktifTier);
  if (!running) {
    const target = { penyulangTujuan: null, zonaTujuan: null, segmenTujuan: null };
    await mulaiSesi({ ...UNIT, ...target, userId: userId(), tier: 1, alat: [] });
    return;
  }
  if (running.hasil.length > 0 && random.next() < 0.3) return void (await selesaiSesi(running.id, 'selesai'));
  const id = uuidv7();
  const fotoUri = await takePhoto();
  const catatan = newNote();
  const pole = { tiangId: null, kodeTiang: null, jarakTiangM: null, gardu: null };
  const defect = { masterTemuanId: null, kategori: random.pick(['Tiang', 'Vegetasi']), jenis: null, prioritas: null };
  const condition = random.pick([
    { kondisi: 'BAIK' as const, items: [] },
    { kondisi: 'TEMUAN' as const, items: [{ ...defect, jumlah: 1 }] },
  ]);
  const result = { ...PLACE, ...POINT, ...pole, segmenTerdaftar: true, ...condition };
  const diambilAt = new Date().toISOString();
  await saveOne('Patroli', id, { note: catatan, photos: await hashesOf([fotoUri]) }, () =>
    tambahHasil({ ...result, id, sesiId: running.id, catatan, diambilAt, fotoUri, evidenUris: [] }),
  );
}
