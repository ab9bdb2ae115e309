// A team lead, an inspector and two executors who share a phone, and do all that the app records in any order.
// Whatever is accepted also goes into the copies for times without a signal.
import '@/start/queues';
import { catatanInspeksi } from '@/features/inspeksi-rutin/kirim/hapus-manual';
import { ikutiHasilTerlambat } from '@/features/inspeksi-rutin/kirim/hasil-terlambat';
import { REPORT_DELETED, REPORT_UNKNOWN } from '@/shared/foto-queue/queue/baris';
import { removeQueueRow } from '@/shared/foto-queue/queue/buang';
import { deleteLaporan } from '@/shared/laporan/hapus';
import { ikutiPenghapusan } from '@/shared/mutation-queue/catatan-fitur';
import { tickSekali as sendChanges } from '@/shared/mutation-queue/worker/worker';
import { SECOND_MS } from '@/shared/util/durasi';

import { colleagueActs, handOutTask, returnMending, textAtServer } from './colleagues';
import { addPhotoToMending, clearing, felling, mending } from './day-network';
import { balancing, kilometres, type ReportKind } from './day-reports';
import { requests } from './day-requests';
import type { DayMemories } from './day-story';
import {
  recordOutage,
  changeOutage,
  recordFinding,
  changeFinding,
  ownReports,
  ownWorkOrder,
  ownMeasurements,
  recordMaintenance,
  changeMaintenance,
  measure,
  changeMeasurement,
  inspections,
  correctInspection,
  inspectSubstation,
  patrol,
} from './day-work';
import {
  cancelInspection,
  cancelOutage,
  cancelWorkOrder,
  decideOnFinding,
  decideOnMaintenance,
  decideOnMeasurement,
  refuseWorkOrder,
  repairRefused,
} from './decisions';
import { save } from './records';
import { comeToRest, lookAround } from './rest';
import { isRequesting, pass } from './time';
import { lookWithoutSignal, toldRemoved } from './without-signal';
import {
  currentUsername,
  deliverEverything,
  endLife,
  life,
  liveThroughDisasters,
  random,
  refusingOnce,
  setSignal,
  signInAs,
  startApp,
  tell,
  undelivered,
} from './world';

const TEAM_LEAD = 'eko';
const INSPECTOR = 'fajar';
const EXECUTOR = 'indra';
const CLEARER = 'joko';
const USERS = [TEAM_LEAD, INSPECTOR, EXECUTOR, CLEARER];

const { outages, findings, earlierFindings, reports, networkReports, ending, clock } = life as unknown as DayMemories;
/** What colleagues and earlier lives have reported of the work on the network. */
const earlier = ({ modul }: Pick<ReportKind, 'modul'>) => networkReports[modul] ?? [];

/** Mostly one of the last few is changed, so that changes of one record meet in the outbox. */
const changeRecent = (ids: readonly string[], change: (id: string) => Promise<void>, record: () => Promise<void>) => {
  const id = random.pick([...ids.slice(-2), undefined]);
  return id ? change(id) : record();
};

