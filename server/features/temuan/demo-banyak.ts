import { type Role } from '../../accounts/roles';
import { type Seed } from '../../core/state';
import { fixedId } from '../../demo/ids';
import { createRandom, type Random } from '../../demo/random';
import { JAM, saatKerja, tanggalWita } from '../../demo/waktu';
import { fotoTemuan, fotoUkur } from '../foto/demo/adegan';
import { pilihPetugas } from '../laporan/demo/buat';
import { tambahLangkah } from '../laporan/riwayat';
import { temuanBaru } from './buat';
import { nilaiPengukuran, type PengukuranDikirim } from './pengukuran';
import { type StatusTemuan, type Temuan } from './temuan';

const RENTANG_HARI = 730;
/** The newest part, about the last six weeks. Only these still wait for somebody. */
const BAGIAN_BARU = 0.2;
/** Taken in turn. Seven shares no factor with the other turns. */
const STATUS_BARU: StatusTemuan[] = ['OPEN', 'DELEGASI', 'PENDING', 'OPEN', 'REJECT', 'REVISION', 'CLOSED'];

const URAIAN = [
  'Terlihat dari jalan raya.',
  'Warga sekitar sudah melapor dua kali.',
  'Dekat sekolah, perlu hati-hati.',
  'Akses lewat kebun di sisi timur.',
];

/** The statuses that a finding goes through until it has this one. */
function jalanKe(status: StatusTemuan): StatusTemuan[] {
  if (status === 'OPEN') return [];
  if (status === 'DELEGASI' || status === 'CANCELLED') return [status];
  return status === 'PENDING' ? ['DELEGASI', 'PENDING'] : ['DELEGASI', 'PENDING', status];
}

/** Gives a finding the history that has led to its status. */
export function jalani(
  temuan: Temuan,
  status: StatusTemuan,
  { oleh, saat, sekarang }: Parameters<typeof tambahLangkah>[2] & { sekarang: number },
) {
  const langkah = jalanKe(status);
  const jeda = Math.min(3 * JAM, (sekarang - saat) / (langkah.length + 1));
  for (const [ke, to] of langkah.entries()) {
    const action = to === 'DELEGASI' ? 'delegate' : to === 'CANCELLED' ? 'cancel' : 'auto_transition';
    tambahLangkah(temuan, { action, to, via: 'mobile' }, { oleh, saat: saat + (ke + 1) * jeda });
  }
}

/** What the instruments read at every ninth place. */
function ukur(urutan: number, random: Random): PengukuranDikirim[] | undefined {
  if (urutan % 9 !== 4) return undefined;
  const titikUkur = random.pick(['Klem / konektor', 'Isolator', 'Terminal trafo', 'Kubikel']);
  const termo = { alat: 'THERMOVISION' as const, titikUkur, suhuTitikC: random.pick([58.5, 64, 71.5, 82, 96]) };
  const pd = { alat: 'PD' as const, titikUkur, nilaiDb: random.pick([4, 6, 11]) };
  return random.pick([[termo], [pd], [termo, pd]]);
}

/** `umur` is 0 for the newest finding and 1 for the oldest. */
function statusDemo(urutan: number, umur: number): StatusTemuan {
  if (umur < BAGIAN_BARU) return STATUS_BARU[urutan % 7]!;
  return urutan % 11 === 5 ? 'CANCELLED' : 'CLOSED';
}

/** The role that a finding is handed to. */
function pelaksanaDemo(urutan: number, vegetasi: boolean): Role {
  if (!vegetasi) return 'HAR_KONSTRUKSI';
  return urutan % 2 === 0 ? 'HAR_ROW' : 'YANTEK';
}

/** Two years of findings in all units, newest first and closer together towards today. */
export function buatBanyakTemuan({ state, startedAt, jumlahTemuan }: Seed): Temuan[] {
  const random = createRandom(61);
  const accounts = [...state.accounts.values()];
  const register = [...state.gardu.values()];
  return Array.from({ length: register.length > 0 ? jumlahTemuan : 0 }, (_, urutan) => {
    const umur = urutan / jumlahTemuan;
    const saat = saatKerja(startedAt, Math.floor(umur ** 1.9 * RENTANG_HARI), random.next());
    const gardu = urutan % 3 === 2 ? random.pick(register) : undefined;
    const ruas = random.pick(state.segmen);
    const objek = gardu ? ('GARDU' as const) : ('JARINGAN' as const);
    const pengukuran = ukur(urutan, random);
    const calon = state.master.temuan.filter(
      (satu) => satu.objek === objek && !(pengukuran && satu.klasifikasi === 'VEGETASI'),
    );
    const master = random.pick(calon);
    const vegetasi = master.klasifikasi === 'VEGETASI';
    const { up3, ulp, penyulang, zona, segmen } = gardu ?? ruas;
    const [latitude, longitude] = gardu ? [gardu.latitude, gardu.longitude] : random.pick(ruas.jalur);
    const nilai = pengukuran && nilaiPengukuran(pengukuran);
    const id = fixedId('temuan', 'banyak', String(urutan));
    const status = statusDemo(urutan, umur);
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
        delegatedToRole: status === 'OPEN' || status === 'CANCELLED' ? null : pelaksanaDemo(urutan, vegetasi && !gardu),
        pengukuran: nilai?.pengukuran,
      },
      { oleh: pilihPetugas(urutan % 2 === 0 ? accounts : [], 'INSPEKSI', { ulp: ulp! }, random), saat },
    );
    for (const satu of nilai?.pengukuran ?? []) satu.fotoUrls = [fotoUkur(id, satu)];
    const oleh = pilihPetugas(accounts, 'TL_ULP', { ulp: ulp! }, random);
    jalani(temuan, status, { oleh, saat, sekarang: startedAt });
    return temuan;
  });
}
