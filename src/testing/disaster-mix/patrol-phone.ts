// Two inspectors who share a phone and patrol without caring about the signal. Some starts of their patrols are refused.
import { v7 as uuidv7 } from 'uuid';

import { daftarSesiAktif } from '@/features/inspeksi-rutin/aturan/sesi';
import { AMBANG_BAWAAN } from '@/features/inspeksi-rutin/aturan/ukur';
import { useSesiInspeksi } from '@/features/inspeksi-rutin/data/sesi';
import { catatanInspeksi } from '@/features/inspeksi-rutin/kirim/hapus-manual';
import { hapusHasil, tambahHasil } from '@/features/inspeksi-rutin/kirim/hasil';
import { ikutiHasilTerlambat } from '@/features/inspeksi-rutin/kirim/hasil-terlambat';
import { batalSesi, lanjutkanSesi } from '@/features/inspeksi-rutin/kirim/kelola';
import { koreksiHasil } from '@/features/inspeksi-rutin/kirim/koreksi';
import { mulaiSesi, selesaiSesi } from '@/features/inspeksi-rutin/kirim/sesi';
import { catatSusulan } from '@/features/inspeksi-rutin/kirim/susulan';
import type { HasilInspeksi, SesiInspeksi, Tier } from '@/features/inspeksi-rutin/rekaman';
import { ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { files } from '@/platform/files';
import { useAuth } from '@/shared/auth/store';
import { ikutiPenghapusan } from '@/shared/mutation-queue/catatan-fitur';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { getSessionsOfResults } from '@/shared/mutation-queue/queue/patroli';
import { ACCEPTED, GIVEN_UP, type MutationQueueRow } from '@/shared/mutation-queue/row';
import { todayWita } from '@/shared/util/wita';

import type { Content, PatrolNews } from './patrol-story';
import { hashesOf, hashOf, nextValue, save, takePhoto, takePhotos } from './records';
import { hasFewPictures } from './values';
import {
  deliverEverything,
  endLife,
  life,
  liveThroughDisasters,
  random,
  refusingOnce,
  signInAs,
  startApp,
  tell,
  undelivered,
} from './world';

const USERS = ['fajar', 'gita'];
const AREA = { up3: 'Lawaro', ulp: 'Lawaro Kota', penyulangTujuan: null, zonaTujuan: null, segmenTujuan: null };
/** The server takes nothing for such a patrol until somebody restores it. */
const CANCELLED = 'Sesi ini sudah dibatalkan';
const tellNews = (news: PatrolNews) => tell(news);

const userId = () => useAuth.getState().user!.id;
const { getState } = useSesiInspeksi;
const running = () => daftarSesiAktif(getState().aktifTier);

async function contentOf(
  note: string,
  { photo, evidence, measured = [] }: { photo: string; evidence: readonly string[]; measured?: readonly string[] },
): Promise<Content> {
  return {
    note,
    photo: await hashOf(photo),
    evidence: await hashesOf(evidence),
    measured: await hashesOf(measured),
  };
}

async function fillForm(isFinding: boolean) {
  const place = { penyulang: 'ANGGREK', zona: 'Zona 1', segmen: 'Segmen Balai', segmenTerdaftar: true };
  const pole = { tiangId: null, kodeTiang: null, jarakTiangM: null, latitude: -0.875, longitude: 122.75, gardu: null };
  const item = { masterTemuanId: null, kategori: 'Tiang', jenis: null, prioritas: null, jumlah: 1 };
  const form = {
    id: uuidv7(),
    kondisi: isFinding ? ('TEMUAN' as const) : ('BAIK' as const),
    items: isFinding ? [item] : [],
    catatan: `catatan ${nextValue()}`,
    diambilAt: new Date().toISOString(),
    fotoUri: await takePhoto(),
    evidenUris: isFinding ? await takePhotos([0, 1, 2]) : [],
  };
  return { ...place, ...pole, ...form };
}
type Form = Awaited<ReturnType<typeof fillForm>>;

const contentOfForm = ({ catatan, fotoUri, evidenUris }: Form, measured: readonly string[] = []) =>
  contentOf(catatan, { photo: fotoUri, evidence: evidenUris, measured });

async function record({ id: sesiId, tier }: SesiInspeksi): Promise<void> {
  const form = await fillForm(random.next() < 0.4);
  const photos = tier === 2 ? await takePhotos([1]) : [];
  const measured = tier === 2 && {
    pengukuran: [{ alat: 'PD' as const, titikUkur: 'FCO', nilaiDb: 20 }],
    fotoUkurUris: { PD: photos },
    ambang: AMBANG_BAWAAN,
  };
  const content = await contentOfForm(form, photos);
  await save(new Map([[form.id, content]]), () => tambahHasil({ ...form, ...measured, sesiId }));
}

async function correct(sesi: SesiInspeksi, result: HasilInspeksi): Promise<void> {
  const kept = (result.evidenUris ?? []).filter(() => random.next() < 0.6);
  const added = result.kondisi === 'TEMUAN' ? await takePhotos([0, 0, 1]) : [];
  const photo = random.next() < (hasFewPictures(life.seed) ? 0.8 : 0.4) ? await takePhoto() : null;
  const note = `koreksi ${nextValue()}`;
  const measured = result.fotoUkurUris?.PD;
  const content = await contentOf(note, { photo: photo ?? result.fotoUri!, evidence: [...kept, ...added], measured });
  await save(new Map([[result.id, content]]), () =>
    koreksiHasil({
      sesiId: sesi.id,
      hasilId: result.id,
      catatan: note,
      alasan: null,
      segmen: { penyulangKey: 'ANGGREK', zona: result.zona, segmen: result.segmen },
      fotoBaru: photo ? { uri: photo, diambilAt: new Date().toISOString() } : null,
      evidenUrls: kept,
      evidenBaruUris: added,
    }),
  );
}

async function recordPastPatrol(): Promise<void> {
  const results = [await fillForm(true), await fillForm(false)];
  const contents = await Promise.all(results.map(async (form) => [form.id, await contentOfForm(form)] as const));
  await save(new Map(contents), () =>
    catatSusulan({ ...AREA, userId: userId(), tanggalInspeksi: todayWita(), catatan: null, hasil: results }),
  );
}

async function workWithoutPatrol(): Promise<void> {
  const ended = getState().riwayat.find(({ status, sumber }) => status !== 'DIBATALKAN' && sumber !== 'WEB');
  const tier: Tier = random.pick([1, 1, 2]);
  const choice = random.next();
  if (ended && choice < 0.2) await lanjutkanSesi({ userId: userId(), lokal: ended, server: null });
  else if (choice < 0.35) await recordPastPatrol();
  else await mulaiSesi({ ...AREA, userId: userId(), tier, alat: ['PD'] });
}

async function work(): Promise<void> {
  await getState().muat(userId());
  const sesi = running()[0];
  if (!sesi) return workWithoutPatrol();
  const result = sesi.hasil.length > 0 ? random.pick(sesi.hasil) : undefined;
  const choice = random.next();
  if (!result || choice < 0.55) return record(sesi);
  if (choice < 0.7) return correct(sesi, result);
  if (choice < 0.8 && result.kondisi === 'BAIK' && !result.pengukuran) {
    return save(new Map([[result.id, null]]), () => hapusHasil(result.id));
  }
  if (choice < 0.95) return void (await selesaiSesi(sesi.id, 'selesai'));
  return batalSesi(sesi.id, 'salah jalur');
}

async function retryByHand(): Promise<void> {
  const [row] = await getMutations({ status: GIVEN_UP });
  if (row) await ulangiMutasi(row.id);
}

/** Some starts are refused: their officer was thought to be on leave. What follows them finds no session. */
const answer = refusingOnce((type) => type === 'inspeksi_rutin.mulai', {
  probability: 0.15,
  verdict: { status: 'failed', error: { category: 'business_rule', permanent: true, error: 'Petugas sedang cuti' } },
});

async function tellPhone(username: string): Promise<void> {
  await signInAs(username);
  await getState().muat(userId());
  const rows = await getMutations({ limit: 1000 });
  const results = [...running(), ...getState().riwayat].flatMap(({ hasil }) => hasil);
  const waits = new Set(rows.filter(({ status }) => status !== ACCEPTED).map((row) => row.resource_id));
  const withoutPhoto: string[] = [];
  for (const { id, fotoUri } of results) {
    if (waits.has(id) && fotoUri && !(await files.info(fotoUri))) withoutPhoto.push(id);
  }
  tellNews({
    phone: {
      username,
      running: running().map(({ id }) => id),
      results: results.map(({ id }) => id),
      withoutPhoto,
      rows: rows.map(({ type, resource_id, status }) => ({ type, resourceId: resource_id, status })),
    },
  });
}

async function waiting(): Promise<unknown[]> {
  const { changes, photos } = await undelivered();
  return [...changes, ...photos];
}

/** Whether a change belongs to a patrol that was cancelled, be it here or at the server. */
async function isCancelled(refused: readonly MutationQueueRow[]): Promise<(id: string) => boolean> {
  // Also of results that were deleted before the patrol was cancelled.
  const sessions = await getSessionsOfResults(userId());
  const here = getState().riwayat.filter(({ status }) => status === 'DIBATALKAN');
  const ids = here.flatMap(({ id, hasil }) => [id, ...hasil.map((one) => one.id)]);
  const atServer = refused.filter(({ last_error }) => last_error === CANCELLED).map((row) => row.resource_id);
  return (id) => ids.includes(id) || atServer.includes(id) || ids.includes(sessions.get(id) ?? '');
}

/** Ends the day: what was refused goes again, once nothing runs any more that would be in its way. */
async function deliverAll(username: string): Promise<void> {
  await signInAs(username);
  await getState().muat(userId());
  for (const { id } of running()) await selesaiSesi(id);
  for (let round = 0; round < 30; round++) {
    await deliverEverything(username, waiting);
    const refused = await getMutations({ status: GIVEN_UP, limit: 1000 });
    const waits = refused.map((row) => row.resource_id).filter(await isCancelled(refused));
    const row = refused.find(({ resource_id }) => !waits.includes(resource_id));
    if (!row) return void tellNews({ cancelled: waits });
    await ulangiMutasi(row.id);
  }
  const rows = await getMutations({ limit: 1000 });
  tell({ stranded: rows.map(({ type, resource_id, status, last_error }) => [type, resource_id, status, last_error]) });
}

async function live(): Promise<void> {
  const story = { users: USERS, work, answer, more: [retryByHand] };
  await startApp(story);
  ikutiPenghapusan(catatanInspeksi);
  ikutiHasilTerlambat();
  for (const username of USERS) await tellPhone(username);
  if (life.isLast) for (const username of USERS) await deliverAll(username);
  else await liveThroughDisasters(story);
  endLife();
}

void live();
