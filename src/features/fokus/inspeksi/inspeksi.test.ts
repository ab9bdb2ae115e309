import type { GarduPerluUkur } from '../data/rekaman';
import { markerItemInspeksi } from './marker';
import { ruteMulaiPatroli, susunAntreanInspeksi, type BahanInspeksi, type SegmenInspeksi } from './susun';
import {
  cocokSaringInspeksi,
  hitungSaringInspeksi,
  ringkasInspeksi,
  urutInspeksiBerikutnya,
  urutkanInspeksi,
} from './urut';

const KOSONG: BahanInspeksi = { hariIni: '2025-03-01', temuan: [], segmen: [], gardu: [], ambangBulan: 3 };
const susun = (bahan: Partial<Parameters<typeof susunAntreanInspeksi>[0]>) =>
  susunAntreanInspeksi({ ...KOSONG, ...bahan });

const segmen = (id: string, umur: number | null, lain: Partial<SegmenInspeksi> = {}): SegmenInspeksi => ({
  id,
  umur,
  judul: `Jalur ${id}`,
  lat: null,
  lng: null,
  ...lain,
});
const gardu = (id: string, inspeksiTerakhir: string | null, latitude: number | null = null) => ({
  id,
  kodeGardu: id.toUpperCase(),
  nama: null,
  ulp: null,
  latitude,
  longitude: latitude,
  inspeksiTerakhir,
});
const ukur = (id: string, siang: string | null, malam: string | null, lain: Partial<GarduPerluUkur> = {}) => ({
  id,
  kodeGardu: id.toUpperCase(),
  nama: 'Pasar',
  latitude: null,
  longitude: null,
  siangTerakhir: siang,
  malamTerakhir: malam,
  bebanPersen: null,
  ...lain,
});

test('a segment is listed from the day after its target, and one that nobody walked always', () => {
  const tujuan = { ulp: 'Kota', penyulang: 'Anggrek', zona: 'Zona 1', segmen: 'segmen  3A' };
  expect(susun({ segmen: [segmen('a', 90), segmen('b', 91, { tujuan }), segmen('c', null)] })).toMatchObject([
    { judul: '3A', baris3: 'Anggrek · Zona 1', keterangan: 'Lewat jatuh tempo 1 hari', lewatHari: 1, kelas: 'lewat' },
    { judul: 'Jalur c', keterangan: 'Belum pernah disusuri', kelas: 'belumPernah' },
  ]);
  expect([
    ruteMulaiPatroli(tujuan),
    ruteMulaiPatroli({ penyulang: 'A&B', segmen: 'S' }),
    ruteMulaiPatroli(null),
  ]).toEqual([
    '/inspeksi-rutin?mulai=1&ulp=Kota&penyulang=Anggrek&zona=Zona%201&segmen=segmen%20%203A',
    '/inspeksi-rutin?mulai=1&penyulang=A%26B',
    '/inspeksi-rutin?mulai=1',
  ]);
});

test.each([
  ['2024-02-29', undefined],
  ['2024-03-01', 1],
])('a substation inspected on 31 January is due after a month, so on %s it is %s day late', (hariIni, lewatHari) => {
  expect(susun({ hariIni, ambangBulan: 1, gardu: [gardu('g', '2024-01-31')] })[0]?.lewatHari).toBe(lewatHari);
});

test('a substation is offered the measurement that is missing, or both with that of the hour first', () => {
  const daftar = [
    ukur('a', '2025-01-10', null),
    ukur('b', '2024-06-01', '2024-08-31', { bebanPersen: 85 }),
    ukur('c', null, null),
    ukur('d', '2024-09-01', '2025-01-01'),
  ];
  const items = susun({ ukur: daftar, waktuSekarang: 'Malam' });
  expect(items).toMatchObject([
    {
      judul: 'B · Pasar',
      keterangan: 'Ukur Siang & Malam · beban 85%',
      baris3: 'Terakhir diukur 9 bln lalu',
      aksi: 'Ukur Malam',
      aksiLain: { aksi: 'Ukur Siang' },
      lewatHari: 90,
    },
    { keterangan: 'Ukur Malam', baris3: 'Terakhir diukur 50 hari lalu', lewatHari: -131, aksiLain: undefined },
    { keterangan: 'Belum pernah diukur', kelas: 'belumPernah', aksi: 'Ukur Malam', lewatHari: null },
  ]);
  expect(hitungSaringInspeksi(items)).toMatchObject({ semua: 2, ukur: 3 });
  expect(items.filter((item) => cocokSaringInspeksi(item, 'ukur'))).toHaveLength(3);
});

