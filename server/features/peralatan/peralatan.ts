import { type Seed, type State } from '../../core/state';
import { fixedId } from '../../demo/ids';
import { createRandom, type Random } from '../../demo/random';
import { HARI, iso } from '../../demo/waktu';
import { DAFTAR_ULP } from '../../demo/wilayah';
import { type Adegan, fotoDemo } from '../foto/demo/adegan';

/** A piece of equipment as it is stored. Its parent, substation and pole are named by their ids. */
export interface Peralatan {
  id: string;
  kodePeralatan: string;
  nama: string;
  jenis: string;
  statusOperasi: string;
  up3: string;
  ulp: string;
  penyulang: string | null;
  zona: string | null;
  segmen: string | null;
  merk: string | null;
  tipe: string | null;
  nomorSeri: string | null;
  tahunOperasi: number | null;
  kondisiNormal: 'NO' | 'NC' | null;
  scada: boolean | null;
  ssotNumberEam: string | null;
  assetNumberEam: string | null;
  keterangan: string | null;
  atribut: Record<string, string | number | null>;
  latitude: number | null;
  longitude: number | null;
  indukId: string | null;
  garduId: string | null;
  tiangId: string | null;
  foto: { url: string; keterangan: string | null }[];
  createdAt: string;
  updatedAt: string;
}

/** The kinds in the order of the register. */
export const URUTAN_JENIS = ['GI', 'GH', 'KUBIKEL', 'LBS', 'RECLOSER', 'FCO', 'FPI'];
const STATUS = ['OPERASI', 'OPERASI', 'OPERASI', 'OPERASI', 'RUSAK', 'TIDAK_OPERASI', 'DIBONGKAR'];
const MERK = ['Nirwana', 'Sentosa', 'Delta Prima', null];

const ATRIBUT: Record<string, (random: Random, nomor: number) => Peralatan['atribut']> = {
  GI: (random) => ({ kapasitas_mva: random.pick([30, 60]), jumlah_trafo: 2, pengelola: 'Unit Transmisi' }),
  GH: () => ({ jumlah_sel: 6, tipe_bangunan: 'Beton' }),
  KUBIKEL: (random, nomor) => ({
    fungsi_sel: random.pick(['Incoming', 'Outgoing', 'Kopel']),
    nomor_sel: String(nomor),
    rating_arus_a: random.pick([630, 1250]),
    media: random.pick(['SF6', 'Vakum']),
    relay: random.pick(['OCR/GFR', null]),
  }),
  LBS: (random) => ({ penggerak: random.pick(['Motor', 'Manual']), media: 'SF6', rating_arus_a: 630 }),
  RECLOSER: (random) => ({
    kontrol: 'Elektronik',
    media: 'Vakum',
    setting_ocr_a: random.pick([200, 300, 1200]),
    setting_gfr_a: random.pick([40, 60]),
    jumlah_reclose: random.pick([1, 2]),
  }),
  FCO: (random) => random.pick<Peralatan['atribut']>([{ rating_fuse_a: 25, tipe_fuse: 'K', jumlah_unit: 3 }, {}]),
  FPI: () => ({ tipe_fpi: 'Saluran udara', komunikasi: 'GSM' }),
};
const ADEGAN: Record<string, Adegan[]> = { GI: ['trafo'], GH: ['kubikel'], KUBIKEL: ['kubikel'], FCO: ['fco'] };

