import { gabungBaris, type VersiBaris } from './baris';

const kerja = (item: string, jumlah: number) => ({ item, jumlah });
const [sekring, kabel, isolator] = [kerja('NH fuse', 2), kerja('Kabel', 10), kerja('Isolator', 1)];
const arah = (id: string, nomor: number, r: number) => ({ id, nomor, r });
const eviden = (tempClientId: string, jenis: string, keterangan: string | null = null) => ({
  tempClientId,
  jenis,
  keterangan,
});

type Baris = VersiBaris['now'];

test.each<[string, VersiBaris, Baris, string[]?]>([
  [
    'each has changed another row',
    {
      seen: [sekring, kabel],
      mine: [kerja('NH fuse', 3), kabel],
      now: [sekring, kerja('Kabel', 99)],
    },
    [kerja('NH fuse', 3), kerja('Kabel', 99)],
  ],
  [
    'each has added a row and removed another',
    { seen: [sekring, kabel], mine: [kabel, isolator], now: [sekring, kerja('Baut', 4)] },
    [kerja('Baut', 4), isolator],
  ],
  [
    'he has put another item in the place of one that others have left alone',
    { seen: [sekring, kabel], mine: [isolator, kabel], now: [sekring, kerja('Kabel', 99)] },
    [isolator, kerja('Kabel', 99)],
  ],
  [
    'both have put another item in one row’s place',
    { seen: [sekring, kabel], mine: [kerja('160 A', 2), kabel], now: [kerja('200 A', 2), kabel] },
    [kerja('160 A', 2), kabel],
    ['160 A'],
  ],
  [
    'both have added the same, he in the place of another row',
    { seen: [sekring, kabel], mine: [isolator, kabel], now: [sekring, kabel, isolator] },
    [kabel, isolator],
  ],
  [
    'both have added an item, each in another quantity',
    { seen: [], mine: [isolator], now: [kabel, kerja('Isolator', 5)] },
    [kabel, isolator],
    ['Isolator'],
  ],
  [
    'of twins, each has changed another one',
    {
      seen: [sekring, kerja('NH fuse', 4)],
      mine: [sekring, kerja('NH fuse', 5)],
      now: [kerja('NH fuse', 3), kerja('NH fuse', 4)],
    },
    [kerja('NH fuse', 3), kerja('NH fuse', 5)],
  ],
  [
    'both have changed the same row, and he another one too',
    {
      seen: [sekring, kabel],
      mine: [kerja('NH fuse', 3), kerja('Kabel', 12)],
      now: [kerja('NH fuse', 99), kabel, isolator],
    },
    [kerja('NH fuse', 3), kerja('Kabel', 12), isolator],
    ['NH fuse'],
  ],
  [
    'each has removed a row that the other has changed',
    { seen: [sekring, kabel], mine: [kerja('Kabel', 12)], now: [kerja('NH fuse', 99)] },
    [kerja('Kabel', 12)],
    ['NH fuse', 'Kabel'],
  ],
  [
    'an earlier change of his own has changed a row, removed one and added one',
    {
      seen: [kabel, sekring],
      mine: [kerja('Kabel', 12), kerja('NH fuse', 3)],
      now: [kerja('NH fuse', 5), isolator],
      own: [kerja('NH fuse', 5), isolator],
    },
    [kerja('NH fuse', 3), isolator, kerja('Kabel', 12)],
  ],
  [
    'a colleague’s row that only came along with his earlier change is the colleague’s',
    {
      seen: [sekring, kabel],
      mine: [sekring, kerja('Kabel', 12)],
      now: [kerja('NH fuse', 3), kerja('Kabel', 99)],
      own: gabungBaris({
        seen: [sekring, kerja('Kabel', 99)],
        mine: [kerja('NH fuse', 3), kerja('Kabel', 99)],
        now: [sekring, kabel],
      }).rows,
    },
    [kerja('NH fuse', 3), kerja('Kabel', 12)],
    ['Kabel'],
  ],
  [
    'a direction that was measured anew has other photos, although its readings are the same',
    {
      seen: [arah('a', 1, 10), arah('b', 2, 20), arah('c', 3, 30)],
      mine: [arah('a', 1, 10), arah('baru', 2, 20), arah('c', 3, 30)],
      now: [arah('b', 1, 20), arah('c', 2, 33)],
    },
    [arah('baru', 1, 20), arah('c', 2, 33)],
  ],
  [
    'the directions of an old report have no ids, and get new ones at each opening',
    {
      seen: [arah('', 1, 10), arah('', 2, 20), arah('', 3, 30)],
      mine: [arah('a', 1, 10), arah('b', 2, 21), arah('c', 3, 30)],
      now: [arah('x', 1, 11), arah('y', 2, 22), arah('', 3, 30)],
    },
    [arah('x', 1, 11), arah('b', 2, 21), arah('c', 3, 30)],
    ['Jurusan 2'],
  ],
  [
    'both have added evidence of one kind, and its author knows his older row by his phone’s name only',
    {
      seen: [eviden('hp', 'Trafo')],
      mine: [eviden('hp', 'Trafo'), eviden('hp2', 'Kabel')],
      now: [eviden('s1', 'Trafo', 'Bocor'), eviden('s2', 'Kabel')],
    },
    [eviden('hp', 'Trafo', 'Bocor'), eviden('s2', 'Kabel'), eviden('hp2', 'Kabel')],
  ],
])('%s', (_, versi, rows, clashes = []) => expect(gabungBaris(versi)).toEqual({ rows, clashes }));
