// People with phones of their own, who work on the same records. The server decides what they may do.
import { randomUUID } from 'node:crypto';

import { env } from '@/config/env';
import { KOMPONEN_GARDU } from '@/shared/master/komponen';
import { detailEndpoint } from '@/shared/offline/server-record';
import { todayWita } from '@/shared/util/wita';
import { untukKirim } from '@/shared/versi/rincian';

import { createClient } from '../../../server/testing/client';
import { CONTOH_ISIAN } from '../../../server/testing/laporan';
import { nextValue } from './records';
import { ADMINISTRATOR, COLLEAGUES_ROW } from './rows';
import { random, realFetch, tell } from './world';

type Phone = ReturnType<typeof createClient>;

/** The records that they have deleted in this life of the phone. */
export const deletedByColleagues = new Set<string>();

/** Whoever has a session that the test has opened. What is done on the phone goes into the story. */
function phoneOf(username: string): Phone {
  const send = createClient({ url: env.apiUrl }, `token-${username}`, realFetch);
  return async (signature, body) => {
    const answer = await send(signature, body);
    const did = [username, signature, JSON.stringify(body), '→', JSON.stringify(answer.body)].join(' ');
    if (!signature.startsWith('GET')) tell({ did });
    if (signature.startsWith('DELETE') && answer.status < 300) deletedByColleagues.add(signature.split('/').at(-1)!);
    return answer;
  };
}

const leader = phoneOf('citra');
/** Only he may correct the reports of others in every status. */
const administrator = phoneOf(ADMINISTRATOR);
const coordinator = phoneOf('kiki');
const inspector = phoneOf('gita');
/** The inspector of the story also patrols with a phone of his own. */
const otherPhone = phoneOf('fajar');

interface Row {
  id: string;
  updatedAt?: string;
  status?: string;
}

const REASON = 'Permintaan rekan';
const PLACE = { up3: 'Lawaro', ulp: 'Lawaro Kota' };
const LINE = { ...PLACE, penyulang: 'ANGGREK', zona: 'Zona 1', segmen: 'Jl. Merdeka' };
const GARDU = { asetGarduId: 'g1', kodeGardu: 'LWK0001' };
const MAINTENANCE = '/api/laporan-pemeliharaan-gardu';
const MEASUREMENTS = '/api/laporan-pengukuran-gardu';
const BALANCINGS = '/api/laporan-penyeimbangan-gardu';
const FELLINGS = '/api/laporan-penebangan-ekstra';
const KILOMETRES = '/api/laporan-kms-row';
const CLEARINGS = '/api/laporan-eksekusi-row';
const MENDINGS = '/api/laporan-pemeliharaan-jtmr';
const REQUESTS = '/api/aset-gardu-update-request';
/** They correct other fields than the phone's own officers, so that nobody's words may be lost. */
const DAYS = ['2026-01-03', '2026-01-04', '2026-01-05'];
const newWord = () => `${COLLEAGUES_ROW}${nextValue()}`;
const now = () => new Date().toISOString();

function change(phone: Phone, type: string, id: string, payload: object): ReturnType<Phone> {
  const mutation = { id: randomUUID(), type, resourceType: type.split('.')[0], resourceId: id, payload };
  return phone('POST /api/mutations/batch', { mutations: [{ ...mutation, clientActionAt: Date.now(), attempts: 0 }] });
}

const correct = (type: string, { id, updatedAt }: Row, changes: object) =>
  change(administrator, `${type}.edit`, id, { laporanId: id, changes, updatedAt });

const handOut = (modul: string, peranPenerima: string, about: object) =>
  leader('POST /api/work-order', {
    modul,
    peranPenerima,
    catatan: newWord(),
    tenggat: null,
    prioritas: 'NORMAL',
    alasan: null,
    ...about,
  });

const newReport = (id = randomUUID()) =>
  change(coordinator, 'pemeliharaan_gardu.create', id, {
    parent: { id, ...CONTOH_ISIAN['pemeliharaan-gardu'], tanggal: todayWita(), keterangan: newWord() },
  });

const newFinding = (id = randomUUID()) =>
  change(inspector, 'temuan.create', id, {
    temuan: { id, ...PLACE, ...GARDU, objek: 'GARDU', tanggalTemuan: todayWita(), deskripsi: newWord() },
    items: [{ kategori: 'Trafo', jenis: 'Bocor' }],
    fotoRefs: [],
  });

