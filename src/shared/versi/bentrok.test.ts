import { putuskanBentrok, type Putusan, type TigaVersi } from './bentrok';

const TITIK = [['latitude', 'longitude']];
const hash = (angka: number) => String(angka).repeat(64);
const foto = (angka: number) => `https://foto.test/${hash(angka)}.jpg`;
const eviden = (...urls: string[]) => ({ children: { eviden: [{ tempClientId: 'e1', fotoSebelumUrls: urls }] } });
/** As the server has it: with an id and members of its own. */
const diServer = (...urls: string[]) => ({
  children: { eviden: [{ id: 's1', isWajib: false, urutan: 1, fotoSebelumUrls: urls }], items: [] },
});

const pergi = (changes: object) => ({ changes: changes as Putusan['changes'], clashes: [] });
const bentrok = (changes: object) => ({ changes: changes as Putusan['changes'], clashes: Object.keys(changes) });

test.each<[string, TigaVersi, Putusan]>([
  [
    'others have changed another field, and an untouched old value stays away',
    { seen: { jumlah: 3, catatan: null }, mine: { jumlah: 12, catatan: '' }, theirs: { jumlah: 3, catatan: 'Pagar' } },
    pergi({ jumlah: 12 }),
  ],
  [
    'others have changed the same field',
    { seen: { jumlah: 3 }, mine: { jumlah: 12 }, theirs: { jumlah: 8 } },
    bentrok({ jumlah: 12 }),
  ],
  [
    'others have changed it to the same value',
    { seen: { jumlah: 3 }, mine: { jumlah: 12 }, theirs: { jumlah: '12.00' } },
    pergi({ jumlah: 12 }),
  ],
  [
    'the server writes the same values in its own way',
    {
      seen: { tanggal: '2026-01-04T16:00:00Z', titik: '1.50', kondisi: null },
      mine: { tanggal: '2026-01-05', titik: 1.5, kondisi: [] },
      theirs: { tanggal: '2026-01-04T16:00:00Z', titik: '1.50' },
    },
    pergi({}),
  ],
  [
    'a pasted text has reached the server without its U+0000',
    { seen: { catatan: 'ter\0kelupas' }, mine: { catatan: 'kendur' }, theirs: { catatan: 'terkelupas' } },
    pergi({ catatan: 'kendur' }),
  ],
  [
    'the server has rounded what the phone had computed',
    { seen: { kva: 40.529988897 }, mine: { kva: 22.4 }, theirs: { kva: 40.53 } },
    pergi({ kva: 22.4 }),
  ],
  ['he has put his change back', { seen: { jumlah: 3 }, mine: { jumlah: 3 }, theirs: { jumlah: 8 } }, pergi({})],
  [
    'one of two fields that belong together is his: both go',
    {
      seen: { latitude: 1, longitude: 2, jumlah: 3 },
      mine: { latitude: 5, longitude: 2, jumlah: 3 },
      theirs: { latitude: 1, longitude: 2, jumlah: 8 },
      groups: TITIK,
    },
    pergi({ latitude: 5, longitude: 2 }),
  ],
  [
    'each has changed another of two fields that belong together',
    {
      seen: { latitude: 1, longitude: 2 },
      mine: { latitude: 5, longitude: 2 },
      theirs: { latitude: 1, longitude: 6 },
      groups: TITIK,
    },
    bentrok({ latitude: 5, longitude: 2 }),
  ],
  [
    'his own photo has arrived in the rows that he changes',
    {
      seen: diServer('file:///foto/1.jpg'),
      mine: { children: { eviden: [] } },
      theirs: diServer(foto(1)),
      ownPhotos: [hash(1)],
    },
    pergi({ children: { eviden: [] } }),
  ],
  [
    'he removes rows that only the phone has written so far',
    {
      seen: { items: [{ id: 'hp', laporan_id: 'l1', jumlah: 2 }] },
      mine: { items: [] },
      theirs: { items: [{ id: 's1', laporanId: 'l1', jumlah: '2.00', satuan: 'buah' }] },
    },
    pergi({ items: [] }),
  ],
  [
    'a colleague’s photo has come to rows that he changes',
    { seen: diServer(), mine: { children: { eviden: [] } }, theirs: diServer(foto(2)), ownPhotos: [hash(1)] },
    bentrok({ children: { eviden: [] } }),
  ],
  [
    'he only adds a photo to rows that look the same',
    { seen: diServer(foto(2)), mine: eviden(foto(2)), theirs: diServer(foto(2)), touched: ['children'] },
    pergi(eviden(foto(2))),
  ],
  [
    'an earlier edit of his own has set the field meanwhile',
    { seen: { jumlah: 3 }, mine: { jumlah: 12 }, theirs: { jumlah: 5 }, own: { jumlah: 5 } },
    pergi({ jumlah: 12 }),
  ],
  [
    'a later edit of his own has set it: that is as newer as somebody else’s',
    { seen: { jumlah: 3 }, mine: { jumlah: 12 }, theirs: { jumlah: 5 }, own: {} },
    bentrok({ jumlah: 12 }),
  ],
  [
    'nobody has noted what he saw: whatever differs is a clash',
    { seen: null, mine: { jumlah: 12, catatan: 'a' }, theirs: { jumlah: 3, catatan: 'a' } },
    bentrok({ jumlah: 12 }),
  ],
])('%s', (_, versi, expected) => expect(putuskanBentrok(versi)).toEqual(expected));
