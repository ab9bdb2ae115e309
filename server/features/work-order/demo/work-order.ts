import { dalamLingkup } from '../../../accounts/lingkup';
import { type Role } from '../../../accounts/roles';
import { type Seed } from '../../../core/state';
import { fixedId } from '../../../demo/ids';
import { createRandom } from '../../../demo/random';
import { HARI, iso, JAM, keJamKerja, saatKerja, tanggalWita } from '../../../demo/waktu';
import { DAFTAR_ULP } from '../../../demo/wilayah';
import { fotoDemo, fotoTemuan } from '../../foto/demo/adegan';
import { type Gardu } from '../../gardu/gardu';
import { pilihPetugas } from '../../laporan/demo/buat';
import { cariKeluarga } from '../../laporan/keluarga';
import { type Laporan } from '../../laporan/laporan';
import { type Petugas, tambahLangkah } from '../../laporan/riwayat';
import { KELUARGA_TEMUAN } from '../../temuan/rantai';
import { type Temuan } from '../../temuan/temuan';
import { letakWo, nomorWo } from '../tulis';
import { JENIS_WO, jenisUntukTemuan, MODUL_WO, type ModulWo, penerimaJenis, type WorkOrder } from '../work-order';
import { ikuti, pemimpinDi, pusatDari, terdekat } from './bahan';

type IsiWo = Pick<WorkOrder, 'id' | 'modul' | 'peranPenerima' | 'catatan'> & Partial<WorkOrder>;

interface Penugasan {
  /** The substation or the finding: where the work is. */
  tempat: object & { ulp: string | null };
  oleh: Petugas;
  saat: number;
}

/** A new work order with its history. It gets its code when all of them are there. */
function woBaru(isi: IsiWo, { tempat, oleh, saat }: Penugasan): WorkOrder {
  const wo = {
    ...letakWo(tempat),
    kode: '',
    status: 'DELEGASI',
    asetGarduId: null,
    temuanId: null,
    prioritas: 'NORMAL',
    tenggat: tanggalWita(saat + 7 * HARI),
    alasan: null,
    pekerjaan: [],
    fotoRujukanUrls: [],
    waktuUkur: null,
    modeUkur: null,
    createdBy: oleh.id,
    createdByName: oleh.name,
    createdAt: iso(saat),
    updatedAt: '',
    workflowHistory: [],
    ...isi,
  } as unknown as WorkOrder;
  tambahLangkah(wo, { action: 'create', via: 'mobile' }, { oleh, saat });
  return wo;
}

const padaGardu = ({ id, alamat }: Gardu) => ({ asetGarduId: id, namaGardu: alamat });

// The demo's first work orders: tests and journeys use them.
const CONTOH: (Pick<WorkOrder, 'modul' | 'catatan'> & Partial<WorkOrder>)[] = [
  {
    modul: 'pemeliharaan_gardu',
    catatan: 'NH fuse jurusan 2 panas saat beban puncak. Ganti, lalu tambah minyak trafo sampai batas.',
    prioritas: 'TINGGI',
    pekerjaan: [
      { kategoriPkr: 'PHBTR', jenisPkr: 'Isi lemari', item: 'NH fuse', tindakan: 'Ganti', jumlah: 3, satuan: 'bh' },
      {
        kategoriPkr: 'Trafo',
        jenisPkr: 'Minyak',
        item: 'Minyak trafo',
        tindakan: 'Tambah',
        jumlah: 12.5,
        satuan: 'ltr',
      },
    ],
  },
  { modul: 'pengukuran_gardu', catatan: 'Ukur beban puncak tiap jurusan.', waktuUkur: 'MALAM', modeUkur: 'JURUSAN' },
  { modul: 'penyeimbangan_gardu', catatan: 'Fasa R jauh lebih berat dari S dan T.', modeUkur: 'INDUK' },
  { modul: 'pemeliharaan_gardu', catatan: 'Pemeliharaan rutin enam bulanan.' },
];

