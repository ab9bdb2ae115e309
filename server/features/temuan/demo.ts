import { type Seed } from '../../core/state';
import { fixedId } from '../../demo/ids';
import { createRandom } from '../../demo/random';
import { JAM, saatKerja, tanggalWita } from '../../demo/waktu';
import { DAFTAR_ULP } from '../../demo/wilayah';
import { fotoTemuan, rupaPohon } from '../foto/demo/adegan';
import { tambahLangkah } from '../laporan/riwayat';
import { kodeTemuan, temuanBaru } from './buat';
import { type Temuan } from './temuan';

/** The kind in the master data, what the inspector wrote, and the role that it was handed to. */
const CONTOH: [jenis: string, deskripsi: string, pelaksana: string | null][] = [
  ['Pohon kurang dari 1 m dari konduktor', 'Dahan mangga hampir menyentuh fasa T di depan sekolah.', 'HAR_ROW'],
  ['Pohon menyentuh konduktor', 'Pelepah kelapa menempel di konduktor saat angin kencang.', 'YANTEK'],
  ['Isolator flek', 'Bekas loncatan api pada isolator tumpu fasa S.', 'HAR_KONSTRUKSI'],
  ['Pohon 1 sampai 3 m dari konduktor', 'Rumpun bambu condong ke jaringan, sepanjang dua gawang.', 'HAR_ROW'],
  ['Tiang miring', 'Tiang miring ke arah jalan setelah tanah di sisi parit longsor.', null],
  ['Pohon rawan tumbang di luar ROW', 'Batang trembesi lapuk, sekitar 6 m dari tiang.', null],
];

/** A few findings in the ULP where most demo accounts work, waiting for the reports that answer them. */
export function buatTemuan({ state, startedAt }: Seed): Temuan[] {
  const random = createRandom(23);
  const akun = (role: string) => [...state.accounts.values()].find((satu) => satu.role === role)!;
  const [inspektur, pemimpin] = [akun('INSPEKSI'), akun('TL_ULP')];
  const { subUlp } = DAFTAR_ULP[0]!;
  const ruas = state.segmen.filter((satu) => satu.subUlp === subUlp[0]);

  return CONTOH.map(([jenis, deskripsi, pelaksana], urutan) => {
    const {
      id: masterTemuanId,
      klasifikasi,
      kategori,
      prioritas,
    } = state.master.temuan.find((satu) => satu.jenis === jenis)!;
    const { up3, ulp, penyulang, zona, segmen, jalur } = random.pick(ruas);
    const [latitude, longitude] = random.pick(jalur).map((derajat) => Number(derajat.toFixed(6)));
    const idLaporan = kodeTemuan(ulp, CONTOH.length - urutan);
    const saat = saatKerja(startedAt, 1 + urutan * 3, random.next());
    const terlihat = klasifikasi === 'VEGETASI' ? `${jenis} ${rupaPohon(deskripsi)}` : jenis;
    const isi = {
      id: fixedId('temuan', String(urutan)),
      idLaporan,
      klasifikasi,
      objek: 'JARINGAN' as const,
      up3,
      ulp,
      penyulang,
      zona,
      segmen,
      latitude,
      longitude,
      deskripsi,
      tanggalTemuan: tanggalWita(saat),
      items: [{ masterTemuanId, kategori, jenis, prioritas, jumlah: random.pick([1, 2, 3]) }],
      fotoUrls: (urutan % 2 === 0 ? [1, 2] : [1]).map((nomor) => fotoTemuan(idLaporan, terlihat, nomor)),
      delegatedToRole: pelaksana,
    };
    const temuan = temuanBaru(isi, { oleh: inspektur, saat });
    if (pelaksana)
      tambahLangkah(
        temuan,
        { action: 'delegate', to: 'DELEGASI', via: 'mobile' },
        { oleh: pemimpin, saat: saat + JAM },
      );
    return temuan;
  });
}