/** In each unit a switching station with its cells, and along its lines switches, fuses and indicators. */
export function buatPeralatan({ state, startedAt }: Seed): Peralatan[] {
  const random = createRandom(30);
  const daftar: Peralatan[] = [];

  function tambah(jenis: string, unit: (typeof DAFTAR_ULP)[number], lain: Partial<Peralatan>): Peralatan {
    const nomor = daftar.length + 1;
    const kode = `${jenis}-${unit.kode}-${String(nomor).padStart(3, '0')}`;
    const saklar = ['KUBIKEL', 'LBS', 'RECLOSER'].includes(jenis);
    const dibuat = iso(startedAt - Math.floor((200 + random.next() * 900) * HARI));
    const peralatan: Peralatan = {
      id: fixedId('peralatan', kode),
      kodePeralatan: kode,
      nama: `${jenis === 'KUBIKEL' ? 'Sel' : jenis} ${lain.segmen ? `${lain.penyulang} ${lain.segmen}` : `${unit.ulp} ${nomor}`}`,
      jenis,
      statusOperasi: random.pick(STATUS),
      up3: unit.up3,
      ulp: unit.ulp,
      penyulang: null,
      zona: null,
      segmen: null,
      merk: random.pick(MERK),
      tipe: null,
      nomorSeri: random.pick([null, `SN-${10_000 + nomor}`]),
      tahunOperasi: 2008 + Math.floor(random.next() * 16),
      kondisiNormal: saklar ? random.pick(['NO', 'NC', 'NC']) : null,
      scada: saklar ? random.pick([true, false, null]) : null,
      ssotNumberEam: `30000${String(nomor).padStart(5, '0')}`,
      assetNumberEam: null,
      keterangan: null,
      atribut: ATRIBUT[jenis]!(random, nomor % 12),
      latitude: null,
      longitude: null,
      indukId: null,
      garduId: null,
      tiangId: null,
      foto: (ADEGAN[jenis] ?? random.pick<Adegan[]>([[], ['tiang'], ['tiang', 'tiang-kerja']])).map((adegan, ke) => ({
        url: fotoDemo(kode, adegan, ke + 1),
        keterangan: ke === 0 ? 'Tampak depan' : null,
      })),
      createdAt: dibuat,
      updatedAt: dibuat,
      ...lain,
    };
    daftar.push(peralatan);
    return peralatan;
  }

  for (const unit of DAFTAR_ULP) {
    const [latitude, longitude] = unit.pusat;
    // Its kind stands before its name wherever it is mentioned.
    const stasiun = { nama: unit.ulp, statusOperasi: 'OPERASI', latitude, longitude };
    const pusat = tambah(unit === DAFTAR_ULP[0] ? 'GI' : 'GH', unit, stasiun);
    for (const penyulang of unit.penyulang) tambah('KUBIKEL', unit, { penyulang, indukId: pusat.id });
    const gardu = [...state.gardu.values()].find(({ ulp }) => ulp === unit.ulp);
    tambah('KUBIKEL', unit, { garduId: gardu?.id ?? null });

    const saluran = state.jaringan.saluran.filter(({ ulp }) => ulp === unit.ulp);
    for (const [ke, { penyulang, zona, segmen, tiang }] of saluran.slice(0, 36).entries()) {
      const jenis = ['FCO', 'LBS', 'FPI', 'FCO', 'RECLOSER'][ke % 5]!;
      const tempat = tiang[Math.floor(tiang.length / 2)];
      // Every seventh stands on no registered pole, and some of those have no position at all.
      const sendiri = ke % 7 === 6 ? random.pick([{}, { latitude: latitude + ke / 2000, longitude }]) : null;
      tambah(jenis, unit, { penyulang, zona, segmen, ...(sendiri ?? { tiangId: tempat?.tiangId ?? null }) });
    }
  }
  return daftar;
}

type Posisi = { latitude: number | null; longitude: number | null };

/** Where a piece stands: at its pole, else at its own position, else where its parent or its substation is. */
export function posisiEfektif(state: State, peralatan: Peralatan): Posisi {
  const { tiangId, indukId, garduId } = peralatan;
  const induk = indukId ? state.peralatan.get(indukId) : undefined;
  const calon: (Posisi | undefined)[] = [
    tiangId ? state.jaringan.tiang.get(tiangId) : undefined,
    peralatan,
    induk && posisiEfektif(state, induk),
    garduId ? state.gardu.get(garduId) : undefined,
  ];
  const dipakai = calon.find((satu) => satu && satu.latitude !== null && satu.longitude !== null);
  return { latitude: dipakai?.latitude ?? null, longitude: dipakai?.longitude ?? null };
}
