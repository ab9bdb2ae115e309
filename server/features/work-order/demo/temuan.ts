import { dalamLingkup } from '../../../accounts/lingkup';
import { type Role } from '../../../accounts/roles';
import { type Seed } from '../../../core/state';
import { fixedId } from '../../../demo/ids';
import { createRandom, type Random } from '../../../demo/random';
import { HARI, JAM, keJamKerja, saatKerja, tanggalWita } from '../../../demo/waktu';
import { fotoTemuan, rupaPohon } from '../../foto/demo/adegan';
import { pilihPetugas } from '../../laporan/demo/buat';
import { DIPERBAIKI } from '../../laporan/demo/pemeliharaan';
import { type Laporan } from '../../laporan/laporan';
import { tambahLangkah } from '../../laporan/riwayat';
import { temuanBaru } from '../../temuan/buat';
import { KELUARGA_TEMUAN } from '../../temuan/rantai';
import { type Temuan } from '../../temuan/temuan';
import { letakWo } from '../tulis';
import { JENIS_WO, MODUL_WO, type ModulWo, penerimaJenis } from '../work-order';
import { ikuti, pemimpinDi, pusatDari, terdekat } from './bahan';

const TEMUAN_POHON = ['Pohon menyentuh konduktor', 'Pohon kurang dari 1 m dari konduktor'];
const TEMUAN_TIANG = ['Tiang miring', 'Konduktor rantas', 'Isolator pecah'];
const URAIAN = [
  'Terlihat dari jalan raya.',
  'Warga sekitar sudah melapor dua kali.',
  'Dekat sekolah, perlu hati-hati.',
];

interface Penanganan {
  id: string;
  modul: ModulWo;
  peran: Role;
  tempat: { ulp: string | null };
  saat: number;
  /** The report that has answered it. */
  jawaban?: Laporan;
}

function temuanUntuk(seed: Seed, { id, modul, peran, tempat, saat, jawaban }: Penanganan, random: Random): Temuan {
  const { state } = seed;
  const vegetasi = modul !== 'pemeliharaan_jtmr';
  const [pekerjaan] = jawaban?.items ?? [];
  const diperbaiki = pekerjaan && DIPERBAIKI[pekerjaan.jenisPkr as string];
  const jenis = diperbaiki ?? random.pick(vegetasi ? TEMUAN_POHON : TEMUAN_TIANG);
  const master = state.master.temuan.find((satu) => satu.jenis === jenis)!;
  const jumlah = (vegetasi ? jawaban?.jumlah : pekerjaan?.jumlah) as number | undefined;
  // The report shows the same tree or pole as its finding.
  const terlihat = jawaban?.jenisPohon ? `${jenis} ${rupaPohon(jawaban.jenisPohon as string)}` : jenis;
  const foto = (nomor: number) => fotoTemuan(jawaban?.idLaporan ?? id, terlihat, nomor);
  const { up3, ulp, ...letak } = letakWo(tempat) as Pick<Temuan, 'up3' | 'ulp'>;
  const isi = {
    id,
    klasifikasi: master.klasifikasi,
    objek: 'JARINGAN' as const,
    up3,
    ulp,
    ...letak,
    kodeGardu: null,
    deskripsi: `${jenis}. ${random.pick(URAIAN)}`,
    tanggalTemuan: tanggalWita(saat),
    items: [{ masterTemuanId: master.id, ...pilihItem(master), jumlah: jumlah ?? random.pick([1, 1, 2]) }],
    fotoUrls: [foto(1), foto(2)],
    delegatedToRole: peran,
  };
  const temuan = temuanBaru(isi, {
    oleh: pilihPetugas([...state.accounts.values()], 'INSPEKSI', tempat, random),
    saat,
  });
  tambahLangkah(
    temuan,
    { action: 'delegate', to: 'DELEGASI', via: 'mobile' },
    { oleh: pemimpinDi(seed, tempat, random), saat: saat + 2 * JAM },
  );
  return temuan;
}

const pilihItem = ({ kategori, jenis, prioritas }: { kategori: string; jenis: string; prioritas: string }) => ({
  kategori,
  jenis,
  prioritas,
});

/** Findings that executors have answered, and some around each executor that still wait. They get work orders. */
export function temuanDitugaskan(seed: Seed): Temuan[] {
  const { state, startedAt } = seed;
  const random = createRandom(47);
  const dijawab = KELUARGA_TEMUAN.flatMap((nama) =>
    [...state.laporan[nama].values()].flatMap((laporan) => {
      if (typeof laporan.temuanId !== 'string') return [];
      const modul = nama.replaceAll('-', '_') as ModulWo;
      const { byRole } = laporan.workflowHistory[0]!;
      const peran = penerimaJenis(modul).find((role) => role === byRole) ?? penerimaJenis(modul)[0]!;
      const saat = keJamKerja(Date.parse(laporan.createdAt) - (1 + random.next() * 4) * HARI);
      const temuan = temuanUntuk(
        seed,
        { id: laporan.temuanId, modul, peran, tempat: laporan, saat, jawaban: laporan },
        random,
      );
      ikuti(temuan, laporan.status, laporan);
      return [temuan];
    }),
  );
  const menunggu = [...state.accounts.values()].flatMap((user) => {
    const modul = MODUL_WO.filter((satu) => JENIS_WO[satu].jaringan && penerimaJenis(satu).includes(user.role));
    if (modul.length === 0 || !user.isActive) return [];
    const titik = state.segmen
      .filter((segmen) => dalamLingkup(user, segmen))
      .flatMap((segmen) => segmen.jalur.map(([latitude, longitude]) => ({ ...segmen, latitude, longitude })));
    const dekat = terdekat(titik, pusatDari(user));
    return Array.from({ length: user.role === 'HAR_ROW' ? 6 : 3 }, (_, ke) => {
      const id = fixedId('temuan', 'dekat', user.username, String(ke));
      const saat = saatKerja(startedAt, 6 + ke, random.next());
      const tempat = dekat[(ke * 5 + 3) % dekat.length]!;
      return temuanUntuk(seed, { id, modul: modul[ke % modul.length]!, peran: user.role, tempat, saat }, random);
    });
  });
  return [...menunggu, ...dijawab];
}
