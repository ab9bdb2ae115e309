import { createHash } from 'node:crypto';

import * as v from 'valibot';

import { checkShape, found } from '../../core/checks';
import { type Incoming } from '../../core/incoming';
import { Refusal } from '../../core/reply';
import { route, type UserCall } from '../../core/router';
import { hashSchema } from './alamat';
import { fotoQuery, kirimFoto } from './kirim';
import { alamatFoto, bukaRekaman, cariBagian, type Pemilik, periksaTujuan, tambahFoto } from './tempat';

type Call = Omit<UserCall<string, unknown, unknown>, 'body' | 'query'>;

const text = v.pipe(v.string(), v.minLength(1));
const index = v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(200));
const indexText = v.pipe(text, v.toNumber(), index);

/** The fields that name a photo's place, in the order in which an upload must have them. */
const place = {
  hash: hashSchema,
  resourceType: text,
  resourceId: text,
  group: text,
  index,
  phasa: v.optional(text),
  when: v.optional(v.picklist(['sebelum', 'sesudah'])),
  parentChildId: v.optional(text),
};
const attachSchema = v.strictObject(place);
export const fileSchema = v.strictObject({ file: v.instance(File) });
const uploadSchema = v.strictObject({ ...fileSchema.entries, ...place, index: indexText });

const partQuery = v.object({ jurusanId: v.optional(text) });
const view = {
  headers: [],
  query: v.object({
    ...fotoQuery.entries,
    ...partQuery.entries,
    v: v.optional(text),
    index: v.optional(indexText, '0'),
    grup: v.optional(text),
  }),
};

const TEBAKAN_TEMPAT =
  'that the address of a photo holds its hash, and that an index behind the list which other phones see adds a photo there, and replaces none';

/** The paths that take photos from phones, and those that serve a record's photo by its group and index. */
export const photos = [
  route('POST /api/photos/upload', { guess: TEBAKAN_TEMPAT }, async (call) => {
    const { file, ...photo } = await readForm(call.incoming, uploadSchema);
    const { hash, deduped } = await keep(call, file);
    if (hash !== photo.hash) throw new Refusal(400, 'Hash bukan dari foto ini');
    return { url: put(call, photo), deduped };
  }),

  route('POST /api/photos/attach-by-hash', { body: attachSchema }, ({ body, ...call }) => {
    found(call.state.foto.get(body.hash), 'Foto');
    if (body.parentChildId && !cariBagian(bukaRekaman(call, body), body.parentChildId)) {
      throw new Refusal(409, 'Baris laporan belum ada');
    }
    return { url: put(call, body) };
  }),

  route('POST /api/:jenis/:id/foto/:grup', { query: partQuery }, ({ query, ...call }) =>
    uploadToRecord(call, ownerIn(call.params, query.jurusanId), call.params.grup),
  ),
  route('POST /api/:jenis/:id/eviden/:eviden/foto/:grup', {}, (call) =>
    uploadToRecord(call, ownerIn(call.params, call.params.eviden), call.params.grup),
  ),

  // A finding's path has the index where the others have the group. Its group is in the query.
  route('GET /api/temuan/:id/foto/:index', view, ({ params, query, ...call }) => {
    const photo = { group: query.grup ?? 'kondisi', index: Number(params.index) };
    return kirimFoto(call.state, alamatFoto(call, { resourceType: 'temuan', resourceId: params.id }, photo), query.w);
  }),
  route('GET /api/:jenis/:id/foto/:grup', view, ({ params, query, ...call }) => {
    const photo = { group: params.grup, index: query.index };
    return kirimFoto(call.state, alamatFoto(call, ownerIn(params, query.jurusanId), photo), query.w);
  }),
  route('GET /api/:jenis/:id/foto/:grup/:index', view, ({ params, query, ...call }) => {
    const photo = { group: params.grup, index: Number(params.index) };
    return kirimFoto(call.state, alamatFoto(call, ownerIn(params, query.jurusanId), photo), query.w);
  }),
  route('GET /api/:jenis/:id/eviden/:eviden/foto/:grup/:index', view, ({ params, query, ...call }) => {
    const photo = { group: params.grup, index: Number(params.index) };
    return kirimFoto(call.state, alamatFoto(call, ownerIn(params, params.eviden), photo), query.w);
  }),
];

function ownerIn({ jenis, id }: { jenis: string; id: string }, parentChildId?: string): Pemilik {
  return { resourceType: jenis.replaceAll('-', '_'), resourceId: id, parentChildId };
}

export async function readForm<Fields extends v.ObjectEntries>(
  { headers, bytes }: Incoming,
  schema: v.StrictObjectSchema<Fields, undefined>,
) {
  const type = headers['content-type'] ?? '';
  if (!type.startsWith('multipart/form-data')) throw new Refusal(415, 'Foto harus dikirim sebagai formulir');
  const form = await new Response(bytes as Uint8Array<ArrayBuffer>, { headers: { 'content-type': type } }).formData();
  const parts = Array.from(form as unknown as Iterable<[string, unknown]>);
  const fields = checkShape(schema, Object.fromEntries(parts));
  const sent = parts.map(([name]) => name);
  const wanted = Object.keys(schema.entries).filter((name) => sent.includes(name));
  if (wanted.join() !== sent.join()) throw new Refusal(400, `Urutan isian harus ${wanted.join()}`);
  return fields;
}

/** Anything else, such as a web page, would be served under the app's own address. */
const JENIS_GAMBAR = ['image/jpeg', 'image/png', 'image/webp'];

/** Stores the file even if its place is then refused, so that it can be attached later without a second upload. */
export async function keep({ state }: Pick<Call, 'state'>, file: File) {
  if (!JENIS_GAMBAR.includes(file.type)) throw new Refusal(415, 'Foto harus JPEG, PNG atau WebP');
  const bytes = Buffer.from(await file.arrayBuffer());
  const hash = createHash('sha256').update(bytes).digest('hex');
  const deduped = state.foto.has(hash);
  state.foto.set(hash, { type: file.type, bytes });
  return { hash, deduped };
}

async function uploadToRecord(call: Call, owner: Pemilik, group: string) {
  const { file } = await readForm(call.incoming, fileSchema);
  const { hash, deduped } = await keep(call, file);
  return { url: put(call, { ...owner, hash, group }), deduped };
}

interface Photo extends Pemilik {
  hash: string;
  group: string;
  index?: number;
  phasa?: string;
  when?: string;
}

/** Puts a stored photo into its record and returns its address. */
function put(call: Call, photo: Photo): string {
  const { hash, index, phasa, when, ...owner } = photo;
  const group = phasa ? [phasa, when].filter(Boolean).join('_') : photo.group;
  periksaTujuan(call, owner, group);
  const hp = String(call.incoming.headers['x-device-id']);
  const { url, isNew } = tambahFoto(call, owner, { hash, group, index, hp });
  if (isNew) call.ledger.photos.push({ at: call.now(), ...photo, username: call.user.username });
  return url;
}
