import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';

import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { fileFaults } from '@/platform/files/index.node';
import { testPhone } from '@/platform/test-phone';
import { kirimSemua, setSinyal, simpanRow, tigaFoto } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { adaKabarKerusakan } from './kerusakan';
import { DB_NAME, getDb, resetDbConnection } from './sqlite';

const PAGE = 4096;
const FOLDER = `${testPhone.folder}/documents/SQLite/`;
const FILE = FOLDER + DB_NAME;

const standIn = withStandIn();
afterEach(() => jest.restoreAllMocks());
afterAll(resetDbConnection);

const spoil = (file: Buffer, page: number) => file.fill(0xa5, page * PAGE, (page + 1) * PAGE);

/** The pages of a table or an index that hold its rows. */
async function leavesOf(name: string): Promise<number[]> {
  const sql = "SELECT pageno - 1 AS page FROM dbstat WHERE name = ? AND pagetype = 'leaf' ORDER BY pageno";
  return (await getDb().all<{ page: number }>(sql, [name])).map(({ page }) => page);
}

async function spoilRows(file: Buffer, name: string): Promise<Buffer> {
  const pages = await leavesOf(name);
  return spoil(file, pages[pages.length >> 1]!);
}

/** Flips a bit in the index of ids, which SQLite doesn't notice: the first row is there, but not under its id. */
async function flipId(file: Buffer, table: string): Promise<Buffer> {
  const { id } = (await getDb().first<{ id: string }>(`SELECT id FROM ${table} NOT INDEXED`))!;
  const [page] = await leavesOf(`sqlite_autoindex_${table}_1`);
  const end = file.indexOf(id, page! * PAGE) + id.length - 1;
  file[end] = file[end]! ^ 1;
  return file;
}

function onFullPhone(file: Buffer): Promise<Buffer> {
  jest.spyOn(files, 'freeSpace').mockResolvedValueOnce(2 * file.length);
  return spoilRows(file, 'mutation_queue_status_idx');
}

/** What a power loss leaves of six reports, how many of them still arrive whole, and whether the user hears that some may be missing. */
const DAMAGES: [
  title: string,
  damage: (file: Buffer) => Buffer | Promise<Buffer>,
  arriving: number,
  isTold: boolean,
][] = [
  ['its log is gone', (file) => file, 6, false],
  ['an index is unreadable', (file) => spoilRows(file, 'mutation_queue_status_idx'), 6, false],
  ['an index has a wrong id for a report', (file) => flipId(file, 'mutation_queue'), 6, false],
  ['an index has a wrong id for a photo', (file) => flipId(file, 'foto_upload_queue'), 6, false],
  ['a page of the outbox is unreadable', (file) => spoilRows(file, 'mutation_queue'), 5, true],
  ['a page of the photo queue is unreadable', (file) => spoilRows(file, 'foto_upload_queue'), 3, true],
  ['it was cut short', (file) => file.subarray(0, -4 * PAGE), 4, true],
  ['its first page is unreadable', (file) => spoil(file, 0), 0, true],
  ['the phone is full at first', onFullPhone, 6, false],
];

test.each(DAMAGES)('a damaged database costs only what is unreadable: %s', async (_, damage, arriving, isTold) => {
  await emptyPhone();
  standIn.signIn('joko');
  setSinyal(false);
  for (let report = 0; report < 6; report++) await simpanRow(await tigaFoto());
  const damaged = await damage(readFileSync(FILE));
  await resetDbConnection();
  rmSync(`${FILE}-wal`, { force: true });
  writeFileSync(FILE, damaged);

  const save = async () => simpanRow(await tigaFoto());
  // A save that comes upon the damage asks for another try, and on a full phone first for room.
  const next = await save().catch(save).catch(save);
  setSinyal(true);
  await kirimSemua();
  const { applied, photos } = standIn.server.ledger;
  const isWhole = ({ id, status }: { id: string; status: string }) =>
    status === 'PENDING' && photos.filter(({ resourceId }) => resourceId === id).length === 3;
  const arrived = [...standIn.server.state.laporan['eksekusi-row'].values()].filter(isWhole).map(({ id }) => id);
  expect(arrived).toContain(next);
  expect(arrived).toHaveLength(arriving + 1);
  expect(new Set(applied.map(({ id }) => id)).size).toBe(applied.length);
  expect(await adaKabarKerusakan(getDb())).toBe(isTold);
});

test('wherever the app is killed while its database is replaced, every report is still there', async () => {
  await emptyPhone();
  standIn.signIn('joko');
  setSinyal(false);
  for (let report = 0; report < 3; report++) await simpanRow();
  const waiting = () => getDb().all("SELECT id FROM mutation_queue WHERE status = 'pending' ORDER BY id");
  const before = await waiting();
  const damaged = await spoilRows(readFileSync(FILE), 'mutation_queue_status_idx');

  async function startOn(phone: [name: string, content: Buffer][]) {
    await resetDbConnection();
    rmSync(FOLDER, { recursive: true });
    mkdirSync(FOLDER);
    for (const [name, content] of phone) writeFileSync(FOLDER + name, content);
    expect(await waiting()).toEqual(before);
    expect(readdirSync(FOLDER)).not.toContain(`${DB_NAME}.new`);
  }
  /** The phone's files before each step that concerns one. */
  const moments: [string, Buffer][][] = [];
  const look = jest.spyOn(fileFaults, 'check').mockImplementation(() => {
    moments.push(readdirSync(FOLDER).map((name) => [name, readFileSync(FOLDER + name)]));
    return Promise.resolve();
  });
  await startOn([[DB_NAME, damaged]]);
  look.mockRestore();
  expect(moments.some((phone) => phone.every(([name]) => name !== DB_NAME))).toBe(true);
  for (const phone of moments) await startOn(phone);
});

test('a failure that says nothing about the file leaves it where it is', async () => {
  await emptyPhone();
  await getDb().run('CREATE TABLE hanya_di_berkas_ini (id)');
  for (const reason of ['disk I/O error', 'database or disk is full', 'database is locked', 'malformed JSON']) {
    await resetDbConnection();
    databaseFaults.add(/gagal/, new Error(`[op-sqlite] sqlite query error: ${reason}`));
    await expect(getDb().run('SELECT 1 AS gagal')).rejects.toThrow(reason);
    databaseFaults.clear();
    expect(await getDb().all('SELECT * FROM hanya_di_berkas_ini')).toEqual([]);
  }
});
