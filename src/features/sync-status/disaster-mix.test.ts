// Mixes the disasters of the queues with all kinds of records on one phone. See docs/queues.md for how to run more seeds.
import { createHash } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';

import { JENIS_FOTO } from '@/features/gardu/foto';
import type { Content, DayMemories, DayNews } from '@/testing/disaster-mix/day-story';
import { differences, seenBy, storyOf, type SeenBy } from '@/testing/disaster-mix/differences';
import { liveAllLives, liveOnce, prepareMix, SEEDS, type Life } from '@/testing/disaster-mix/life';
import { ADMINISTRATOR, OFFICERS_ROW, withWrongRows } from '@/testing/disaster-mix/rows';
import { TakenOut } from '@/testing/disaster-mix/taken-out';
import { Told } from '@/testing/disaster-mix/told';
import { ISI_GARDU } from '@/testing/gardu';
import type { PhoneProcess } from '@/testing/phone-process';
import { openSession } from '@/testing/stand-in';

import { startServer, type StandIn } from '../../../server';
import { catatKehadiran } from '../../../server/accounts/lingkup';
import { isiMedan } from '../../../server/features/foto/alamat';
import { pasangFoto } from '../../../server/features/foto/tempat';
import { KATEGORI } from '../../../server/features/gangguan/gangguan';
import type { Gardu } from '../../../server/features/gardu/gardu';
import { buatSegmen } from '../../../server/features/jaringan/segmen';
import type { NamaKeluarga } from '../../../server/features/laporan/keluarga';

const GARDU = {
  id: 'g1',
  kodeGardu: 'LWK0001',
  ...ISI_GARDU,
  latitude: -0.875,
  longitude: 122.75,
  kapasitas: 100,
  fasa: 3,
  eviden: JENIS_FOTO.map((jenis, ke) => ({ jenis, fotoUrls: [`/foto/${String(ke).repeat(64)}/gardu.jpg`] })),
} as Gardu;

let newPhone: () => PhoneProcess;
beforeAll(() => {
  newPhone = prepareMix(require.resolve('@/testing/disaster-mix/day-phone'));
});

const content = (note: string | null | undefined, ...urls: (string | null | undefined)[]): Content => ({
  note: note ?? '',
  photos: urls.flatMap((url) => (url ? [url.split('/')[2]!] : [])).sort(),
});

/** Where the reports of each family have their officer's words and photos. */
const REPORTS = {
  'pemeliharaan-gardu': { note: 'keterangan', photos: ['fotoSebelumUrls'] },
  'pengukuran-gardu': { note: 'keterangan', photos: ['fotoRUrl', 'fotoFnUrl'] },
  'penyeimbangan-gardu': {
    note: 'keterangan',
    photos: ['fotoEvidenGarduUrls', 'fotoEvidenPekerjaanUrls', 'fotoRSesudahUrl'],
  },
  'penebangan-ekstra': {
    note: 'keterangan',
    photos: ['fotoSebelumUrls', 'fotoSesudahUrls', 'fotoBatangUrls', 'collageUrl'],
  },
  'kms-row': { note: 'catatan', photos: [] },
  'eksekusi-row': { note: 'catatan', photos: ['fotoSebelumUrls', 'fotoSesudahUrls', 'collageUrl'] },
  'pemeliharaan-jtmr': { note: 'keterangan', photos: ['fotoSebelumUrls', 'fotoSesudahUrls'] },
};

function contentOf({ state }: StandIn, id: string): Content | null {
  const temuan = state.temuan.get(id);
  if (temuan)
    return content(
      temuan.deskripsi as string,
      ...(temuan.fotoUrls as string[]),
      ...(temuan.fotoEvidenUrls as string[]),
    );
  const gangguan = state.gangguan.get(id);
  if (gangguan) return content(gangguan.deskripsi, ...gangguan.fotoEvidenUrls, ...gangguan.fotoTindakLanjutUrls);
  const inspeksi = state.inspeksiGardu.get(id);
  if (inspeksi) return content(inspeksi.catatan, ...(inspeksi.komponen ?? []).map(({ fotoUrl }) => fotoUrl));
  const hasil = state.hasilInspeksiRutin.get(id);
  if (hasil) return content(hasil.catatan, hasil.fotoUrl);
  const pengajuan = state.pengajuanGardu.update.get(id);
  if (pengajuan) return content(pengajuan.payload.alamat);
  for (const [family, { note, photos }] of Object.entries(REPORTS)) {
    const laporan = state.laporan[family as NamaKeluarga].get(id);
    if (!laporan) continue;
    const row = laporan.items?.find(({ item }) => item === OFFICERS_ROW);
    const isWrongRow = row && String(laporan[note]) !== `catatan ${String(row.jumlah)}`;
    const text = String(laporan[note]) + (isWrongRow ? ` beside the work item of ${String(row.jumlah)}` : '');
    return content(text, ...photos.flatMap((field) => laporan[field] as string | null));
  }
  return null;
}

