// Two more kinds of reports for the random days: balanced substations and cleared kilometres.
import { v7 as uuidv7 } from 'uuid';

import { isianGarduBaru } from '@/features/gardu/form/isian';
import { tawaranKms } from '@/features/kms-row/aturan';
import { kmsRowApi } from '@/features/kms-row/data';
import { isianBaru as kmsBaru, isianDariLaporan as isianKms, type IsianKms } from '@/features/kms-row/form/isian';
import { createKmsRowV2, perubahanKms } from '@/features/kms-row/kirim';
import { ruasKosong } from '@/features/kms-row/ruas';
import { JENIS_EVIDEN } from '@/features/penyeimbangan-gardu/aturan/alamat-eviden';
import { penyeimbanganGarduApi } from '@/features/penyeimbangan-gardu/data';
import { muatIsian as muatSeimbang } from '@/features/penyeimbangan-gardu/form/dari-rekaman';
import { isianBaru as seimbangBaru, type IsianSeimbang } from '@/features/penyeimbangan-gardu/form/isian';
import { createPenyeimbanganGarduV2 } from '@/features/penyeimbangan-gardu/kirim/buat';
import { ubahPenyeimbangan } from '@/features/penyeimbangan-gardu/kirim/ubah';
import { changePhotos, photosAt } from '@/shared/form/photos';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { editLaporan } from '@/shared/laporan/edit';
import { bungkus } from '@/shared/laporan/rekaman';
import type { LaporanModul } from '@/shared/schemas/modul';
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
  signedIn,
} from './day-work';
import { decideOnReport } from './decisions';
import { hashesOfPhotos, hashOf, isOwnPhoto, takePhoto } from './records';
import { random } from './world';

export interface ReportKind {
  modul: LaporanModul;
  /** Those of the signed-in user. */
  own: () => string[];
  record: () => Promise<void>;
  change: (id: string) => Promise<void>;
  decide: (id: string) => Promise<void>;
}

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
  const hashes = await hashesOfPhotos(photos);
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
      createPenyeimbanganGarduV2({ ...form, keterangan: note }, { asal: draft(id), role: signedIn().role, master: [] }),
    );
    ownBalancings().push(id);
  },
  async change(id) {
    const terbaca = await bacaTerbaru(penyeimbanganGarduApi, id);
    const asli = terbaca.data;
    const read = asli && (await muatSeimbang(asli));
    const edit = offeredEdit('penyeimbangan_gardu', terbaca);
    if (!read || typeof read === 'string' || !edit) return;
    const opened = await rearranged({ ...emptyBalancing(''), ...read });
    const { form, note, content } = await filled(opened, random.pick(JENIS_EVIDEN).group);
    await saveOne('Penyeimbangan Gardu', id, content, () =>
      ubahPenyeimbangan({ ...form, keterangan: note }, { asal: draft(id), asli, master: [], ...edit }),
    );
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
    const terbaca = await bacaTerbaru(kmsRowApi, id);
    const asli = terbaca.data && bungkus(terbaca.data).laporan;
    const edit = offeredEdit('kms_row', terbaca, tawaranKms);
    if (!asli || !edit) return;
    await saveKilometres(id, isianKms(asli), (isian) =>
      editLaporan({ modul: 'kms_row', laporanId: id, asli, changes: perubahanKms(asli, isian), ...edit }),
    );
  },
};