/** Open work orders on three-phase substations, in the ULP where most demo accounts work. */
function contoh({ state, startedAt }: Seed): WorkOrder[] {
  const pemimpin = [...state.accounts.values()].find(({ role }) => role === 'TL_ULP')!;
  const calon = [...state.gardu.values()].filter(({ ulp, fasa }) => ulp === DAFTAR_ULP[0]!.ulp && fasa === 3);
  return CONTOH.slice(0, calon.length).map((isi, urutan) => {
    const tempat = calon[urutan]!;
    const penugasan = { tempat, oleh: pemimpin, saat: saatKerja(startedAt, 1 + urutan, 0.2) };
    return woBaru(
      { id: fixedId('work-order', String(urutan)), peranPenerima: 'HAR_KONSTRUKSI', ...padaGardu(tempat), ...isi },
      penugasan,
    );
  });
}

const CATATAN_GARDU: Partial<Record<ModulWo, string[]>> = {
  pemeliharaan_gardu: ['Ganti FCO yang dijumper.', 'Bersihkan gardu dan pangkas tanaman di portal.'],
  penyeimbangan_gardu: ['Seimbangkan beban, arus netral di atas 20 A.'],
  pengukuran_gardu: ['Ukur beban puncak setelah tambah daya pelanggan.', 'Ukur ulang, hasil terakhir tidak wajar.'],
};

/** The photo of what a note speaks of. */
function fotoRujukan(pemilik: string, catatan: string) {
  if (catatan.includes('FCO')) return fotoTemuan(pemilik, 'FCO dijumper');
  if (/trafo|minyak|bushing/i.test(catatan)) return fotoDemo(pemilik, 'trafo');
  return catatan.includes('tanaman') ? fotoTemuan(pemilik, 'Gardu tertutup tanaman') : fotoDemo(pemilik, 'phbtr');
}

/** In turn: overdue, due today, urgent, one without a point, and the others in good time. */
function semuaRagam(sekarang: number): Partial<WorkOrder>[] {
  return [
    { tenggat: tanggalWita(sekarang - 2 * HARI), prioritas: 'TINGGI' },
    { tenggat: tanggalWita(sekarang) },
    { tenggat: tanggalWita(sekarang + HARI), prioritas: 'DARURAT' },
    { tenggat: null, latitude: null, longitude: null },
    ...[5, 3, 6, 4].map((hari) => ({ tenggat: tanggalWita(sekarang + hari * HARI) })),
  ];
}

/** Work on the substations around each officer who gets such work orders. */
function diSekitar(seed: Seed): WorkOrder[] {
  const { state, startedAt } = seed;
  const random = createRandom(41);
  const ragam = semuaRagam(startedAt);
  const berfoto = [...state.gardu.values()].filter(({ eviden }) => eviden.length > 0);
  return [...state.accounts.values()].flatMap((user) => {
    const [jaringan, modul] = [true, false].map((dicari) =>
      MODUL_WO.filter((satu) => JENIS_WO[satu].jaringan === dicari && penerimaJenis(satu).includes(user.role)),
    ) as [ModulWo[], ModulWo[]];
    if (modul.length === 0 || !user.isActive) return [];
    const dekat = terdekat(
      berfoto.filter((gardu) => dalamLingkup(user, gardu)),
      pusatDari(user),
    );
    return dekat.slice(7, jaringan.length > 0 ? 12 : 16).map((tempat, ke) => {
      const jenis = modul[ke % modul.length]!;
      const id = fixedId('work-order', 'dekat', user.username, String(ke));
      const catatan = random.pick(CATATAN_GARDU[jenis]!);
      const isi = {
        id,
        modul: jenis,
        peranPenerima: user.role,
        catatan,
        ...padaGardu(tempat),
        fotoRujukanUrls: ke % 2 === 0 ? [fotoRujukan(id, catatan)] : [],
        ...ragam[ke % ragam.length],
      };
      const saat = saatKerja(startedAt, 3 + ke, random.next());
      return woBaru(isi, { tempat, oleh: pemimpinDi(seed, tempat, random), saat });
    });
  });
}

