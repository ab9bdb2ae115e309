import type * as v from 'valibot';

import { assemble, type Feature } from './core/feature';
import { type Route } from './core/router';
import { JENIS_BERFOTO } from './features/foto/jenis';
import { modulDari, NAMA_KELUARGA } from './features/laporan/keluarga';
import { TUJUAN } from './features/laporan/status';

type Part = v.GenericSchema & { entries?: Record<string, Part>; options?: readonly Part[] };

const OPTIONAL = ['optional', 'exact_optional', 'nullish'];

/** The names of the fields that a schema takes. A "?" follows those that may be missing. */
function fieldsOf({ type, entries = {}, options = [] }: Part): string {
  if (type === 'union') return options.map(fieldsOf).join(' | ');
  const names = Object.entries(entries).map(([name, field]) => name + (OPTIONAL.includes(field.type) ? '?' : ''));
  return `{ ${names.join(', ')} }`;
}

const withGuess = (lines: readonly (string | undefined)[], guess: string | undefined) =>
  [...lines, guess && `GUESS ${guess}`].filter(Boolean).join('\n    ');

function describe({ method, path, open, demands: { query, body, guess } }: Route): string {
  const fields = [
    open ? 'without a token' : undefined,
    query && `query ${fieldsOf(query)}`,
    body && `body ${fieldsOf(body)}`,
  ];
  return withGuess([`${method} ${path}`, ...fields], guess);
}

const byPath = (a: Route, b: Route) => a.path.localeCompare(b.path, 'en') || a.method.localeCompare(b.method, 'en');

/** A step of a report's review, and where it leads from each status. */
const describeStep = ([action, steps]: [string, object]) =>
  `${action}: ${Object.entries(steps)
    .map((fromTo) => fromTo.join(' → '))
    .join(', ')}`;

/** The photo paths' names for all records with photos. */
const PHOTO_OWNERS = [...NAMA_KELUARGA.map((nama) => `laporan_${modulDari(nama)}`), ...JENIS_BERFOTO];

const block = (lines: readonly string[]) => ['```', ...lines, '```'].join('\n');

