import { objectAnswer } from '@/shared/api/http';
import type { LatLng } from '@/shared/geo/koordinat';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import {
  anggotaSejenis,
  angkaLonggar,
  cacah,
  daftarDari,
  daftarTeks,
  objekAtauKosong,
  sebagaiTeks,
  teksLonggar,
} from '@/shared/util/nilai';

/** A block is null when the user's role doesn't open its module. */
const blok = <Isi>(nilai: unknown, baca: (isi: PlainObject) => Isi): Isi | null =>
  isPlainObject(nilai) ? baca(nilai) : null;

/** A row that leads to a record. Without an id it would lead nowhere. */
const denganId =
  <Isi>(baca: (isi: PlainObject) => Isi) =>
  (isi: PlainObject): (Isi & { id: string }) | null => {
    const id = sebagaiTeks(isi.id);
    return id === '' ? null : { ...baca(isi), id };
  };

/** A row that stands on a map. */
const denganTitik = <Isi>(baca: (isi: PlainObject) => Isi) => {
  const bacaId = denganId(baca);
  return (isi: PlainObject) => {
    const lat = angkaLonggar(isi.lat);
    const lng = angkaLonggar(isi.lng);
    const baris = bacaId(isi);
    return baris && lat !== null && lng !== null ? { ...baris, lat, lng } : null;
  };
};

const adalahTitik = (titik: unknown): titik is LatLng =>
  Array.isArray(titik) && Number.isFinite(titik[0]) && Number.isFinite(titik[1]);

const bacaPenyulang = (isi: PlainObject) => ({
  ...anggotaSejenis(isi, ['key', 'nama', 'up3', 'zona'], sebagaiTeks),
  ...anggotaSejenis(isi, ['jumlahZona', 'jumlahSegmen'], cacah),
  ...anggotaSejenis(isi, ['ulp', 'zonaDaftar'], daftarTeks),
});

const bacaJaringan = (isi: PlainObject) => ({
  ...anggotaSejenis(isi, ['segmenMaster', 'segmenTerpetakan', 'panjangMeter', 'jumlahTiang'], cacah),
  lines: daftarDari(
    isi.lines,
    denganId((line) => ({
      ...anggotaSejenis(line, ['jenisJalur', 'statusOperasi', 'zona', 'segmen'], sebagaiTeks),
      ...anggotaSejenis(line, ['panjangMeter', 'jumlahTiang'], cacah),
      coords: Array.isArray(line.coords) ? line.coords.filter(adalahTitik) : [],
    })),
  ),
});

const bacaGangguan = (isi: PlainObject) => ({
  ...anggotaSejenis(isi, ['total', 'totalMenit', 'denganNyala', 'menungguEviden', 'tanpaIndikasi'], cacah),
  perKategori: daftarDari(isi.perKategori, ({ nama, n }) => ({ nama: sebagaiTeks(nama), n: cacah(n) })),
  perZona: daftarDari(isi.perZona, ({ zona, n, menit }) => ({
    zona: sebagaiTeks(zona),
    n: cacah(n),
    menit: cacah(menit),
  })),
  perIndikasi: daftarDari(isi.perIndikasi, ({ label, n }) => ({ label: sebagaiTeks(label), n: cacah(n) })),
  perCuaca: daftarDari(isi.perCuaca, ({ label, n }) => ({ label: sebagaiTeks(label), n: cacah(n) })),
  terbaru: daftarDari(
    isi.terbaru,
    denganId((baris) => ({
      ...anggotaSejenis(baris, ['kategoriNama', 'waktuKejadian'], sebagaiTeks),
      ...anggotaSejenis(baris, ['segmen', 'zona', 'waktuNyala', 'rincianSebab'], teksLonggar),
      indikasi: daftarTeks(baris.indikasi),
      jumlahFoto: cacah(baris.jumlahFoto),
    })),
  ),
});

const bacaTemuan = (isi: PlainObject) => ({
  ...anggotaSejenis(
    isi,
    ['terbuka', 'vegetasi', 'nonVegetasi', 'gardu', 'dicatatPeriode', 'selesaiPeriode', 'jumlahSegmenBertemuan'],
    cacah,
  ),
  perSegmen: daftarDari(isi.perSegmen, ({ segmen, n }) => ({ segmen: teksLonggar(segmen), n: cacah(n) })),
  tertua: daftarDari(
    isi.tertua,
    denganId((baris) => ({
      ...anggotaSejenis(baris, ['idLaporan', 'status', 'tanggal'], sebagaiTeks),
      ...anggotaSejenis(baris, ['segmen', 'item'], teksLonggar),
      jumlahItem: cacah(baris.jumlahItem),
      umurHari: angkaLonggar(baris.umurHari),
    })),
  ),
  titik: daftarDari(
    isi.titik,
    denganTitik((titik) => anggotaSejenis(titik, ['klasifikasi', 'objek', 'idLaporan', 'status'], sebagaiTeks)),
  ),
});