/** A defect on a line is recorded, and handed to the crew that mends it. */
async function handOutLineWork(): ReturnType<Phone> {
  const id = randomUUID();
  const [klasifikasi, kategori, modul, crew] = random.pick([
    ['VEGETASI', 'Vegetasi', 'eksekusi_row', 'HAR_ROW'],
    ['NON_VEGETASI', 'Tiang', 'pemeliharaan_jtmr', 'HAR_KONSTRUKSI'],
  ] as const);
  await change(inspector, 'temuan.create', id, {
    temuan: { id, ...LINE, klasifikasi, tanggalTemuan: todayWita(), deskripsi: newWord() },
    items: [{ kategori, jenis: 'Miring' }],
    fotoRefs: [],
  });
  return handOut(modul, crew, { temuanId: id });
}

const newInspection = (id = randomUUID()) =>
  change(inspector, 'inspeksi_gardu.simpan', id, {
    laporan: {
      id,
      ...GARDU,
      tier: 1,
      tanggalInspeksi: todayWita(),
      latitude: null,
      longitude: null,
      diambilAt: null,
      catatan: newWord(),
      sumber: 'HP',
      items: [],
      komponen: KOMPONEN_GARDU.map((komponen) => ({ komponen, kondisi: 'TIDAK_ADA' })),
    },
    fotoRefs: [],
  });

type Deed = (row: Row) => ReturnType<Phone>;

const changePatrol = (phone: Phone, action: string, inspeksiId: string, more: object = {}) =>
  change(phone, `inspeksi_rutin.${action}`, inspeksiId, { inspeksiId, ...more });

function addResult({ id: inspeksiId }: Row, id = randomUUID()): ReturnType<Phone> {
  const { penyulang, zona, segmen } = LINE;
  const point = { tiangId: null, kodeTiang: null, latitude: -0.875, longitude: 122.75 };
  const hasil = { id, urutan: 50, kondisi: 'BAIK', penyulang, zona, segmen, ...point, catatan: newWord(), items: [] };
  return change(otherPhone, 'inspeksi_rutin.hasil', id, { inspeksiId, hasil });
}

/** He corrects, adds or removes a single work item of his, and sends the others as he has read them. */
export async function changeRow(type: string, { id }: Row): ReturnType<Phone> {
  const answer = await administrator(`GET ${detailEndpoint(type, id)}`);
  const { laporan, items } = answer.body as { laporan?: Row; items?: unknown };
  if (!laporan) return answer;
  const rows = untukKirim('children.items')(items);
  const own = random.pick([...rows.filter(({ item }) => String(item).startsWith(COLLEAGUES_ROW)), undefined]);
  const jumlah = nextValue();
  const changed = own
    ? rows.flatMap((row) => (row !== own ? row : random.pick([[{ ...row, jumlah }], []])))
    : [...rows, { item: newWord(), jumlah }];
  const { updatedAt } = laporan;
  return change(administrator, `${type}.edit`, id, {
    laporanId: id,
    changes: {},
    updatedAt,
    children: { items: changed },
  });
}

const deedsOnReports = (type: string, path: string): readonly Deed[] => [
  (row) => correct(type, row, { tanggal: random.pick(DAYS) }),
  ({ id }) => leader(`PATCH ${path}/${id}/status`, { action: 'approve' }),
  ({ id }) => leader(`PATCH ${path}/${id}/status`, { action: 'reject', note: REASON }),
  ({ id }) => leader(`PATCH ${path}/${id}/status`, { action: 'reopen', note: REASON }),
  ({ id }) => leader(`DELETE ${path}/${id}`),
];