/** The reports on trees that have several photos where their dialog shows one. */
function withDoubles({ state }: StandIn): string[] {
  const lists = ['fotoSebelumUrls', 'fotoSesudahUrls', 'fotoBatangUrls'];
  const reports = [...state.laporan['eksekusi-row'].values(), ...state.laporan['penebangan-ekstra'].values()];
  return reports.flatMap((one) => (lists.some((field) => (one[field] as string[] | undefined)?.[1]) ? one.id : []));
}

/** Somebody adds a photo to each outage and report from another phone. Their hashes go to `added`, each with its record. */
function colleagueAddsPhotos({ state }: StandIn, added: Map<string, string>): void {
  const lists = [
    ...[...state.gangguan.values()].map((baris) => ({ baris, medan: 'fotoEvidenUrls', group: 'eviden' })),
    ...[...state.laporan['pemeliharaan-gardu'].values()].map((baris) => ({
      baris,
      medan: 'fotoSebelumUrls',
      group: 'sebelum',
    })),
  ];
  for (const { group, ...letak } of lists) {
    const hash = createHash('sha256').update(`rekan ${added.size}`).digest('hex');
    pasangFoto(letak, { hash, group, index: isiMedan(letak).length, hp: hash });
    added.set(hash, letak.baris.id);
  }
}

/**
 * For one life of the phone each, the manager has the inspector work for another unit, which doesn't undo what he had recorded, and gives
 * the executor another role, for which the server refuses what he had.
 */
function managerMovesOfficers({ state }: StandIn, nextLife: number): void {
  for (const account of state.accounts.values()) {
    // They have worked there, even if this phone was never used by them in that unit.
    catatKehadiran(state, account);
    if (account.username === 'fajar') account.ulp = nextLife === 2 ? 'Tompeha' : 'Lawaro Kota';
    if (account.username === 'indra') account.role = nextLife === 3 ? 'YANTEK' : 'HAR_KONSTRUKSI';
  }
}

/** A colleague's record stays as he wrote it when the first change from this phone was cut short. */
const isUntouched = (known: readonly (Content | null)[], atServer: Content | null) =>
  known.includes(null) && atServer?.note.startsWith('rekan ') === true;

const without = (photos: readonly string[], record: Content | null) =>
  record && { ...record, photos: record.photos.filter((hash) => !photos.includes(hash)) };

/** They work on the same records with phones of their own. */
const COLLEAGUES = [ADMINISTRATOR, 'citra', 'kiki', 'gita'];

/** The server knows it also where the phone was killed before it could tell. */
const deletedByColleagues = ({ ledger }: StandIn): string[] =>
  ledger.received
    .filter(({ method, status, username }) => method === 'DELETE' && status === 200 && COLLEAGUES.includes(username!))
    .map(({ path }) => path.split('/').at(-1)!);

/** What each user sees on a phone that was just unpacked. */
async function lookAtNewPhone(server: StandIn, life: Life & DayMemories): Promise<SeenBy> {
  const phone = newPhone();
  const news = await liveOnce<DayNews>(phone, server.url, life);
  phone.wipe();
  return seenBy(news);
}

/** Each day takes some 20 core-seconds, so the normal run has fewer of them than the other mixes. */
const DAYS = process.env.MIX_RUNS ? SEEDS : SEEDS.slice(0, 3);