const bacaWorkOrder = (isi: PlainObject) => ({
  ...anggotaSejenis(isi, ['berjalan', 'terlambat'], cacah),
  terbaru: daftarDari(
    isi.terbaru,
    denganId((baris) => ({
      ...anggotaSejenis(baris, ['kode', 'modul', 'status'], sebagaiTeks),
      ...anggotaSejenis(baris, ['kodeGardu', 'segmen', 'tenggat'], teksLonggar),
    })),
  ),
});

const bacaRow = (isi: PlainObject) => ({
  ...anggotaSejenis(
    isi,
    ['laporan', 'laporanPangkas', 'laporanTebang', 'ditolak', 'menunggu', 'pohon', 'pohonPangkas', 'pohonTebang'],
    cacah,
  ),
  perZona: daftarDari(isi.perZona, (baris) => ({
    zona: sebagaiTeks(baris.zona),
    ...anggotaSejenis(baris, ['laporan', 'pohon'], cacah),
  })),
});

const bacaGardu = (isi: PlainObject) => ({
  ...anggotaSejenis(
    isi,
    ['total', 'terukur', 'kapasitasKva', 'kurangDariTigaFasa', 'tidakSeimbang', 'unbalanceDihitung', 'tanpaKapasitas'],
    cacah,
  ),
  beban: anggotaSejenis(objekAtauKosong(isi.beban), ['super', 'over', 'normal', 'under'], cacah),
  titik: daftarDari(
    isi.titik,
    denganTitik((titik) => ({
      ...anggotaSejenis(titik, ['kodeGardu', 'kategori'], sebagaiTeks),
      ...anggotaSejenis(titik, ['kapasitas', 'fasa', 'pctLoad', 'pctUnbalance'], angkaLonggar),
    })),
  ),
});

const bacaInspeksi = (isi: PlainObject) => ({
  ...anggotaSejenis(isi, ['sesi', 'segmenDikunjungi', 'hasilTemuan'], cacah),
  terakhir: blok(isi.terakhir, (kunjungan) => anggotaSejenis(kunjungan, ['segmen', 'tanggal'], sebagaiTeks)),
});

/** All about one feeder, or one zone of it, in a period. Fails without a block that every book has. */
export function bacaBuku(isi: unknown) {
  const jawaban = objectAnswer(isi);
  return {
    penyulang: bacaPenyulang(objectAnswer(jawaban.penyulang)),
    periode: anggotaSejenis(objectAnswer(jawaban.periode), ['dari', 'sampai'], sebagaiTeks),
    hariIni: sebagaiTeks(jawaban.hariIni),
    jaringan: bacaJaringan(objectAnswer(jawaban.jaringan)),
    gangguan: blok(jawaban.gangguan, bacaGangguan),
    temuan: bacaTemuan(objectAnswer(jawaban.temuan)),
    workOrder: blok(jawaban.workOrder, bacaWorkOrder),
    row: blok(jawaban.row, bacaRow),
    p0: blok(jawaban.p0, (isi) => anggotaSejenis(isi, ['laporan', 'pohon', 'ditolak', 'menunggu'], cacah)),
    kms: blok(jawaban.kms, (isi) => anggotaSejenis(isi, ['realisasiKms', 'rencanaKms', 'laporan'], cacah)),
    gardu: blok(jawaban.gardu, bacaGardu),
    inspeksi: blok(jawaban.inspeksi, bacaInspeksi),
    bulanan: daftarDari(jawaban.bulanan, (bulan) => ({
      bulan: sebagaiTeks(bulan.bulan),
      ...anggotaSejenis(bulan, ['gangguan', 'pohonRow'], angkaLonggar),
    })),
    perZona: daftarDari(jawaban.perZona, (zona) => ({
      zona: sebagaiTeks(zona.zona),
      ...anggotaSejenis(zona, ['segmen', 'segmenTerpetakan', 'panjangMeter', 'temuanTerbuka'], cacah),
      ...anggotaSejenis(zona, ['laporanRow', 'pohonRow', 'segmenDiinspeksi', 'gangguan', 'menitPadam'], angkaLonggar),
    })),
  };
}

export type BukuPenyulang = ReturnType<typeof bacaBuku>;

/** One feeder of the opening list. Two UP3s may have feeders of one key. */
function bacaBarisDaftar(isi: PlainObject) {
  const key = sebagaiTeks(isi.key);
  if (key === '') return null;
  return {
    key,
    nama: sebagaiTeks(isi.nama),
    ...anggotaSejenis(isi, ['up3', 'up3Key'], sebagaiTeks),
    ...anggotaSejenis(isi, ['ulp', 'ulpKeys'], daftarTeks),
    ...anggotaSejenis(isi, ['zona', 'segmen', 'temuanTerbuka'], cacah),
    /** Null when the user may not see outages. */
    gangguan: angkaLonggar(isi.gangguan),
  };
}

export type BarisDaftarBuku = NonNullable<ReturnType<typeof bacaBarisDaftar>>;

export interface DaftarBukuPenyulang {
  penyulang: BarisDaftarBuku[];
  aksesGangguan: boolean;
}

export function bacaDaftarBuku(jawaban: unknown): DaftarBukuPenyulang {
  const { penyulang, aksesGangguan } = objectAnswer(jawaban);
  return { penyulang: daftarDari(penyulang, bacaBarisDaftar), aksesGangguan: aksesGangguan !== false };
}
