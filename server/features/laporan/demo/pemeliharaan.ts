import { fixedId } from '../../../demo/ids';
import { type Master } from '../../master/master';
import { type Bahan } from './bahan';

const KETERANGAN = [
  'Pekerjaan selesai, kondisi sudah diperiksa ulang.',
  'Tindak lanjut temuan inspeksi minggu lalu.',
  'Material diambil dari gudang ULP.',
  'Baut konektor dikencangkan sekalian.',
  null,
];

export function isiPemeliharaanJtmr(bahan: Bahan) {
  const { random, master, foto } = bahan;
  return {
    temuanId: null,
    keterangan: random.pick(KETERANGAN),
    fotoSebelumUrls: [foto('tiang-rusak')],
    fotoSementaraUrls: random.pick([[], [foto('tiang-kerja')]]),
    fotoSesudahUrls: random.pick([[1], [1, 2]]).map((nomor) => foto('tiang', nomor)),
    fotoTambahanUrls: [],
    items: buatPekerjaan(bahan, master.pekerjaanJtm),
    materials: buatMaterial(bahan),
  };
}

export function isiPemeliharaanGardu(bahan: Bahan) {
  const { id, random, master, foto } = bahan;
  return {
    keterangan: random.pick(KETERANGAN),
    fotoSebelumUrls: [foto('gardu-kotor')],
    fotoSementaraUrls: random.pick([[], [foto('phbtr')]]),
    fotoSesudahUrls: [foto('gardu')],
    items: buatPekerjaan(bahan, master.pekerjaanGardu),
    materials: buatMaterial(bahan),
    eviden: master.evidenGardu.slice(0, random.pick([0, 1, 2])).map(({ nama, urutan }) => ({
      id: fixedId(id, 'eviden', nama),
      laporanId: id,
      urutan,
      jenis: nama,
      isWajib: false,
      keterangan: null,
      fotoSebelumUrls: [],
      fotoSementaraUrls: [],
      fotoSesudahUrls: [foto(nama.startsWith('Nameplate') ? 'nameplate' : 'trafo')],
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

export function buatMaterial({ id, random, master }: Bahan) {
  return Array.from({ length: random.pick([0, 1, 2]) }, (_, urutan) => {
    const { id: materialId, kategori, item, satuan } = random.pick(master.material);
    return {
      id: fixedId(id, 'material', String(urutan)),
      laporanId: id,
      urutan: urutan + 1,
      materialId,
      kategori,
      item,
      satuan,
      pemilik: 'JMK',
      jumlah: 1 + Math.floor(random.next() * 9),
    };
  });
}
