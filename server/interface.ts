import type * as v from 'valibot';

import { assemble, type Feature } from './core/feature';
import { type Route } from './core/router';
import { NAMA_KELUARGA } from './features/laporan/keluarga';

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

function describe({ method, path, demands: { query, body, guess } }: Route): string {
  const fields = [query && `query ${fieldsOf(query)}`, body && `body ${fieldsOf(body)}`];
  return withGuess([`${method} ${path}`, ...fields], guess);
}

const byPath = (a: Route, b: Route) => a.path.localeCompare(b.path, 'en') || a.method.localeCompare(b.method, 'en');

const block = (lines: readonly string[]) => ['```', ...lines, '```'].join('\n');

/** docs/server.md: all that the app asks of the company's server, for the people who build that. */
export function describeInterface(features: Feature): string {
  const routes = assemble(features).routes.filter(({ path }) => path.startsWith('/api/'));
  const changes = features
    .filter((entry) => entry.kind === 'mutation')
    .map(({ type, demands: { payload, guess } }) => withGuess([`${type} ${fieldsOf(payload)}`], guess));

  return `# What the app asks of the company's server

For the people of the real server. \`node scripts/server-page.mjs\` writes this page from the tables of the stand-in in \`server/\`, so change it there.

The app has only ever talked to that stand-in. **GUESS** marks what nobody had told us: compare those lines first. A "?" follows a field that may be missing. The schemas in \`server/features/\` have the types of all fields, and its functions the answers.

- Requests carry the session's token as \`authorization: Bearer …\`, and mostly the headers of \`server/core/api.ts\`. Don't demand those: views of photos, downloads and the sign-out lack some.
- A refusal is \`{ error, category, permanent, retryAfterMs? }\` with a status from 400 on; \`server/core/reply.ts\` has the categories. Officers read its \`error\`: write it in Indonesian.
- A session that has ended gets a 401 on every path. Where \`GET /api/me\` answers \`null\`, the account is gone: the phone signs its user out, and he can't get in without a signal either. A closed account gets a 403 with exactly \`account inactive\` as \`error\`.
- Lists of reports and findings are read whole, with a \`limit\` of up to 20,000. Rows that the server cuts off are missing on the screens, without a word.
- Days are those of WITA (UTC+8), and so is a time that names no zone. Write a day without a time: of one that has any, the phone takes the first ten characters.
- Each answer names its time in the header \`date\`. A phone whose date lies more than a day before that of the last one tells its user.
- Notices reach phones through Expo's push service. Their \`data.deepLink\` names the screen that a tap opens, as in \`GET /api/notifikasi\`, and those of assignments and approvals have the channel \`penugasan\`.

## Paths

\`:keluarga\` is one of ${NAMA_KELUARGA.join(', ')}. \`:jenis\` is one of these after "laporan-", or another kind of record with photos.

${block(routes.sort(byPath).map(describe))}

## Changes

What officers record comes through \`POST /api/mutations/batch\`, up to 20 changes at a time: \`{ id, type, resourceType, resourceId, payload, clientActionAt, attempts }\`. The answer is \`{ results }\`, with \`{ id, status, error?, child_id_map? }\` for each of them (\`server/core/batch.ts\`). A change without a result comes again. Officers lose work where a server departs from these rules:

- **In order:** a new report and its submission come together. A submission that is applied first finds no report: the phone drops it, and the report stays a draft.
- **Once:** a change whose answer was lost comes again with the same \`id\`: after 45 seconds, while the first try may still run, or after weeks. What was applied isn't applied again, and gets the first answer once more, with the \`status\` \`idempotent_replay\`. Refused as a double, it counts as refused on the phone: its officer reads that his report wasn't taken, and the photos never come.
- **Refusals aren't kept:** a change that was refused or in conflict comes again with its old \`id\` too, perhaps with other content, and is judged anew. After an \`idempotent_replay\` the phone would take it for applied, and the work would be gone.
- **Refused or put off:** the \`status\` of a new change is \`ok\`, \`conflict\` or \`failed\`, the last two with a refusal as \`error\`. After \`failed\` the phone tries again only if \`permanent\` is false. So an error of the server itself, such as a deadlock, has to say \`permanent: false\`.
- **Versions:** an edit names in \`updatedAt\` the version that its author saw, and a move of the status in \`expectedFrom\` the old status. Where the record has another one by now, the answer is \`conflict\`, and the phone reads it and joins both versions. Unchecked, an old edit overwrites a colleague's without a word. Compare times no finer than the server writes them: a database that also keeps microseconds would find each edit in conflict, until it is given up. Every change gives its record a new \`updatedAt\`, a photo doesn't.
- **Ids:** new records keep the id that the phone gave them (\`resourceId\`). For rows with a \`tempClientId\`, \`child_id_map\` tells the server's ids by list: \`{ eviden: { [tempClientId]: id } }\`. The photos of a row wait for its id.
- **Edits:** what an edit lacks stays as it is, a list too. A list that it has, in \`children\` or elsewhere, replaces the stored one. \`evidenUrls\`, \`tindakLanjutUrls\`, \`fotoUkurUrls\` and the lists in a row of \`eviden\` name the photos that stay, \`fotoEvidenGarduHapus\` and \`fotoEvidenPekerjaanHapus\` those that go. Rows of \`jurusan\`, \`komponen\` and \`pengukuran\` name none, and keep theirs: they are known by their \`id\`, \`komponen\` and \`alat\`.
- **Rows keep their ids** in an edit: photos may still be on their way to them. A row of \`eviden\` has its id, or the \`tempClientId\` with which it first came, as its \`tempClientId\`.

This is each \`type\` with its \`payload\`. Edits and transitions also repeat \`laporanId\` as \`temuanId\`.

${block(changes.sort())}

## Photos

They come after their record, over a weak signal by days, as a multipart form with the part \`file\`. In \`/api/photos/upload\` the fields of \`attach-by-hash\` follow it, and in \`/api/work-order/foto-massal\` a JSON list \`ids\` precedes it. The answer is \`{ url }\`.

- Take them whatever status the record has by then.
- After a status of 200 the phone takes the photo for stored, and deletes its own copy some days later.
- Of a refused photo only the HTTP status counts, not \`permanent\`. After 400, 403, 409, 413, 415 or 422 it doesn't go again by itself, and a week later the phone deletes it. Answer 404 only while its record isn't there yet, and 503 whenever else a later try may succeed. Every gateway on the way has to let 4 MB through.
- A photo whose answer was lost comes again too, and stands in its list once.
- \`attach-by-hash\` puts a photo in its place that the server may have already. Answer 404 where the photo isn't there: then it comes whole. Answer 409 where its row isn't there.
- \`index\` names a place in the list, but not in these groups: \`eviden_gardu\` and \`eviden_pekerjaan\` of a report, \`eviden\`, \`termal\` and \`pd\` of a patrol's result, \`termal:…\` and \`pd:…\` of an inspection. There each save counts from 0 again, and a photo never replaces another one.
- They are also shown by the photo host. Its answers must say \`vary: authorization\`: otherwise a browser shows them after the sign-out.

## Questions

- How long does a session last? GUESS it has no end of its own. Where it ends after more than two weeks, an officer who then puts off the question for his password can't get in again without a signal: by that time the phone no longer takes his password by itself.
- Does a phone's registration for notices belong to its last user alone? A phone can't take it back once the token has ended, and the next user of a shared phone would read the notices of the one before.
- Is a report judged by the unit that its officer had when he made it, or by the one that he has when it arrives? GUESS by both: a new record, and a change of what its sender has made himself, may name every unit in which he was ever seen. A change of a colleague's record may name only the sender's unit of today.
- And by which of his roles, when that has changed meanwhile? GUESS a change by the one of today. What he recorded under the former one then stays on his phone as refused, until he has that role again. The photos of a record that has arrived are taken from its author whatever his role is. He may still read that record, too: his phone does so before it sends a photo, which could otherwise replace a colleague's.
- What becomes of a finding or a work order that two crews have reported? GUESS an approved report closes it until that report itself is reopened, and the last automatic step of its history names the report that has closed it. The report that arrives later doesn't open it again, and one that is sent back changes nothing while the other waits.
- Does a step in a report's history have the time when its officer took it, or when it arrived? GUESS when it arrived: by these times the app finds what others have changed since somebody has opened the report.
- Does the \`createdAt\` of a report or a finding tell when it was written, or when it arrived? Lists show its time of day beside the day of the work. GUESS when it was written, which is the change's \`clientActionAt\`.
- Does a report tell how many photos its phone has announced (\`fotoRefs\`)? They come after its submission, with a weak signal by hours. GUESS no. So a submission that leaves ahead of new photos says so in its \`note\`, which whoever decides reads above the report. That of a new report has no note: its missing photos show as empty places.
- Where does a photo go whose \`index\` lies behind a gap in its list? GUESS the gap stays, and the phone that has sent it can replace it by the same index, days later too. If a later photo fills that gap, a phone that has forgotten its numbering may replace the wrong one.
- Under which day does the gallery list a photo that was taken after midnight, of a report from the day before? GUESS the report's.
- Does the approval of a change to a substation write all data of the request into the register, or only what its author has changed? GUESS all of it. So the approver's phone first edits the request where others have changed the substation since, and his role must be allowed to.
- Does a change of an outage or a correction of an inspection count as the latest word whenever it arrives, however old its \`ubahAt\` or \`koreksiAt\` is? GUESS yes. So the phone looks first whether somebody else has changed the same, and leaves the decision to the author.
- Does a patrol that has ended take a result that was recorded before that, and arrives late? GUESS no. The phone then lets the patrol run once more, sends the result, and ends it again.
- When somebody has taken up a result's finding, does the server refuse a correction that moves the result? GUESS no, it silently leaves the result where it is. So the phone looks first, and tells the author.
- Does the server refuse what an author has changed in his own finding while it was open, when a work order was made of it before the change arrives? GUESS yes. What he has added then stays on his phone as refused, and the crew doesn't see it.
- Does a finding that somebody has taken up follow a correction of its patrol's result, or of its inspection? GUESS yes, in all that the correction changes but the place. Its status stays, also when nothing is wrong there after all.
- Do the counts of a task box (\`ringkasan.statusTampil\`) tell returned reports from work in progress, and corrected ones from first reports? GUESS no: they stand within DIKERJAKAN and MENUNGGU_PERSETUJUAN, as in the filter. So the leaders' summary names returned work only where the server counts some as DIKEMBALIKAN or REVISI.
- Do notices of one moment get different times? The next page of notices is asked for by time alone.

## The sync service

The registers come to the phone through PowerSync. Its address and token are the answer of \`POST /api/powersync/token\`: \`{ powersync_url, token, expires_at }\`, the last in seconds. When its user's role or unit has changed, the phone asks for a new token and connects anew. The tables stand in \`src/shared/replica/\`, and \`server/sync/rows.ts\` says whose phones get which rows.
`;
}