const maintain = () => changeRecent([...reports, ...ownReports()], changeMaintenance, recordMaintenance);
/** Mostly something is recorded, and sometimes something is decided about what was recorded lately. */
const decide = (ids: readonly string[], decision: (id: string) => Promise<void>) => async () => {
  const id = random.pick(ids.slice(-3));
  if (id) await decision(id);
};
const decideOn = (kind: ReportKind) => () => decide([...earlier(kind), ...kind.own()], kind.decide)();
const DECISIONS: Readonly<Record<string, readonly (() => Promise<void>)[]>> = {
  [TEAM_LEAD]: [
    () => decide([...reports, ...ownReports()], decideOnMaintenance)(),
    () => decide(ownMeasurements(), decideOnMeasurement)(),
    ...[balancing, felling, kilometres, clearing, mending].map(decideOn),
    () => decide([...earlierFindings, ...findings], decideOnFinding)(),
    () => decide([...earlierFindings, ...findings], decideOnFinding)(),
    cancelWorkOrder,
    decide(outages, cancelOutage),
    decide(inspections, cancelInspection),
  ],
  [INSPECTOR]: [
    () => decide(ownMeasurements(), decideOnMeasurement)(),
    decide(findings, decideOnFinding),
    decide(inspections, cancelInspection),
  ],
  [EXECUTOR]: [
    () => decide([...reports, ...ownReports()], decideOnMaintenance)(),
    decideOn(balancing),
    decideOn(mending),
    async () => decide([await ownWorkOrder()].filter(Boolean), refuseWorkOrder)(),
  ],
  [CLEARER]: [decideOn(clearing), decideOn(felling)],
};
const decideSomething = () => random.pick(DECISIONS[currentUsername()!]!)();
const measureSomething = () => changeRecent(ownMeasurements(), changeMeasurement, measure);
const report = (kind: Pick<ReportKind, 'modul' | 'own' | 'record' | 'change'>) => () =>
  changeRecent([...earlier(kind), ...kind.own()], kind.change, kind.record);
const WORK: Readonly<Record<string, readonly (() => Promise<void>)[]>> = {
  [TEAM_LEAD]: [
    maintain,
    () => changeRecent(outages, changeOutage, recordOutage),
    measureSomething,
    ...[balancing, felling, kilometres, clearing, mending, requests].map(report),
  ],
  [INSPECTOR]: [
    patrol,
    patrol,
    () => changeRecent(inspections, correctInspection, inspectSubstation),
    () => changeRecent(findings, changeFinding, recordFinding),
    measureSomething,
  ],
  [EXECUTOR]: [maintain, report(balancing), report(mending)],
  [CLEARER]: [report(clearing), report(clearing), report(felling)],
};
const work = () => random.pick(WORK[currentUsername()!]!)();

/** Somebody takes the phone over and works where there is no signal. */
async function workWithoutSignal(): Promise<void> {
  setSignal(false);
  try {
    await signInAs(random.pick(USERS));
    for (const one of [work, decideSomething, work]) await one();
  } finally {
    setSignal(true);
    // Who has never signed in on this phone can't do so without a signal.
    if (!currentUsername()) await signInAs(random.pick(USERS));
  }
}

/** The team lead's photos still wait when an executor signs in, and corrects those of the same report. */
async function correctTogether(): Promise<void> {
  // A running delivery would wait for itself.
  if (isRequesting()) return;
  await signInAs(TEAM_LEAD);
  await mending.record();
  await sendChanges();
  const id = mending.own().at(-1)!;
  setSignal(false);
  await addPhotoToMending(id).finally(() => setSignal(true));
  await returnMending(id);
  await signInAs(EXECUTOR);
  await mending.change(id);
}

async function workOnEverything(): Promise<void> {
  for (const one of new Set(WORK[currentUsername()!])) await one();
}

/** The officer deletes his last report or finding, if the server lets him. */
async function removeLast(): Promise<void> {
  const kinds = [
    { modul: 'pemeliharaan_gardu' as const, own: ownReports },
    ...[balancing, felling, kilometres, clearing, mending, requests],
  ];
  const made = kinds.filter(({ own }) => own().length > 0);
  const { modul, own } =
    currentUsername() === INSPECTOR ? { modul: 'temuan' as const, own: () => findings } : random.pick(made);
  const laporanId = own().at(-1);
  if (!laporanId) return;
  await save(new Map([[laporanId, null]]), () => deleteLaporan({ modul, laporanId })).then(
    () => toldRemoved(laporanId),
    () => {},
  );
}

let refusesCorrections = false;
/** The server refuses some records and changes for good. Those of patrols have a mix of their own. */
const refuseSome = refusingOnce((type) => !type.startsWith('inspeksi_rutin'), {
  probability: 0.1,
  always: () => refusesCorrections,
  verdict: { status: 'failed', error: { category: 'business_rule', permanent: true, error: 'Periode sudah ditutup' } },
});