test.concurrent.each(DAYS)(
  'reports, findings, outages, inspections and patrols arrive side by side as they were saved, with seed %i',
  async (seed) => {
    let isLast = false;
    // Before its last life, every other phone is off for three weeks.
    const ending = Date.UTC(2026, 0, seed % 2 === 0 ? 7 : 28);
    const server = await startServer({ now: () => (isLast ? ending : Date.UTC(2026, 0, 6)) });
    server.state.gardu.set(GARDU.id, GARDU);
    server.state.segmen.push(...buatSegmen().filter(({ penyulangKey }) => penyulangKey === 'ANGGREK'));
    for (const name of [...COLLEAGUES, 'fajar']) openSession(server, name);
    const told = new Told<Content>();
    const added = new Map<string, string>();
    const takenOut = new TakenOut();
    const memories = (): DayMemories => ({
      // The users take out each other's photos, which only their pictures tell apart.
      ownPictures: true,
      outages: [...server.state.gangguan.keys()],
      findings: [],
      earlierFindings: [...server.state.temuan.keys()],
      reports: [...server.state.laporan['pemeliharaan-gardu'].keys()],
      networkReports: {
        eksekusi_row: [...server.state.laporan['eksekusi-row'].keys()],
        pemeliharaan_jtmr: [...server.state.laporan['pemeliharaan-jtmr'].keys()],
      },
      gardu: GARDU,
      kategoriId: KATEGORI[0]!.id,
      ending,
    });
    let news: DayNews[] = [];
    const wrongOffline: string[] = [];
    const story: string[] = [];
    const repaired = new Set<string>();
    let nextLife = 1;
    const lives = liveAllLives<DayNews>({
      phone: newPhone(),
      seed,
      server,
      memories,
      onLastLife: () => (isLast = true),
      after(lately) {
        news = lately;
        wrongOffline.push(...news.flatMap((one) => ('wrong' in one ? one.wrong : [])));
        story.push(...news.flatMap((one) => ('did' in one ? one.did : [])));
        for (const one of news) if ('repaired' in one) repaired.add(one.repaired);
        told.hear(news.filter((one) => 'id' in one));
        takenOut.hear(news.filter((one) => 'savedPhotosOf' in one));
        if (!isLast) colleagueAddsPhotos(server, added);
        managerMovesOfficers(server, ++nextLife);
      },
    });
    const rest = () => news.find((one) => 'clock' in one);
    const anew = await lives
      .then(() => lookAtNewPhone(server, { seed, number: 5, isLast: true, clock: rest()?.clock, ...memories() }))
      .finally(server.close);
    const wrongScreens = [...wrongOffline, ...differences(seenBy(news), anew)];
    if (wrongScreens.length > 0) throw new Error([...wrongScreens, '', ...storyOf(wrongScreens, story)].join('\n'));

    const deleted = deletedByColleagues(server);
    const undecided = [...deleted, ...rest()!.refused, ...repaired];
    const ofOthers = [...added.keys(), ...takenOut.ever.keys()];
    const wrong = [...told.possible]
      .filter(([id]) => !undecided.includes(id))
      .map(([id, known]) => ({
        id,
        known: known.map((one) => without(ofOthers, one)),
        atServer: without(ofOthers, contentOf(server, id)),
      }))
      .filter(({ known, atServer }) => !known.some((one) => isDeepStrictEqual(one, atServer)))
      .filter(({ known, atServer }) => !isUntouched(known, atServer));
    expect(wrong.map((one) => ({ ...one, story: storyOf([one.id], story) }))).toEqual([]);
    const lost = [...added].filter(([hash, id]) => !contentOf(server, id)?.photos.includes(hash));
    expect(lost.filter(([, id]) => !deleted.includes(id))).toEqual([]);
    // Both photos stay where somebody has sent his again after another had replaced it.
    const mayHaveDoubles = [...undecided, ...takenOut.ever.values()];
    expect(withDoubles(server).filter((id) => !mayHaveDoubles.includes(id))).toEqual([]);
    // The authors of these were told, and have sent them again.
    const untold = takenOut
      .photos()
      .filter(([, id]) => !undecided.includes(id))
      .filter(([hash, id]) => contentOf(server, id)?.photos.includes(hash) === false);
    expect(untold.map(([hash, id]) => ({ hash, story: storyOf([id], story) }))).toEqual([]);
    expect(withWrongRows(server)).toEqual([]);
    expect(told.possible.size).toBeGreaterThan(0);
  },
);
