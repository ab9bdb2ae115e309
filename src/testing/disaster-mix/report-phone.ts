// An officer who makes, edits and deletes maintenance reports of substations as their form does, over a slow uplink.
import { v7 as uuidv7 } from 'uuid';

import { pekerjaanBaru } from '@/components/laporan/form/rincian/baris';
import { isianGarduBaru } from '@/features/gardu/form/isian';
import { pemeliharaanGarduApi } from '@/features/pemeliharaan-gardu/data';
import { muatIsian } from '@/features/pemeliharaan-gardu/form/dari-rekaman';
import { evidenBaru, tanpaEviden, tempatEviden } from '@/features/pemeliharaan-gardu/form/eviden';
import { isianBaru, type IsianPemeliharaan } from '@/features/pemeliharaan-gardu/form/isian';
import { createPemeliharaanGarduV2, editPemeliharaanGardu } from '@/features/pemeliharaan-gardu/kirim/simpan';
import { ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { setNetworkState } from '@/platform/network/index.node';
import { getDb } from '@/shared/db/sqlite';
import { changePhotos, newPhoto, photosAt, type FormPhoto } from '@/shared/form/photos';
import { unseenInPlace } from '@/shared/foto-queue/queue/kirim';
import { tickSekali as sendPhotos } from '@/shared/foto-queue/worker/worker';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { deleteLaporan, tuntaskanPenghapusan } from '@/shared/laporan/hapus';
import { ALL_ROWS, getMutations } from '@/shared/mutation-queue/queue/baca';
import { ACCEPTED, REFUSED } from '@/shared/mutation-queue/row';
import { tickSekali as sendChanges } from '@/shared/mutation-queue/worker/worker';

import { changeRow } from './colleagues';
import { hashesOfPhotos, hashOfPhoto, nextValue, save, takePhotos } from './records';
import type { Content, Known, ReportMemories, ReportNews } from './report-story';
import { COLLEAGUES_ROW } from './rows';
import { hasFewValues } from './values';
import {
  chance,
  currentUsername,
  deliverEverything,
  endLife,
  life,
  liveThroughDisasters,
  random,
  refusingOnce,
  startApp,
  tell,
} from './world';

const TEAM_LEAD = 'eko';
const KINDS = ['A', 'B', 'C'];
const MODUL = 'pemeliharaan_gardu';

const { reports, doomed } = life as unknown as ReportMemories;
const tellNews = (news: ReportNews) => tell(news);

// The app's short waits pass quickly, or each life would take a minute.
const realTimeout = globalThis.setTimeout;
const shorter = (ms = 0) => (ms < 10_000 ? ms / 50 : ms);
globalThis.setTimeout = ((work: () => void, ms?: number, ...rest: []) =>
  realTimeout(work, shorter(ms), ...rest)) as typeof setTimeout;

const formPhotos = (uris: readonly string[]): FormPhoto[] =>
  uris.map((uri) => newPhoto({ uri, width: 4, height: 3, source: 'gallery' }));

const hashesAt = (form: IsianPemeliharaan, place: string) => hashesOfPhotos(photosAt(form, place));

async function contentOf(form: IsianPemeliharaan): Promise<Content> {
  const eviden: Content['eviden'] = {};
  for (const { key, jenis } of form.eviden) eviden[jenis] = await hashesAt(form, tempatEviden(key, 'sebelum'));
  const rows = form.items.filter(({ item }) => !item.startsWith(COLLEAGUES_ROW));
  const items = Object.fromEntries(rows.map(({ item, jumlah }) => [item, Number(jumlah)]));
  return { note: form.catatan, items, gardu: await hashesAt(form, 'sebelum'), eviden };
}

const EMPTY = isianBaru('2026-01-05', isianGarduBaru(null, { kind: 'new' }, { asetGarduId: 'g1', workOrderId: '' }));
const FILLED = {
  ...EMPTY,
  up3: 'Lawaro',
  ulp: 'Lawaro Kota',
  kodeGardu: 'LWK0001',
  latitude: '-3.3',
  longitude: '114.6',
};

/** Adds and removes rows and photos. Those of the substation itself leave only for others. */
async function changed(before: IsianPemeliharaan): Promise<IsianPemeliharaan> {
  let form = { ...before, catatan: `catatan ${nextValue()}` };
  const add = async (place: string) => {
    const photos = formPhotos(await takePhotos([0, 1, 1, 2]));
    form = { ...form, ...changePhotos(place, (old) => [...old, ...photos])(form) };
  };
  if (chance(0.3)) await add('sebelum');
  if (hasFewValues(life.seed) && chance(0.3)) {
    const old = photosAt(form, 'sebelum');
    const kept = old.filter(() => chance(0.4));
    const others = formPhotos(await takePhotos([old.length - kept.length]));
    form = { ...form, ...changePhotos('sebelum', () => [...kept, ...others])(form) };
  }
  const item = random.pick(KINDS);
  const others = form.items.filter((row) => row.item !== item);
  const removes = others.length < form.items.length && chance(0.3);
  const row = { ...pekerjaanBaru({ item }), jumlah: String(nextValue()) };
  form = { ...form, items: removes ? others : [...others, row] };
  for (const jenis of KINDS) {
    const row = form.eviden.find((one) => one.jenis === jenis);
    if (!row && chance(0.4)) form = { ...form, eviden: [...form.eviden, { ...evidenBaru(), jenis }] };
    else if (row && chance(0.1)) form = { ...form, ...tanpaEviden(form, row.key) };
    const { key } = form.eviden.find((one) => one.jenis === jenis) ?? {};
    if (!key) continue;
    const place = tempatEviden(key, 'sebelum');
    if (chance(0.3)) form = { ...form, ...changePhotos(place, (old) => old.filter(() => !chance(0.5)))(form) };
    if (chance(0.5)) await add(place);
  }
  return form;
}

const saveOne = (id: string, content: Known, run: () => Promise<unknown>) => save(new Map([[id, content]]), run);

async function saveForm(id: string, form: IsianPemeliharaan, run: () => Promise<unknown>): Promise<void> {
  const hashes = await Promise.all(photosAt(form, 'sebelum').map(hashOfPhoto));
  tellNews({ id, twice: hashes.filter((hash, at) => hashes.indexOf(hash) < at) });
  await saveOne(id, await contentOf(form), run);
}

const submission = (id: string, isian: IsianPemeliharaan) => ({
  isian,
  asal: { id, draftId: null, progress() {} },
  master: [],
});

async function create(): Promise<void> {
  const id = uuidv7();
  const form = await changed(FILLED);
  reports.push(id);
  await saveForm(id, form, () => createPemeliharaanGarduV2(submission(id, form), 'TL_ULP'));
}

async function remove(id: string): Promise<void> {
  doomed.push(id);
  await saveOne(id, null, () => deleteLaporan({ modul: MODUL, laporanId: id }));
  reports.splice(reports.indexOf(id), 1);
}

/** Lets some be delivered. A running delivery may have called this, so nobody waits for its end. */
async function deliverMeanwhile(): Promise<void> {
  void sendChanges();
  void sendPhotos();
  await new Promise((resolve) => realTimeout(resolve, 10));
}

async function edit(id: string): Promise<void> {
  const asli = (await bacaTerbaru(pemeliharaanGarduApi, id)).data;
  const read = asli && (await muatIsian(asli));
  if (!read || typeof read === 'string') return;
  const opened = { ...FILLED, ...read };
  tellNews({ id, opened: await contentOf(opened) });
  const form = await changed(opened);
  if (chance(0.3)) await deliverMeanwhile();
  await saveForm(id, form, () => editPemeliharaanGardu(submission(id, form), { asli }));
}

async function colleagueChangesRow(): Promise<void> {
  const id = random.pick(reports.slice(-3));
  if (id && !doomed.includes(id)) await changeRow(MODUL, { id });
}

async function work(): Promise<void> {
  if (currentUsername() !== TEAM_LEAD) return;
  const id = random.pick([...reports.slice(-3), undefined]);
  setNetworkState({ isConnected: chance(0.5) });
  try {
    if (!id) await create();
    else if (doomed.includes(id) || chance(0.08)) await remove(id);
    else await edit(id);
  } finally {
    setNetworkState({ isConnected: true });
  }
}

/** The server finds once that somebody else has changed the report. */
const answer = refusingOnce((type) => type.endsWith('.edit'), {
  probability: 0.1,
  verdict: { status: 'conflict', error: { category: 'conflict', message: 'Sudah diubah' } },
});

async function waiting(): Promise<unknown[]> {
  await resendOvertaken();
  // The housekeeping does this too. A delete that was cut short may have to wait for the answer to the create.
  await tuntaskanPenghapusan();
  // Nothing may be refused or held for ever either: the officer was told that all of it is saved.
  const changes = await getDb().all(`SELECT * FROM mutation_queue WHERE status <> '${ACCEPTED}'`);
  const photos = await getDb().all(
    `SELECT * FROM foto_upload_queue AS foto WHERE status <> 'success' OR ${unseenInPlace('foto')}`,
  );
  return [...changes, ...photos];
}

const resent = new Set<string>();

/**
 * Others may have changed a report each time when an edit of it arrived. From the third time on it waits for hours, or is given up, and
 * that may happen as late as in the last life. Its author reads that, and sends it once more. Nobody changes the report any more, so once
 * is enough.
 */
async function resendOvertaken(): Promise<void> {
  const refused = await getMutations({ status: REFUSED, limit: ALL_ROWS });
  for (const { id, conflict_attempts } of refused) {
    if (conflict_attempts < 3 || resent.has(id)) continue;
    resent.add(id);
    await ulangiMutasi(id);
  }
}

async function live(): Promise<void> {
  const story = {
    users: [TEAM_LEAD, TEAM_LEAD, 'fajar'],
    work,
    answer,
    slowUplink: 0.5,
    more: [deliverMeanwhile, tuntaskanPenghapusan, ...Array.from({ length: 6 }, () => colleagueChangesRow)],
  };
  await startApp(story);
  if (life.isLast) {
    await deliverEverything(TEAM_LEAD, waiting);
  } else {
    await liveThroughDisasters(story);
  }
  endLife();
}

void live();