let takesPhotos = true;
const answer: typeof refuseSome = async (address, init, ask) => {
  if (!takesPhotos && !address.endsWith('/batch')) throw new TypeError('Timeout');
  const response = await refuseSome(address, init, ask);
  // The manager moves an officer to another unit, which doesn't undo what he has recorded.
  const said = await response.clone().text();
  if (/out of \w+ scope/.test(said))
    tell({ wrong: `refused for the unit: ${said} ${(init.body as string).slice(0, 3000)}` });
  return response;
};

async function waiting(): Promise<unknown[]> {
  const { changes, photos } = await undelivered();
  // Once, somebody on the way may have said so. The server's lists can't contradict that for the result of a patrol.
  const isUnknown = (error: string) => error.startsWith(REPORT_UNKNOWN) && error !== `${REPORT_UNKNOWN}1)`;
  const withoutReport = photos.filter(
    ({ last_error: error }) => error !== null && (error === REPORT_DELETED || isUnknown(error)),
  );
  const atServer = withoutReport.length > 0 ? await textAtServer() : '';
  // Where no change of their record waits, a colleague has deleted it. After a day the officer may remove them, and here he
  // does so at once.
  const isOnItsWay = (id: string) => changes.some((change) => change.resource_id === id);
  const orphans = withoutReport.filter(
    ({ resource_client_id: id }) => !atServer.includes(`"id":"${id}"`) && !isOnItsWay(id),
  );
  await Promise.all(orphans.map(({ id }) => removeQueueRow(id)));
  return [...changes, ...photos.filter((row) => !orphans.includes(row))];
}

const deliver = () => deliverEverything(currentUsername()!, waiting);

/** The officer makes a report or finding and corrects it without a signal. The server refuses only the correction. */
async function correctInVain(): Promise<void> {
  const isInspector = currentUsername() === INSPECTOR;
  await (isInspector ? recordFinding() : recordMaintenance());
  await deliver();
  // The phone reads what the server has made of it.
  await pass(SECOND_MS);
  setSignal(false);
  await (isInspector ? changeFinding(findings.at(-1)!) : changeMaintenance(ownReports().at(-1)!));
  setSignal(true);
  refusesCorrections = true;
  await deliver();
  refusesCorrections = false;
}

/** The photos arrive when the lists have been read again for the changes. */
async function workWithLatePhotos(): Promise<void> {
  await workOnEverything();
  if (currentUsername() === EXECUTOR) await recordMaintenance();
  takesPhotos = false;
  await sendChanges();
  await pass(SECOND_MS);
  takesPhotos = true;
}

/** One thing of each kind is decided. A colleague may have been faster. */
async function decideOnEverything(): Promise<void> {
  for (const one of DECISIONS[currentUsername()!]!) await one().catch(() => {});
}

/** While no screen is open, only the copies can tell what has become of the officer's work. */
async function workWithoutScreens(): Promise<void> {
  await workOnEverything();
  await deliver();
  await removeLast();
  await correctInVain();
  await pass(10 * SECOND_MS);
  await lookWithoutSignal();
  // He reports on it when the screens are open.
  await handOutTask();
}

async function live(): Promise<void> {
  const story = {
    users: USERS,
    work,
    answer,
    more: [
      lookWithoutSignal,
      colleagueActs,
      colleagueActs,
      decideSomething,
      decideSomething,
      repairRefused,
      repairRefused,
      workWithoutSignal,
      correctTogether,
    ],
  };
  await startApp(story);
  ikutiPenghapusan(catatanInspeksi);
  ikutiHasilTerlambat();
  if (clock) await lookAround(USERS, clock);
  else if (life.isLast)
    await comeToRest({
      rightTime: ending,
      users: USERS,
      waiting,
      workWithoutScreens,
      lastWork: [workWithLatePhotos, decideOnEverything, removeLast],
    });
  else await liveThroughDisasters(story);
  endLife();
}

void live();
