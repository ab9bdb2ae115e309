import { type Seed } from '../../core/state';
import { fixedId } from '../../demo/ids';
import { createRandom, type Random } from '../../demo/random';
import { JAM, saatKerja, tanggalWita } from '../../demo/waktu';
import { fotoTemuan, fotoUkur } from '../foto/demo/adegan';
import { pilihPetugas } from '../laporan/demo/buat';
import { tambahLangkah } from '../laporan/riwayat';
import { temuanBaru } from './buat';
import { jalani, pilihCacat } from './demo-jalan';
import { nilaiPengukuran, type PengukuranDikirim } from './pengukuran';
import { type Temuan } from './temuan';

const RENTANG_HARI = 730;

const URAIAN = [
  'Terlihat dari jalan raya.',
  'Warga sekitar sudah melapor dua kali.',
  'Dekat sekolah, perlu hati-hati.',
  'Akses lewat kebun di sisi timur.',
];

/** What the instruments read at every ninth place. */
function ukur(urutan: number, random: Random, diGardu: boolean): PengukuranDikirim[] | undefined {
  if (urutan % 9 !== 4) return undefined;
  const titikUkur = random.pick(diGardu ? ['Terminal trafo', 'PHB-TR'] : ['Klem / konektor', 'Isolator']);
  const termo = { alat: 'THERMOVISION' as const, titikUkur, suhuTitikC: random.pick([58.5, 64, 71.5, 82, 96]) };
  const pd = { alat: 'PD' as const, titikUkur, nilaiDb: random.pick([4, 6, 11]) };
  return random.pick([[termo], [pd], [termo, pd]]);
}

/** Two years of findings in all units, newest first and closer together towards today. */
export function buatBanyakTemuan({ state, startedAt, jumlahTemuan }: Seed): Temuan[] {
  const random = createRandom(61);
  const accounts = [...state.accounts.values()];
  const register = [...state.gardu.values()];
  return Array.from({ length: register.length > 0 ? jumlahTemuan : 0 }, (_, urutan) => {
    // Those of today come from the patrols.
    const hariLalu = 1 + Math.floor((urutan / jumlahTemuan) ** 1.5 * RENTANG_HARI);
    const saat = saatKerja(startedAt, hariLalu, random.next());
    const gardu = urutan % 3 === 2 ? random.pick(register) : undefined;
    const ruas = random.pick(state.segmen);
    const objek = gardu ? ('GARDU' as const) : ('JARINGAN' as const);
    const pengukuran = ukur(urutan, random, gardu !== undefined);
    const calon = state.master.temuan.filter(
      (satu) => satu.objek === objek && !(pengukuran && satu.klasifikasi === 'VEGETASI'),
    );
    const master = pilihCacat(calon, random.pick);
    const { up3, ulp, penyulang, zona, segmen } = gardu ?? ruas;
    const [latitude, longitude] = gardu ? [gardu.latitude, gardu.longitude] : random.pick(ruas.jalur);
    const nilai = pengukuran && nilaiPengukuran(pengukuran);
    const id = fixedId('temuan', 'banyak', String(urutan));
    const { id: masterTemuanId, kategori, jenis, prioritas } = master;
    const items = nilai?.items ?? [{ masterTemuanId, kategori, jenis, prioritas, jumlah: random.pick([1, 1, 2, 3]) }];
    const terlihat = items[0]!.jenis;
    const foto = (nomor: number) => fotoTemuan(id, terlihat, nomor);

    const temuan = temuanBaru(
      {
        id,
        klasifikasi: master.klasifikasi,
        objek,
        up3: up3!,
        ulp: ulp!,
        subUlp: (gardu ?? ruas).subUlp,
        penyulang,
        zona,
        segmen,
        latitude,
        longitude,
        ...(gardu && { asetGarduId: gardu.id, kodeGardu: gardu.kodeGardu }),
        deskripsi: urutan % 5 === 0 ? null : `${terlihat}. ${random.pick(URAIAN)}`,
        tanggalTemuan: tanggalWita(saat),
        items,
        fotoUrls: [foto(1)],
        fotoEvidenUrls: urutan % 4 === 0 ? [foto(2), foto(3)] : [],
        pengukuran: nilai?.pengukuran,
      },
      { oleh: pilihPetugas(urutan % 2 === 0 ? accounts : [], 'INSPEKSI', { ulp: ulp! }, random), saat },
    );
    for (const satu of nilai?.pengukuran ?? []) satu.fotoUrls = [fotoUkur(id, satu)];
    const pemimpin = pilihPetugas(accounts, 'TL_ULP', { ulp: ulp! }, random);
    if (urutan % 11 === 5) {
      tambahLangkah(temuan, { action: 'cancel', to: 'CANCELLED', via: 'mobile' }, { oleh: pemimpin, saat: saat + JAM });
    } else jalani(temuan, { urutan, pemimpin, sekarang: startedAt });
    return temuan;
  });
}