/** docs/server.md: all that the app asks of the company's server, for the people who build that. */
export function describeInterface(features: Feature): string {
  const routes = assemble(features).routes.filter(({ path }) => path.startsWith('/api/'));
  const changes = features
    .filter((entry) => entry.kind === 'mutation')
    .map(({ type, demands: { payload, guess } }) => withGuess([`${type} ${fieldsOf(payload)}`], guess));

  return `# What the app asks of the company's server

For the people of the real server. \`node scripts/server-page.mjs\` writes this page from the tables of the stand-in in \`server/\`, so change it there.

The app has only ever talked to that stand-in. **Officers lose work where a server departs from the rules for [changes](#changes) and [photos](#photos)**: build these with the most care. **GUESS** marks what nobody had told us: compare those lines first, and answer the [questions](#questions).

[All paths](#all-paths) and [all changes](#all-changes) are listed at the end. A "?" follows a field that may be missing. The schemas in \`server/features/\` have the types of all fields. For the answers, run \`npm start\`, use the app, and read them in the browser's developer tools.

## Changes

What officers record comes through \`POST /api/mutations/batch\`, up to 20 of them at a time: \`{ id, type, resourceType, resourceId, payload, clientActionAt, attempts }\`. The answer is \`{ results }\`, with \`{ id, status, error?, child_id_map? }\` for each of them (\`server/core/batch.ts\`). Its own status is 200 also where changes are refused, and one refusal doesn't stop the others. A change without a result comes again.

| \`status\`            | when                                                          | what the phone does                                                          |
| ------------------- | ------------------------------------------------------------- | ---------------------------------------------------------------------------- |
| \`ok\`                | it is applied                                                 | sends its photos                                                             |
| \`idempotent_replay\` | it was applied before                                         | sends its photos                                                             |
| \`conflict\`          | an edit or a status move began from another version or status | reads the record, and joins both versions. Later changes of that record wait |
| \`failed\`            | it can't be applied for any other reason                      | tries again if \`permanent\` is false. Otherwise its user decides              |

The last two have a [refusal](#every-request) as \`error\`. An error of the server itself, such as a deadlock, is \`failed\` with \`permanent: false\` and the category \`transient\`.

**Only \`….edit\` and \`….workflow_transition\` may be in conflict.** Any other change would wait for more than a day, and behind one of a patrol all that its officer patrols next.

### Each change once, and in order

- **Once:** a change whose answer was lost comes again with the same \`id\`: after 45 seconds, while the first try may still run, or after weeks. What was applied isn't applied again, and gets the first answer once more, as an \`idempotent_replay\`. So store \`id\` and answer in the transaction that applies the change. Refused as a double, it counts as refused on the phone: its officer reads that his report wasn't taken, and the photos never come.
- **Refusals aren't kept:** a change that was refused or in conflict comes again with its old \`id\` too, perhaps with other content, and is judged anew. After an \`idempotent_replay\` the phone would take it for applied, and the work would be gone.
- **In order:** a new report and its submission come together, and so do a patrol's start and its results. A submission that is applied first finds no report: the phone gives it up, and the report stays a draft.
- **Late:** whether the days of a patrol were over, or a date lay in the future, is judged by the time when the officer made the change (\`clientActionAt\`, in milliseconds). Judged by their arrival, days later, good results would be refused.

### Two versions of a record

- **Old versions:** an edit names in \`updatedAt\` the version that its author saw, and a move of the status in \`expectedFrom\` the old status. Unchecked, an old edit overwrites a colleague's without a word.
- **New versions:** every change gives its record a new \`updatedAt\`, a photo doesn't. Compare times no finer than the server writes them: a database that also keeps microseconds would find each edit in conflict, until it is given up.
- **History:** each change of a report, finding, request or work order adds a step to its \`workflowHistory\`, the newest last (\`server/features/laporan/riwayat.ts\`). There phones tell an author's own changes from those of others, and find a decision whose answer was lost. A step's \`action\` is \`create\`, \`edit\`, \`cancel\`, \`delegate\`, \`koreksi_eksekutor\` or the name of a [move](#what-a-change-moves). Where work follows a report, it is \`auto_transition\`, and the report's \`idLaporan\` is its \`note\`: the app names that report to another crew. The \`note\` of a finding's \`reopen\` tells crews why it is open again. So where only its work order was cancelled, it gets \`withdraw\` instead.

### Edits, rows and ids

- **Edits:** what an edit lacks stays as it is, a list too. A list that it has, in \`children\` or elsewhere, replaces the stored one.
- **Photos in an edit:** \`evidenUrls\`, \`tindakLanjutUrls\`, \`fotoUkurUrls\` and the lists in a row of \`eviden\` name the photos that stay, \`fotoEvidenGarduHapus\` and \`fotoEvidenPekerjaanHapus\` those that go. \`keptExistingFoto\` names the register's photos that stay when the request to change a substation is approved. Rows of \`jurusan\`, \`komponen\` and \`pengukuran\` name none, and keep theirs: they are known by their \`id\`, \`komponen\` and \`alat\`.
- **Rows** come beside a report's own fields as \`items\`, \`material\` and \`eviden\`, in an edit within \`children\`. Only \`jurusan\`, \`ruas\` and a balancing's \`materials\` stand among the fields. Answers always name the materials \`materials\`.
- **Ids:** new records keep the id that the phone gave them (\`resourceId\`), and so do the rows of \`jurusan\`: their photos name it. For rows with a \`tempClientId\`, \`child_id_map\` tells the server's ids by list: \`{ eviden: { [tempClientId]: id } }\`. The photos of a row wait for its id.
- **Rows keep their ids** in an edit: photos may still be on their way to them. A row of \`eviden\` has its id, or the \`tempClientId\` with which it first came, as its \`tempClientId\`.

### What the server adds

- **Place and crew:** a report on a substation gets its code and its place in the network from the register, by \`garduSnapshot.id\` or else \`asetGarduId\`. Who did the work (\`eksekutor\`) follows from the author's role: \`NON-YANTEK\` for TL_ULP and TL_UP3, \`YANTEK\` for all others. Only an ADMIN chooses.
- **Measurements:** the server judges what the instruments have measured (\`server/features/temuan/pengukuran.ts\`), and so whether a measured point is a finding. Otherwise a clamp of 92 °C shows as a finding without content. It also judges whether an inspection was recorded at its substation (\`buktiHadir\`, in \`server/features/inspeksi-gardu/tulis.ts\`).
- **Loads:** it works out the load of a measured or balanced substation, after each edit anew (\`server/features/laporan/beban.ts\`). Otherwise a new overload doesn't count. A measurement's \`waktu\` is the one in its \`data\`.
- **Findings** of patrols and inspections are made by the server, with the photos that arrive for these, and with the feeder's name: a patrol's result has only its key. A result with plants and other faults makes two, a \`klasifikasi\` each, and an inspection one for each faulty \`komponen\`. Otherwise one report closes them all.
- **What a new record leaves out** has its usual value: \`tier\` is 1, \`mode\` INDUK, \`objek\` JARINGAN, \`klasifikasi\` VEGETASI if the first item's \`kategori\` is "Vegetasi" and otherwise NON_VEGETASI, and a work order's \`subUlp\` that of its place (\`null\` means all crews of the ULP). Otherwise lists lack findings, and crews are offered the work of others.

### What a change moves

A new report is a \`DRAFT\`. These are its moves, and those of a request for a substation, which is never withdrawn or reopened:

${block(Object.entries(TUJUAN).map(describeStep))}

The first three come as a \`workflow_transition\`, the others through \`PATCH …/status\`. \`reject\` and \`reopen\` need a \`note\`. While a report waits for approval, only those who approve may edit it, and a closed one nobody. Those who approve may correct the \`eksekutor\` of others' reports at any time (\`laporan-eksekutor\`). A request is edited by those who make requests, also while it waits, but never as \`REJECT\`: phones first submit it again, and the edit follows. A finding is edited by its author while it is \`OPEN\`, by TL_ULP and TL_UP3 also while it is \`DELEGASI\`, and by an ADMIN at any time.

- **Work follows its report:** the finding and the work order that a report answers have its status from the submission on. Otherwise crews are still offered them, and do the work again. So a measurement also counts from its submission on in \`gardu-perlu-ukur\` and \`terakhir\`. When a report that was submitted becomes a draft again, is deleted or moved to another substation, they are \`DELEGASI\`, and a finding without a work order \`OPEN\`. What was cancelled stays so, but a work order that was only refused (\`DITOLAK\`) follows its report too.
- **Both of them:** a report names at most one of the two, on a substation the work order (\`workOrderId\`), elsewhere the finding (\`temuanId\`), also when it was begun from a work order. Find the other one by the work order's \`temuanId\`: a finding has one work order at a time that is neither closed nor cancelled. If a reopened report finds none, it moves the one that it had closed.
- **Take what was done,** or it is lost: the work order or finding of a report may have been cancelled, closed or deleted meanwhile, or meant for another role. A substation may be inspected twice on a day, and a segment reported twice: \`kembar\` and \`cek-ruas\` only warn. A segment may have no line, and the substation of a work order, a pole or a material be gone from the register. Two results of a patrol may have the same \`urutan\`, if a lead has added one.
- **No finding is forgotten:** a work order makes its finding \`DELEGASI\`, and stands for it in \`kotak-tugas\` until it is cancelled or the finding is opened again. Then the finding itself stands there, and leads give it out anew. Cancelling the work order (\`batal\`, then \`CANCELLED\`) makes the finding \`OPEN\` again; \`tolak\` (\`DITOLAK\`) alone doesn't. Refuse both once there is a report for the work order, even a draft; but one that is \`DITOLAK\` can always be cancelled. Once a closed finding is opened again by \`PATCH\`, the reports approved before that count neither for it nor for its next work order, even if they are corrected later. Otherwise no crew can begin. Only a report that is reopened itself counts again.

### Patrols

| change                  | taken while the patrol is                                   | makes it                                           |
| ----------------------- | ----------------------------------------------------------- | -------------------------------------------------- |
| \`hasil\`                 | \`AKTIF\`. In a colleague's patrol: not \`DIBATALKAN\`          |                                                    |
| \`hasil_koreksi\`, \`ubah\` | not \`DIBATALKAN\`                                            |                                                    |
| \`selesai\`               | \`AKTIF\` or \`DITUTUP_OTOMATIS\`                               | \`SELESAI\`                                          |
| \`lanjut\`                | \`SELESAI\` or \`DITUTUP_OTOMATIS\`                             | \`AKTIF\`                                            |
| \`batal\`                 | not \`DIBATALKAN\`                                            | \`DIBATALKAN\`                                       |
| \`pulihkan\`              | \`DIBATALKAN\`                                                | \`SELESAI\`, never \`AKTIF\`: the next one runs by now |
| \`hasil_hapus\`           | not \`DIBATALKAN\`, and the result's findings are \`CANCELLED\` |                                                    |
| \`hapus\`                 | not \`DIBATALKAN\`, and it has no results                     |                                                    |

All else is \`failed\`, with \`permanent: true\`. So are \`mulai\` and \`lanjut\` while another patrol of the same officer and \`tier\` runs: never end that one by yourself. Only its own officer may delete a patrol that is \`AKTIF\`: his phone may hold results that the server lacks.

- **One that nobody ends** runs on its day and the two after it, and as long after a \`lanjut\`. Then it reads as \`DITUTUP_OTOMATIS\`. Phones count on that: if it still ran on the server, the next one would be refused, with all of its results. Don't store that status. Work it out at each reading, and for a change at its \`clientActionAt\`: results from before may still be on their way.
- **One that is written down afterwards** (\`sumber\` is \`WEB\`) may lie weeks back, and come while another runs. It stays \`AKTIF\` until its \`selesai\`, however old it is, and never counts as the one that runs, also in \`GET /api/inspeksi-rutin/aktif\`. Otherwise its results are refused, or those of the next patrol.
- **Its findings:** \`batalkanTemuan\` cancels only those that are still \`OPEN\`, since crews are on their way to the others, and \`pulihkan\` opens them again. A correction makes no second finding of the same fault: it cancels an \`OPEN\` one where nothing is wrong after all, and opens a cancelled one only for a fault that it adds. In a finding it changes only what it changes in the result: a lead may have edited the rest. Refuse \`DELETE /api/inspeksi-rutin/:id\` until the patrol and all of its findings are cancelled. The findings stay, without their \`inspeksiAsal\` and \`inspeksiHasilId\`.
- **An inspection of a substation** never ends: it takes corrections until it is \`DIBATALKAN\`. Its \`batalkanTemuan\` means the same, and its corrections change findings by the same rules.

## Photos

They come after their record, over a weak signal by days, as a multipart form with the part \`file\`. In \`/api/photos/upload\` the fields of \`attach-by-hash\` follow it, and in \`/api/work-order/foto-massal\` a JSON list \`ids\` precedes it. The answer is \`{ url }\`.

**After any status from 200 to 299 the phone takes the photo for stored, and deletes its own copy some days later.** Take photos whatever status the record has by then.

| status                       | what the phone does                                                                         |
| ---------------------------- | ------------------------------------------------------------------------------------------- |
| 404                          | waits for the record, for days too. A photo of one of its rows is given up after five tries |
| 400, 403, 409, 413, 415, 422 | doesn't send the photo again by itself, and deletes it a week later                         |
| any other                    | tries again later                                                                           |

So answer 404 only while the record isn't there yet, or the row that \`parentChildId\` names, and 503 whenever else a later try may succeed. \`permanent\` doesn't count here. Every gateway on the way has to let 4 MB through.

- **Five at once, in any order:** lock the record while its list is written, and keep the place of a photo that isn't there yet. Otherwise one photo wipes another. Phones get the list without that gap.
- **Once:** a photo whose answer was lost comes again too, and stands in its list once.
- **\`attach-by-hash\`** puts a photo in its place that the server may have already. Answer 404 where the photo isn't there: then it comes whole. Only here, a missing row gets a 409.
- **Where it belongs:** \`resourceType\` is one of ${PHOTO_OWNERS.join(', ')}. \`hash\` is the file's SHA-256 as hexadecimal digits.
- **Groups:** the photos of the group \`sebelum\` stand in the record's \`fotoSebelumUrls\`, and so on. Photos of a meter all come as the group \`phasa\`: there \`phasa\` and \`when\` name the field, as \`r\` and \`sebelum\` do \`fotoRSebelumUrl\`. \`server/features/foto/alamat.ts\` and the functions \`letak\` of the features have the other exceptions.
- **\`index\`** names a place in the list, as its phone sees that. A photo replaces the one that is there, and behind the list none (\`cariTempat\` in \`server/features/foto/tempat.ts\`). It never replaces one in these groups, where each save counts from 0 again: \`eviden_gardu\` and \`eviden_pekerjaan\` of a report, \`eviden\`, \`termal\` and \`pd\` of a patrol's result, \`termal:…\` and \`pd:…\` of an inspection.
- **Addresses** are whole, and hold the \`hash\` with which the photo came: \`https://…/foto/<hash>/sebelum.jpg\`. They never change or run out: edits name by them the photos that stay, and phones open them weeks later. With relative ones, or signed ones as object stores give them, photos are lost. Without the hash, they stand in a list twice, or replace others. Only to your server and the photo host (\`EXPO_PUBLIC_CDN_URL\`) does the phone send the session's token: let no photo lie elsewhere.
- **Views:** photos are also shown by the photo host. Its answers must say \`vary: authorization\`: otherwise a browser shows them after the sign-out. They also name the picture's type: as \`binary/octet-stream\`, the default of some object stores, no photo can be shared.

## Every request

- **Headers:** requests carry the session's token as \`authorization: Bearer …\`, and mostly the headers of \`server/core/api.ts\`. Don't demand those: views of photos, downloads and the sign-out lack some. What comes twice with the same \`x-request-id\` was repeated on its way, not by the app: apply it once.
- **Answers:** a write gets an object, \`{}\` at least. An empty answer, or one with a \`message\` alone, may be that of a gateway: the phone then asks for the record, or tells its user that it failed. It mostly waits for 30 seconds, for changes 45, for a photo 60 (on a weak signal up to 300, which a gateway must allow) and for a sign-in 10.
- **Refusals** are \`{ error, category, permanent, retryAfterMs? }\` with a status from 400 on; \`server/core/reply.ts\` has the categories. Officers read the \`error\`: write it in Indonesian, and leave out \`message\`, which would be shown instead. After a 403 or a 409, many screens say by themselves that the role may not do it, or that the data has changed. So refuse a write for any other reason with another status, such as 422. But a record that somebody may not read always gets a 403 or a 404: after any other status, its photos and edits wait on the phone. A refusal that isn't JSON counts as that of a gateway.
- **A 401 says that the session has ended,** on every path but those of \`/api/auth/\`: the phone then asks for the password. Whoever lacks a right gets a 403.
- **Rights:** the app offers each role what the stand-in allows it: see the \`roles\` in \`server/features/\`, and for reports \`laporan/keluarga.ts\` and \`laporan/hak.ts\` there. A stricter server refuses work that is done already. Everybody may also read his own records, whatever his unit is by now.
- **Units:** a user reads the records of his ULP, or of his UP3 as TL_UP3, as MANAGER_UP3 and where his \`ulp\` is ALL. An ADMIN reads all (\`server/accounts/lingkup.ts\`). "ULP Tompeha" and "TOMPEHA" are one unit. A YANTEK who has a \`subUlp\` sees only the records of that, and those that name none. But he may work anywhere in the ULP: give him all of its substations, and take his reports from there.
- **Days** are those of WITA (UTC+8), and so is a time that names no zone. Write a day without a time: otherwise nobody is told that a deadline is today's, and a midnight in UTC (\`T16:00:00Z\`) reads as the day before.
- **The header \`date\`** of each answer names its time. A phone whose date lies more than a day before that of the last one tells its user.
- **How often:** a crew takes its tasks along to places without a signal. With 200 of them, its phone may ask 1,200 times within a minute when it is new, and 600 times each morning. In the office, all phones may share one address. Where a gateway or framework limits requests, an officer may leave before all of his tasks are there: raise that limit.
- **Compress** answers wherever \`accept-encoding\` names \`gzip\`. A long list then takes a tenth of the mobile data, which officers pay for.

## Signing in

- \`email\` is what was typed: an address or a user name, perhaps with capitals. The form takes no password of less than 8 characters.
- A wrong password gets a 401. After another status, an officer whose session has ended would read that the server can't be reached.
- An account has all fields of \`profile\` in \`server/features/auth/feature.ts\`, with \`null\` for a unit that it lacks, a real address as \`email\`, and a role of \`server/accounts/roles.ts\`. Otherwise its user can't sign in.
- A user has several sessions at a time: he may use two phones, and the app opens one more to check a new password.
- A wrong code from WhatsApp gets a 400 with the word "OTP" in its \`error\`: only then does the form ask for the code again.
- Crews share phones, and so a WhatsApp number may belong to several accounts. Typed to reset a password, such a number gets a 422 whose \`error\` asks for the user name: otherwise a colleague's password is changed.
- A closed account gets a 403 with exactly \`account inactive\` as \`error\`.
- Where \`GET /api/me\` answers \`null\`, the account is gone: the phone signs its user out, and he can't get in without a signal either.
- **A lost phone** goes on showing what it has fetched for up to two weeks after its session has ended. So first answer \`null\` to its \`GET /api/me\`, which shuts it out, and end the session after that. Send these four letters: many frameworks make an empty answer of \`null\`, which says nothing. The sessions of a closed account have to stand too, for the 403.

## Lists

- Lists of reports and findings are read whole, with a \`limit\` of up to 20,000. Send as many: of rows that a server cuts off earlier, only a list of reports tells its user, and only if \`total\` counts them too.
- **One wrong value makes a whole list of reports unreadable, and elsewhere counts as 0 or as missing, without a word.** Numbers and booleans are sent as such, though many databases give decimals and counts as text, and booleans as 0 and 1; ids are texts, and so are times, such as \`2027-01-02T08:15:00+08:00\`. Only plain texts and numbers may be \`null\`: an empty list is \`[]\`, and a missing time, count, object or \`mode\` is left out. Each report has its \`id\`, \`idLaporan\` and \`status\`, in its details each row an \`id\` and \`laporanId\`, and each list its \`total\`, \`count\`, \`limit\` and \`offset\`.
- They begin with the newest. A plan counts on each of its days. What was cancelled stays in its list: leads restore patrols there. But a cancelled patrol or inspection is no visit in \`cakupan\` and \`gardu-jatuh-tempo\`.
- \`from\` and \`to\` are days of the work, both included. Filters of work orders, tasks and photos may name several values, with commas. \`jaringan=1\` adds the work orders on lines to the others. \`aktif=1\` leaves out what is \`CLOSED\`, \`CANCELLED\` or \`DITOLAK\`, but never \`REJECT\`: its crew has to correct that. \`kotak-tugas\` has the work of its user's role, for supervisors (\`PENGAWAS\` in \`server/accounts/roles.ts\`) all of their units. Units and feeders are named by their keys, such as the \`ulpKey\` "LAWARO KOTA".
- **Work orders** are listed by the day on which they were made, with all that was asked for and the name of who made them. There a lead's phone looks for one whose answer was lost. If it doesn't find it, it may ask for a second. One request makes all of its work orders, or none. \`server/features/work-order/usulan.ts\` tells when the server proposes one (\`usulan\`). A proposal is gone while its work order runs, and once the work is done, only a newer measurement makes another.

## Imported records

What comes from older systems and spreadsheets has to fit too:

- **Names** of units, feeders and zones are those that the master data have today, in one spelling, also where a unit was renamed or merged. Otherwise nobody there sees or approves these records, and dashboards list one feeder twice.
- **Substations** are named by \`asetGarduId\`, since two units may have given the same code. One without a position can't be inspected. Photos of other kinds than in \`server/features/pengajuan-gardu/pengajuan.ts\` are gone after its first approved change.
- **Days** of work never lie ahead: a measurement of 2062 would stay its substation's newest.
- **Open work** that nobody will do is closed beforehand: crews get 200 work orders at a time, and see first what is overdue.

## Notices

They reach phones through Expo's push service. Their \`data.deepLink\` names the screen that a tap opens, as in \`GET /api/notifikasi\`, and those of assignments and approvals have the channel \`penugasan\`.

The app tells leads that the crew was told. So those whom a work order is for get a notice when it is made or cancelled, and its author gets one when it is refused. Those who approve a report, except an ADMIN, get one when it is submitted, and its author when it is approved, rejected or reopened. Nobody gets one of what he did himself. What \`GET /api/notifikasi/tindakan\` counts is in \`server/features/notifikasi/tindakan.ts\`, and for outages in \`server/features/gangguan/feature.ts\`. From there, the app opens a list of reports with this month and the two before it. So where an older one waits for approval, let the list's \`deepLink\` end with \`?periode=SEMUA\`.

## The sync service

The registers come to the phone through PowerSync.

- **Token:** \`POST /api/powersync/token\` answers \`{ powersync_url, token, expires_at }\`, the last in seconds since 1970. Let a token last for 5 to 60 minutes: by its end the app notices that a stream has gone silent. When its user's role or unit has changed, the phone asks for a new one and connects anew.
- **Tables:** \`src/shared/replica/skema-replika.ts\` has their columns. Send times with their zone, as PostgreSQL's \`timestamptz\` does: one without counts as WITA, and UTC would show eight hours early. \`up3\` and \`ulp\` are names without the words "UP3" and "ULP": otherwise officers find no substation in their forms. \`master_dropdown\` has the choices of forms, by the names in \`server/features/master/pilihan.ts\`: without \`diameter_pohon\`, no extra felling can be reported.
- **Streams** need \`auto_subscribe: true\`: the app subscribes to none itself. Phones get the four tables \`aset_gardu…\` by \`ulp_key\`, \`master_penyulang\` by \`up3_key\`, and every other table whole. If the token lists the keys of its user's units, one query for each table is enough: \`SELECT * FROM aset_gardu WHERE ulp_key IN auth.parameter('ulp_keys')\`.
- **Load:** each open app holds a connection. A service that you host yourselves takes 200 at a time, and the other phones go on with old data, or new ones with none: raise its \`max_concurrent_connections\`. Run its \`compact\` each day: otherwise new phones also download what the registers held before. A gateway before it has to pass each line on at once.
- **Imports** are written in one transaction each: otherwise phones have no substations until the last row has arrived. A unit gets its new name in accounts and registers at once: otherwise its officers find none.

## Once it runs

- **Backups:** phones forget within minutes what was accepted, and don't send it again. A nightly backup alone loses the day's work. So keep the database's log on another machine too, and restore to the last minute.
- **While a backup is being loaded,** every request gets a 503, as whenever the server is down. From a half-loaded database, phones learn that their tasks are gone and the right password is wrong: crews leave without work, and can't sign in without a signal.
- **After a restore,** never give an id a second time: reports that still wait on phones name their work orders by it.
- **The sync service** has to begin anew after a restore of PostgreSQL or of its own storage: stop it, drop its replication slots, and start it again. Otherwise phones get no changes for hours, and keep rows that the database no longer has.
- **The server's name** is built into the app: keep it when the server moves. A redirect to another one drops the session's token, and officers are asked for their password again and again.
- **New values wait for the new app.** Many phones keep the old one until \`GET /api/app/version-check\` demands the new one (\`updateRequired\`). In the old one, a new \`mode\` makes the lists of measurements unreadable, a new kind of work order opens the form of substation maintenance, the correction of an inspection takes out a new \`komponen\`, and nobody can sign in with a new role. What has a new status is shown, but nobody can correct or approve it.

## Questions

### Sessions and rights

- How long does a session last? GUESS it has no end of its own. Where it ends after more than two weeks, an officer who then puts off the question for his password can't get in again without a signal: by that time the phone no longer takes his password by itself.
- Does a phone's registration for notices belong to its last user alone? A phone can't take it back once the token has ended, and the next user of a shared phone would read the notices of the one before.
- Is a report judged by the unit that its officer had when he made it, or by the one that he has when it arrives? GUESS by both: a new record, and a change of what its sender has made himself, may name every unit in which he was ever seen. A change of a colleague's record may name only the sender's unit of today.
- And by which of his roles, when that has changed meanwhile? GUESS a change by the one of today. What he recorded under the former one then stays on his phone as refused, until he has that role again. The photos of a record that has arrived are taken from its author whatever his role is. He may still read that record, too: his phone does so before it sends a photo, which could otherwise replace a colleague's.

### Reports and their photos

- What becomes of a finding or a work order that two crews have reported? GUESS an approved report closes it until that report itself is reopened. The report that arrives later doesn't open it again, and one that is sent back changes nothing while the other waits.
- Does a report on a substation move the finding of its work order when that was cancelled before the report arrives? GUESS no: the finding stays \`OPEN\`, and a lead has to cancel it. A report that names the finding itself does.
- Does a report move only work of its own kind, and none on another substation? GUESS yes, from its submission on. \`eksekusi_row\` and \`eksekusi_p0\` both answer a finding of plants, and its work order of either kind.
- Does a step in a report's history have the time when its officer took it, or when it arrived? GUESS when it arrived: by these times the app finds what others have changed since somebody has opened the report.
- Does the \`createdAt\` of a report or a finding tell when it was written, or when it arrived? Lists show its time of day beside the day of the work. GUESS when it was written, which is the change's \`clientActionAt\`.
- Does a report tell how many photos its phone has announced (\`fotoRefs\`)? They come after its submission, with a weak signal by hours. GUESS no. So a submission that leaves ahead of new photos says so in its \`note\`, which whoever decides reads above the report. That of a new report has no note: its missing photos show as empty places.
- Where does a photo go whose \`index\` lies behind a gap in its list? GUESS the gap stays, and the phone that has sent it can replace it by the same index, days later too. If a later photo fills that gap, a phone that has forgotten its numbering may replace the wrong one.
- Under which day does the gallery list a photo that was taken after midnight, of a report from the day before? GUESS the report's.

### Findings, patrols, inspections and outages

- Does the server refuse what an author has changed in his own finding while it was open, when a work order was made of it before the change arrives? GUESS yes. What he has added then stays on his phone as refused, and the crew doesn't see it.
- Does a finding that somebody has taken up follow a correction of its patrol's result, or of its inspection? GUESS yes, in all that the correction changes but the place. Its status stays, also when nothing is wrong there after all.
- When somebody has taken up a result's finding, does the server refuse a correction that moves the result? GUESS no, it silently leaves the result where it is. So the phone looks first, and tells the author.
- Does a patrol that somebody has ended take a result that was recorded before that, and arrives late? GUESS no. The phone then lets the patrol run once more, sends the result, and ends it again.
- Does a change of an outage or a correction of an inspection count as the latest word whenever it arrives, however old its \`ubahAt\` or \`koreksiAt\` is? GUESS yes. So the phone looks first whether somebody else has changed the same, and leaves the decision to the author.

### Registers, counts and notices

- Does the approval of a change to a substation write all data of the request into the register, or only what its author has changed? GUESS all of it. So the approver's phone first edits the request where others have changed the substation since, and his role must be allowed to.
- Do the counts of a task box (\`ringkasan.statusTampil\`) tell returned reports from work in progress, and corrected ones from first reports? GUESS no: they stand within DIKERJAKAN and MENUNGGU_PERSETUJUAN, as in the filter. So the leaders' summary names returned work only where the server counts some as DIKEMBALIKAN or REVISI.
- Do notices of one moment get different times? The next page of notices is asked for by time alone.

## All paths

- \`:keluarga\` is one of ${NAMA_KELUARGA.join(', ')}, and after \`laporan-eksekutor\` has underscores.
- \`:jenis\` is a photo's \`resourceType\` with hyphens. In the paths of substations it is a kind of photo: \`phbtr_dalam\` in the register, \`PHBTR Dalam\` in a request.
- Where two paths fit, as for \`/api/temuan/…/foto/0\`, the one with more fixed parts counts.
- \`GET /api/laporan-pengukuran-gardu/:id/detail\` also finds a report by its \`idLaporan\`: the measurements of \`ukur-acuan\` name only that.
- In \`GET /api/aset-gardu/:id/foto/…\`, \`v\` may be the \`verified_at\` of a change in the substation's history: answer with the photo that this change has left. After any other \`v\`, answer with today's.
- A line's \`id\` is \`penyulangKey|zona|segmen\`. For a segment without a line, \`GET /api/aset-jaringan/jtm/segmen\` answers \`null\`: after a 404, no line can be drawn there.

${block(routes.sort(byPath).map(describe))}

## All changes

Each \`type\` with its \`payload\`. Edits and transitions also repeat \`laporanId\` as \`temuanId\`.

${block(changes)}
`;
}