/** What a report has done, as the order to do it. */
const tugasDari = ({ items }: Laporan) =>
  items?.length ? `${items.map(({ tindakan, item }) => `${tindakan as string} ${item as string}`).join(', ')}.` : null;

/** The work orders that the demo's reports on substations answer. */
function yangDijawab(seed: Seed): WorkOrder[] {
  const random = createRandom(43);
  return MODUL_WO.filter((modul) => !JENIS_WO[modul].jaringan).flatMap((modul) =>
    [...seed.state.laporan[cariKeluarga(modul)!].values()].flatMap((laporan) => {
      const tempat = seed.state.gardu.get(laporan.asetGarduId as string);
      if (typeof laporan.workOrderId !== 'string' || !tempat) return [];
      const { byRole } = laporan.workflowHistory[0]!;
      const penerima = penerimaJenis(modul).find((role) => role === byRole) ?? penerimaJenis(modul)[0]!;
      const catatan = tugasDari(laporan) ?? random.pick(CATATAN_GARDU[modul]!);
      const wo = woBaru(
        {
          id: laporan.workOrderId,
          modul,
          peranPenerima: penerima,
          catatan,
          prioritas: random.pick(['NORMAL', 'NORMAL', 'TINGGI', 'DARURAT'] as const),
          ...padaGardu(tempat),
          fotoRujukanUrls: random.pick([[], [fotoRujukan(laporan.idLaporan, catatan)]]),
        },
        {
          tempat,
          oleh: pemimpinDi(seed, tempat, random),
          saat: keJamKerja(Date.parse(laporan.createdAt) - (1 + random.next() * 4) * HARI),
        },
      );
      ikuti(wo, laporan.status, laporan);
      return [wo];
    }),
  );
}

/** So many of the demo's first findings have no work order: reports answer them directly. */
const TANPA_WO = 6;
/** Work that has waited for so long was put off, and isn't due yet. */
const DITUNDA_HARI = 30;

/** The work orders of the findings that were handed out. */
function dariTemuan(seed: Seed): WorkOrder[] {
  const { laporan, temuan: semua } = seed.state;
  const berlaporan = new Set(
    KELUARGA_TEMUAN.flatMap((nama) => Array.from(laporan[nama].values(), ({ temuanId }) => temuanId)),
  );
  const menunggu = new Map<string, Partial<WorkOrder>[]>();
  /** Each crew has something of everything, and nothing that was due before it was ordered. */
  function ragamRegu({ id, delegatedToRole, ulp }: Temuan, saat: number): Partial<WorkOrder> {
    if (berlaporan.has(id)) return {};
    if (saat < seed.startedAt - DITUNDA_HARI * HARI) return { tenggat: tanggalWita(seed.startedAt + 14 * HARI) };
    const regu = `${delegatedToRole as Role} ${ulp}`;
    const sisa = menunggu.get(regu)?.length ? menunggu.get(regu)! : semuaRagam(seed.startedAt);
    const ke = sisa.findIndex(({ tenggat }) => !tenggat || tenggat > tanggalWita(saat + HARI));
    menunggu.set(regu, sisa);
    return ke < 0 ? {} : sisa.splice(ke, 1)[0]!;
  }
  return [...semua.values()].slice(TANPA_WO).flatMap((temuan) => {
    const { delegatedToRole, status } = temuan;
    const modul = jenisUntukTemuan(temuan).find((satu) => penerimaJenis(satu).some((role) => role === delegatedToRole));
    if (!modul || status === 'OPEN' || status === 'CANCELLED') return [];
    const gardu = seed.state.gardu.get(temuan.asetGarduId as string);
    const diserahkan = temuan.workflowHistory.find(({ to }) => to === 'DELEGASI') ?? temuan.workflowHistory[0]!;
    const oleh = {
      id: diserahkan.by,
      name: diserahkan.byName,
      email: diserahkan.byEmail,
      role: diserahkan.byRole as Role,
    };
    const wo = woBaru(
      {
        id: fixedId('work-order', temuan.id),
        modul,
        peranPenerima: delegatedToRole as Role,
        temuanId: temuan.id,
        ...(gardu && padaGardu(gardu)),
        catatan: `Tindak lanjuti temuan: ${(temuan.deskripsi as string | null) ?? temuan.items[0]?.jenis ?? temuan.idLaporan}`,
        alasan: 'TEMUAN',
        ...(status === 'DELEGASI' && ragamRegu(temuan, Date.parse(diserahkan.at))),
      },
      { tempat: temuan, oleh, saat: Date.parse(diserahkan.at) },
    );
    for (const { action, to, at, note, by, byName, byEmail, byRole } of temuan.workflowHistory) {
      if (action !== 'auto_transition' || to === 'OPEN' || to === 'ON_PROGRESS') continue;
      const siapa = { id: by, name: byName, email: byEmail, role: byRole as Role };
      tambahLangkah(wo, { action, to, note, via: 'api' }, { oleh: siapa, saat: Date.parse(at) });
    }
    return [wo];
  });
}