/** What they do to the records of each list. */
const DEEDS: Readonly<Record<string, readonly Deed[]>> = {
  [`${MAINTENANCE}?limit=1000`]: [
    ...deedsOnReports('pemeliharaan_gardu', MAINTENANCE),
    (row) => changeRow('pemeliharaan_gardu', row),
  ],
  [`${MEASUREMENTS}?limit=1000`]: deedsOnReports('pengukuran_gardu', MEASUREMENTS),
  [`${BALANCINGS}?limit=1000`]: deedsOnReports('penyeimbangan_gardu', BALANCINGS),
  [`${FELLINGS}?limit=1000`]: deedsOnReports('penebangan_ekstra', FELLINGS),
  [`${KILOMETRES}?limit=1000`]: deedsOnReports('kms_row', KILOMETRES),
  [`${CLEARINGS}?limit=1000`]: deedsOnReports('eksekusi_row', CLEARINGS),
  [`${MENDINGS}?limit=1000`]: [
    ...deedsOnReports('pemeliharaan_jtmr', MENDINGS),
    (row) => changeRow('pemeliharaan_jtmr', row),
  ],
  [`${REQUESTS}?limit=1000`]: [
    ({ id }) => leader(`PATCH ${REQUESTS}/${id}/status`, { action: 'approve' }),
    ({ id }) => leader(`PATCH ${REQUESTS}/${id}/status`, { action: 'reject', note: REASON }),
  ],
  '/api/temuan?limit=1000': [
    (row) => correct('temuan', row, { segmen: newWord() }),
    ({ id }) => leader(`PATCH /api/temuan/${id}`, { status: 'CANCELLED', note: REASON }),
    ({ id }) => leader(`PATCH /api/temuan/${id}`, { status: 'OPEN', note: REASON }),
    ({ id }) => leader(`DELETE /api/temuan/${id}`),
    ({ id }) => handOut('eksekusi_row', 'HAR_ROW', { temuanId: id }),
    ({ id }) => handOut('pemeliharaan_gardu', 'HAR_KONSTRUKSI', { temuanId: id }),
    ({ id }) => handOut('pemeliharaan_jtmr', 'HAR_KONSTRUKSI', { temuanId: id }),
  ],
  '/api/gangguan': [
    ({ id }) =>
      change(leader, 'gangguan.ubah', id, { gangguanId: id, perubahan: { segmen: newWord() }, ubahAt: now() }),
    ({ id }) => change(leader, 'gangguan.batal', id, { gangguanId: id, alasan: REASON, batalAt: now() }),
  ],
  '/api/inspeksi-gardu?tier=1': [
    ({ id }) =>
      change(leader, 'inspeksi_gardu.koreksi', id, {
        id,
        koreksiAt: now(),
        sumber: 'HP',
        alasan: REASON,
        tanggalInspeksi: random.pick(DAYS),
      }),
    ({ id }) =>
      change(leader, 'inspeksi_gardu.batal', id, { id, alasan: REASON, batalAt: now(), batalkanTemuan: true }),
  ],
  '/api/inspeksi-rutin': [
    (row) => addResult(row),
    (row) => addResult(row),
    ({ id }) => changePatrol(otherPhone, 'selesai', id, { selesaiAt: now(), catatan: null }),
    ({ id }) => changePatrol(otherPhone, 'lanjut', id, { lanjutAt: now() }),
    ({ id }) => changePatrol(leader, 'ubah', id, { catatan: newWord(), alasan: REASON }),
    ({ id }) => changePatrol(leader, 'batal', id, { alasan: REASON, batalAt: now(), batalkanTemuan: true }),
    ({ id }) => changePatrol(leader, 'pulihkan', id),
  ],
  '/api/work-order?jaringan=1': [({ id }) => leader(`POST /api/work-order/${id}/batal`, { alasan: REASON })],
};

/** A leader returns a report on a mended line for correction. */
export const returnMending = (id: string) =>
  leader(`PATCH ${MENDINGS}/${id}/status`, { action: 'reject', note: REASON });

/** An executor gets a task. */
export const handOutTask = () => handOut('pemeliharaan_gardu', 'HAR_KONSTRUKSI', { asetGarduIds: [GARDU.asetGarduId] });

const NEW = [
  () => newReport(),
  () => newFinding(),
  () => newInspection(),
  handOutTask,
  handOutLineWork,
  handOutLineWork,
];

const rowsOf = (answer: object) => Object.values(answer).find(Array.isArray) as Row[];

const listsAtServer = () => Promise.all(Object.keys(DEEDS).map((list) => leader(`GET ${list}`)));

/** All that the server has of these records. */
export const textAtServer = async () => JSON.stringify(await listsAtServer());

/** What the server has of each record, by its id. */
export async function recordsAtServer(): Promise<ReadonlyMap<string, string>> {
  const rows = (await listsAtServer()).flatMap(({ body }) => rowsOf(body as object));
  return new Map(rows.map((row) => [row.id, JSON.stringify(row)]));
}

/** The numbers that the server has given to records, by their ids. */
export async function numbersAtServer(): Promise<Map<string, string>> {
  const rows = (await listsAtServer()).flatMap(
    ({ body }) => rowsOf(body as object) as (Row & { idLaporan?: string })[],
  );
  return new Map(rows.flatMap(({ id, idLaporan }) => (idLaporan ? [[id, idLaporan]] : [])));
}

/** The outages that somebody has cancelled. Their list leaves them out. */
export async function cancelledOutages(): Promise<string[]> {
  const { body } = await leader('GET /api/gangguan');
  return rowsOf(body as object).flatMap(({ id, status }) => (status === 'DIBATALKAN' ? id : []));
}

/** One of them does something. The server may refuse it, as it would anybody. */
export async function colleagueActs(): Promise<void> {
  const list = random.pick([...Object.keys(DEEDS), null, null]);
  const rows = list ? rowsOf((await leader(`GET ${list}`)).body as object) : [];
  const deed = rows.length > 0 ? random.pick(DEEDS[list!]!) : random.pick(NEW);
  await deed(random.pick(rows));
}
