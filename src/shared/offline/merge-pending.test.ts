import {
  draftsToRows,
  firstDraftPhotoUri,
  mergeCached,
  mergePending,
  mergeSnapshotChain,
  type CachedListRow,
} from './merge-pending';

interface Baris {
  id: string;
  status?: string;
}
const getId = (baris: Baris) => baris.id;
const pending = (resource_id: string, snapshot: unknown) => ({
  resource_id,
  optimistic_snapshot: JSON.stringify(snapshot),
});
const cached = (resource_id: string, data: unknown): CachedListRow => ({
  resource_id,
  data: JSON.stringify(data),
  pinned_at: 0,
});

test.each<[string, unknown[], unknown]>([
  ['nothing to show', [null, 7, ['a']], null],
  ['what is no record is passed over', [null, 7, { a: 1 }], { a: 1 }],
  ['a nested record takes a plain change inside', [{ laporan: { a: 1 }, x: 1 }, { a: 2 }], { laporan: { a: 2 }, x: 1 }],
  [
    'a nested record takes a nested change on both levels',
    [
      { laporan: { a: 1, b: 1 }, x: 1, y: 1 },
      { laporan: { a: 2 }, x: 2 },
    ],
    { laporan: { a: 2, b: 1 }, x: 2, y: 1 },
  ],
  ['a plain record takes only the report of a nested change', [{ a: 1 }, { laporan: { a: 2 }, x: 9 }], { a: 2 }],
  ['deeper values are replaced whole', [{ a: { b: 1 } }, { a: { c: 2 } }], { a: { c: 2 } }],
])('changes of one record: %s', (_name, values, expected) => {
  const before = structuredClone(values);
  expect(mergeSnapshotChain(values)).toEqual(expected);
  expect(values).toEqual(before);
});

describe('a list with queued creates', () => {
  const http: Baris[] = [{ id: 'a' }];

  test('shows each one once, until the server lists it', () => {
    const rows = mergePending({
      http,
      getId,
      pending: [
        pending('a', { id: 'a', status: 'usang' }),
        pending('b', { laporan: { id: 'b', status: 'baru' }, anak: [] }),
        pending('b', { id: 'b', status: 'lama' }),
      ],
    });
    expect(rows).toEqual([{ id: 'b', status: 'baru', __pending: true }, { id: 'a' }]);
  });

  test('leaves out what cannot be read, mapped or shown, and then is the same list', () => {
    const mapSnapshot = (isi: unknown) => {
      const { laporan } = isi as { laporan: Baris };
      return { id: laporan.id };
    };
    const rusak = [
      { resource_id: 'b', optimistic_snapshot: '{"laporan":' },
      { resource_id: 'c', optimistic_snapshot: null },
      pending('d', { tanpa: 'laporan' }),
      pending('e', { laporan: { id: 'e' } }),
    ];
    const filterPending = ({ id }: Baris) => id !== 'e';
    expect(mergePending({ http, getId, pending: rusak, mapSnapshot, filterPending })).toBe(http);
    expect(mergePending({ http, getId, pending: [] })).toBe(http);
  });
});

test('kept copies follow the list, each once and only with an id of its own', () => {
  const base: Baris[] = [{ id: 'a' }];
  const lama = [cached('a', { id: 'a', status: 'usang' }), cached('b', {}), { ...cached('c', 0), data: 'rusak' }];
  expect(mergeCached({ base, getId, cached: lama })).toBe(base);
  expect(mergeCached({ base, getId, cached: [...lama, cached('d', { id: 'd' }), cached('d', { id: 'd2' })] })).toEqual([
    { id: 'a' },
    { id: 'd', __cached: true, __dibaca: 0 },
  ]);
});

test('a draft is a row of its own, whatever its form calls things', () => {
  const draft = {
    id: 'd1',
    savedAt: Date.UTC(2026, 0, 5),
    data: { id: 'x', status: 'OPEN', up3: 'SELATAN', ulp: 'A' },
  };
  expect(
    draftsToRows([draft], (data, { savedAt }) => ({ ulp: `${String(data.ulp)} ${savedAt > 0}`, id: 'y' })),
  ).toEqual([
    {
      id: 'draft:d1',
      idLaporan: null,
      status: 'DRAFT',
      createdAt: '2026-01-05T00:00:00.000Z',
      up3: 'SELATAN',
      ulp: 'A true',
      __draftId: 'd1',
      __draftThumb: null,
    },
  ]);
});

test.each<[string, Record<string, unknown>, string | null]>([
  [
    'fields named after photos come first',
    { lampiran: 'file:///a', fotoSesudah: [{ uri: 'file:///b' }], EVIDEN: 'file:///c' },
    'file:///b',
  ],
  ['a text counts by how it begins', { foto: 'https://a', lain: 'content://b' }, 'content://b'],
  ['an address under "uri" counts whatever it is', { foto: { uri: 'https://a' } }, 'https://a'],
  ['an empty one is searched past', { foto: { uri: '', asli: 'file:///a' } }, 'file:///a'],
  ['three levels down is found', { a: { b: { c: 'file:///a' } } }, 'file:///a'],
  ['four levels down is not', { a: { b: { c: { d: 'file:///a' } } } }, null],
])("a draft's picture: %s", (_name, data, expected) => {
  expect(firstDraftPhotoUri(data)).toBe(expected);
});