test('the queue goes from what is open to what was never done, and each order has its own idea of the rest', () => {
  const temuan = (id: string, waktu: string) => ({
    id,
    judul: id,
    keadaan: 'gagal' as const,
    lat: 0.5,
    lng: 0.5,
    waktu,
    penyulang: null,
    zona: null,
    segmen: null,
    asetGarduId: null,
    kodeGardu: null,
  });
  const items = susun({
    posisi: { lat: 1, lng: 1 },
    sesi: { id: 's', judul: 'Anggrek', hasil: 3, temuan: 1, segmen: 2 },
    temuan: [temuan('t2', '2025-02-02'), temuan('t1', '2025-02-01')],
    segmen: [segmen('baru', null), segmen('lama', 100, { lat: 1.1, lng: 1.1 })],
    gardu: [gardu('jauh', null, 3), gardu('dekat', null, 1.01), gardu('telat', '2024-06-01', 2)],
    ukur: [
      ukur('u2', '2024-01-01', '2024-01-01'),
      ukur('u1', '2024-05-01', '2024-05-01', { latitude: 2, longitude: 2 }),
    ],
  });
  const urutan = (mode: Parameters<typeof urutkanInspeksi>[1]) =>
    urutkanInspeksi(items, mode)
      .map(({ id }) => id)
      .join(' ');
  expect(urutan('prioritas')).toBe('s u1 u2 t1 t2 telat lama dekat jauh baru');
  expect(urutan('terdekat')).toBe('s dekat lama t1 t2 u1 telat jauh u2 baru');
  expect(urutan('terlama')).toBe('s u2 telat u1 lama dekat jauh baru t1 t2');
  expect(urutan('terbaru')).toBe('s lama u1 telat u2 dekat jauh baru t1 t2');
  expect(ringkasInspeksi(items)).toEqual({ segmenLewat: 1, gardu: 1, ukur: 2, temuan: 2 });
  expect([urutInspeksiBerikutnya('terdekat'), urutInspeksiBerikutnya('terbaru')]).toEqual(['prioritas', 'terdekat']);
});

test('on the map an item tells how urgent it is, when it was last done and how far away', () => {
  const marker = (bahan: Partial<BahanInspeksi>) => {
    const [item] = susun({ ...bahan, posisi: { lat: 1, lng: 1 } });
    return markerItemInspeksi({ ...item!, lat: item!.lat!, lng: item!.lng! }, null);
  };
  const titik = { latitude: 1, longitude: 1.001 };
  const beban = (bebanPersen: number) => marker({ ukur: [ukur('g', '2024-05-01', null, { ...titik, bebanPersen })] });
  expect(beban(80)).toMatchObject({ color: '#DC2626', statusLabel: 'Perlu diukur · beban tinggi', kind: 'gardu' });
  expect(beban(79)).toMatchObject({
    color: '#B45309',
    statusLabel: 'Perlu diukur',
    subtitle: 'Ukur Siang & Malam · beban 79%',
    info: [
      { label: 'Terakhir diukur', value: '10 bln lalu' },
      { label: 'Jarak', value: '111 m dari Anda' },
    ],
    extraAction: { label: 'Ukur Malam' },
  });
  const diinspeksi = marker({ gardu: [{ ...gardu('g', '2024-05-01'), ...titik }] });
  expect(diinspeksi).toMatchObject({
    statusLabel: 'Inspeksi lewat tempo',
    info: [{ label: 'Terakhir diinspeksi', value: '10 bln lalu' }, {}],
  });
  expect(diinspeksi).not.toHaveProperty('subtitle');
});
