import { fixedId } from '../../../demo/ids';
import { fotoTemuan } from '../../foto/demo/adegan';
import { type Master } from '../../master/master';
import { type Bahan } from './bahan';

const KETERANGAN = [
  'Pekerjaan selesai, kondisi sudah diperiksa ulang.',
  'Warga sekitar sudah diberi tahu sebelumnya.',
  'Baut konektor dikencangkan sekalian.',
  null,
];

/** The defect that each kind of work mends. */
export const DIPERBAIKI: Record<string, string> = {
  'Tiang beton': 'Tiang miring',
  Penyangga: 'Skoor putus',
  'Kawat terbuka': 'Konduktor rantas',
  Ikatan: 'Ikatan konduktor lepas',
  'Isolator tumpu': 'Isolator pecah',
  'Isolator tarik': 'Isolator flek',
  Pemutus: 'Tabung FCO rusak',
  'Proteksi petir': 'Arrester rusak',
  'Bodi trafo': 'Bodi trafo berkarat',
  Minyak: 'Minyak trafo merembes',
  'Sisi TM': 'Tabung FCO rusak',
  'Isi lemari': 'NH fuse dijumper',
  Lemari: 'Lemari berkarat',
  'Kabel TR': 'Pintu PHBTR rusak',
  Pentanahan: 'Kawat pembumian hilang',
  Rangka: 'Gardu tertutup tanaman',
};

/** The places of the work before and after it. */
function fotoPekerjaan({ idLaporan }: Bahan, items: readonly { jenisPkr: string }[]) {
  const cacat = [...new Set(items.map(({ jenisPkr }) => DIPERBAIKI[jenisPkr]!))];
  return {
    fotoSebelumUrls: cacat.map((jenis) => fotoTemuan(idLaporan, jenis)),
    fotoSesudahUrls: cacat.map((jenis) => fotoTemuan(idLaporan, jenis, 1, { selesai: true })),
  };
}

export function isiPemeliharaanJtmr(bahan: Bahan) {
  const { random, master, foto } = bahan;
  const items = buatPekerjaan(bahan, master.pekerjaanJtm);
  return {
    temuanId: null,
    keterangan: random.pick(KETERANGAN),
    ...fotoPekerjaan(bahan, items),
    fotoSementaraUrls: random.pick([[], [foto('tiang-kerja')]]),
    fotoTambahanUrls: [],
    items,
    materials: buatMaterial(bahan, items[0]!.jenisPkr),
  };
}

export function isiPemeliharaanGardu(bahan: Bahan) {
  const { id, idLaporan, random, master, foto } = bahan;
  const items = buatPekerjaan(bahan, master.pekerjaanGardu);
  return {
    keterangan: random.pick(KETERANGAN),
    ...fotoPekerjaan(bahan, items),
    fotoSementaraUrls: random.pick([[], [foto('phbtr')]]),
    items,
    materials: buatMaterial(bahan, items[0]!.jenisPkr),
    eviden: master.evidenGardu.slice(0, random.pick([0, 1, 2])).map(({ nama, urutan }) => ({
      id: fixedId(id, 'eviden', nama),
      laporanId: id,
      urutan,
      jenis: nama,
      isWajib: false,
      keterangan: null,
      fotoSebelumUrls: [],
      fotoSementaraUrls: [],
      fotoSesudahUrls: [fotoTemuan(idLaporan, nama)],
    })),
  };
}

function buatPekerjaan({ id, random }: Bahan, katalog: Master['pekerjaanJtm']) {
  return Array.from({ length: random.pick([1, 1, 2, 3]) }, (_, urutan) => {
    const { kategori: kategoriPkr, jenis: jenisPkr, item, tindakan, satuan } = random.pick(katalog);
    return {
      id: fixedId(id, 'pekerjaan', String(urutan)),
      laporanId: id,
      urutan: urutan + 1,
      kategoriPkr,
      jenisPkr,
      item,
      tindakan,
      satuan,
      jumlah: 1 + Math.floor(random.next() * 4),
    };
  });
}

/** What each kind of work takes, whatever part it is done on. */
const BAHAN: Record<string, string[]> = {
  'Tiang beton': ['Tiang beton 12 m 200 daN', 'Tiang beton 13 m 350 daN'],
  Penyangga: ['Treck skoor lengkap'],
  'Kawat terbuka': ['Joint sleeve AAAC 150 mm²', 'Parallel groove 70–150 mm²'],
  Ikatan: ['Bending wire'],
  'Isolator tumpu': ['Isolator tumpu 24 kV', 'Bending wire'],
  'Isolator tarik': ['Isolator tarik 24 kV'],
  Pemutus: ['Live line connector 150 mm²', 'Sepatu kabel bimetal 150 mm²'],
  'Proteksi petir': ['Kawat BC 50 mm²'],
  'Bodi trafo': ['Sepatu kabel Cu 150 mm²'],
  Minyak: ['Minyak trafo'],
  'Sisi TM': ['Live line connector 150 mm²', 'Kawat BC 50 mm²'],
  'Isi lemari': ['NH fuse 160 A', 'NH fuse 250 A', 'Sepatu kabel Cu 150 mm²'],
  Lemari: ['Cat besi', 'Stainless steel strip'],
  'Kabel TR': ['Sepatu kabel bimetal 150 mm²', 'Kabel NYY 1x150 mm²'],
  Pentanahan: ['Elektroda pembumian 2,5 m', 'Kawat BC 50 mm²'],
  Rangka: ['Stainless steel strip', 'Cat besi'],
};

export function buatMaterial({ id, random, master }: Bahan, pekerjaan: string) {
  const cocok = master.material.filter(({ item }) => BAHAN[pekerjaan]!.includes(item));
  return Array.from({ length: random.pick([0, 1, 2]) }, (_, urutan) => {
    const { id: materialId, kategori, item, satuan } = random.pick(cocok);
    return {
      id: fixedId(id, 'material', String(urutan)),
      laporanId: id,
      urutan: urutan + 1,
      materialId,
      kategori,
      item,
      satuan,
      pemilik: 'JMK',
      jumlah: 1 + Math.floor(random.next() * 4),
    };
  });
}