const RENTANG_HARI = 730;
/** Refused by a crew, and not cancelled yet. */
const BANYAK_DITOLAK = 3;
const ALASAN_TOLAK = ['Regu sedang di luar wilayah.', 'Butuh pemadaman yang belum dijadwalkan.'];
const ALASAN_BATAL = ['Salah tim.', 'Sudah ditangani ULP lain.', 'Gardu sudah dibongkar.'];

/** Two years of work orders that came to nothing, and a few in every unit that nobody has started. */
function tanpaHasil(seed: Seed, banyak: number): WorkOrder[] {
  const { state, startedAt } = seed;
  const random = createRandom(59);
  const register = [...state.gardu.values()];
  const seUnit = register.filter(({ ulp }) => ulp === DAFTAR_ULP[0]!.ulp);
  const jenis = MODUL_WO.filter((modul) => !JENIS_WO[modul].jaringan);
  return Array.from({ length: register.length > 0 ? banyak : 0 }, (_, ke) => {
    const ditolak = ke % 3 === 0 && ke < BANYAK_DITOLAK * 3;
    const tempat = random.pick(ditolak ? seUnit : register);
    const modul = jenis[Math.floor(ke / 3) % jenis.length]!;
    const hariLalu = Math.floor((ke / banyak) * RENTANG_HARI);
    const saat = saatKerja(startedAt, hariLalu + 1, random.next());
    const oleh = pemimpinDi(seed, tempat, random);
    const peranPenerima = random.pick(penerimaJenis(modul));
    const catatan = random.pick(CATATAN_GARDU[modul]!);
    const id = fixedId('work-order', 'lama', String(ke));
    const wo = woBaru({ id, modul, peranPenerima, catatan, ...padaGardu(tempat) }, { tempat, oleh, saat });
    if (hariLalu < 10 && tempat.ulp !== DAFTAR_ULP[0]!.ulp) return wo;

    const note = random.pick(ditolak ? ALASAN_TOLAK : ALASAN_BATAL);
    wo[ditolak ? 'alasanTolak' : 'alasanBatal'] = note;
    tambahLangkah(
      wo,
      { action: ditolak ? 'reject' : 'cancel', to: ditolak ? 'DITOLAK' : 'CANCELLED', note, via: 'mobile' },
      { oleh: ditolak ? pilihPetugas([], peranPenerima, tempat, random) : oleh, saat: saat + 5 * JAM },
    );
    return wo;
  });
}

/** Two years of work orders. The first four are open and have no report. */
export function buatWorkOrder(seed: Seed): WorkOrder[] {
  const semua = [
    ...contoh(seed),
    ...diSekitar(seed),
    ...yangDijawab(seed),
    ...dariTemuan(seed),
    ...tanpaHasil(seed, seed.jumlahWorkOrder),
  ];
  for (const [ke, wo] of semua.entries()) wo.kode = nomorWo(wo.ulp, ke + 1);
  return semua;
}
