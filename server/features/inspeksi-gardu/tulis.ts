import { type Feature } from '../../core/feature';
import { type Change, mutation } from '../../core/mutation';
import { type State } from '../../core/state';
import { fixedId } from '../../demo/ids';
import { iso, tanggalWita } from '../../demo/waktu';
import { type Gardu } from '../gardu/gardu';
import { adalahPengelola, PEMBUAT as roles } from '../inspeksi-rutin/sesi';
import { jarak } from '../jaringan/jaringan';
import { type Pemanggil, periksaGardu, tolak } from '../laporan/hak';
import { type BarisLaporan } from '../laporan/laporan';
import { nomorLaporan } from '../laporan/tulis';
import { type IsiTemuan } from '../temuan/buat';
import { adalahItemUkur, nilaiPengukuran } from '../temuan/pengukuran';
import { batalkan, ditangani, perbaruiTemuan } from '../temuan/perbarui';
import { AMBANG_BUKTI_METER } from './baca';
import {
  bukaInspeksi,
  type HasilKomponen,
  type InspeksiGardu,
  type ItemKomponen,
  type Komponen,
  temuanInspeksi,
} from './inspeksi';
import { batalSchema, type FotoDikirim, type KomponenDikirim, koreksiSchema, simpanSchema } from './isian';

export const kodeInspeksi = (ulp: string | null, nomor: number) => nomorLaporan({ kode: 'IGD' }, ulp, nomor);

/** The part of an inspection that comes from the register. */
export const tempatGardu = ({ id, kodeGardu, penyulang, up3, ulp, latitude, longitude }: Gardu) => ({
  asetGarduId: id,
  kodeGardu,
  penyulang,
  up3,
  ulp,
  latitude,
  longitude,
});

function garduDari(call: Pemanggil, id: string, inspeksi?: InspeksiGardu): Gardu {
  const gardu = call.state.gardu.get(id);
  if (!gardu) throw tolak('Gardu tidak dikenal');
  periksaGardu(call, id, { lama: inspeksi?.asetGarduId, rekaman: inspeksi });
  return gardu;
}

function periksaHari(tanggal: string, saat: number) {
  if (tanggal > tanggalWita(saat)) throw tolak('Tanggal inspeksi melewati hari ini');
}

/** A ticked component has its photo, on tier 2 one of each instrument, there already or on its way. */
function periksaKomponen(tier: 1 | 2, dikirim: KomponenDikirim, foto: readonly FotoDikirim[], lama?: HasilKomponen) {
  const { komponen, kondisi, pengukuran } = dikirim;
  if (kondisi === 'TIDAK_ADA') return;
  const ada = (grup: string) => foto.some((satu) => satu.komponen === komponen && satu.group === grup);
  if (tier === 1) {
    if (pengukuran) throw tolak(`${komponen}: Tier 1 tidak mengukur`);
    if (!ada('komponen') && !lama?.fotoUrl) throw tolak(`${komponen} tanpa foto`);
    return;
  }
  if (!pengukuran) throw tolak(`${komponen} tanpa pengukuran`);
  for (const { alat } of pengukuran) {
    if (komponen === 'PHBTR' && alat === 'PD') throw tolak('PHBTR tidak diukur dengan PD');
    const sudah = lama?.pengukuran?.find((satu) => satu.alat === alat)?.fotoUrls.length;
    if (!sudah && !ada(alat === 'PD' ? 'pd' : 'termal')) throw tolak(`${komponen} tanpa foto ${alat}`);
  }
}

/** The component with its graded measurements. What was stored of it keeps its photos. */
function hasilDari({ komponen, kondisi, keterangan, pengukuran }: KomponenDikirim, lama?: HasilKomponen) {
  const ukur = pengukuran ? nilaiPengukuran(pengukuran, lama?.pengukuran ?? []) : null;
  const hasil: HasilKomponen = {
    komponen,
    kondisi: ukur ? (ukur.terburuk === 'NORMAL' ? 'BAIK' : 'TEMUAN') : kondisi,
    keterangan: keterangan ?? null,
    fotoUrl: kondisi === 'TIDAK_ADA' ? null : (lama?.fotoUrl ?? null),
    pengukuran: ukur?.pengukuran ?? null,
  };
  return { hasil, otomatis: (ukur?.items ?? []).map((item): ItemKomponen => ({ ...item, komponen })) };
}

/** Takes a checklist over, with the items that stand for its measurements behind the officer's own. */
export function pasangDaftar(
  inspeksi: InspeksiGardu,
  dikirim: readonly KomponenDikirim[],
  { items, foto }: { items: readonly ItemKomponen[]; foto?: readonly FotoDikirim[] },
) {
  const lama = (kode: Komponen) => inspeksi.komponen?.find(({ komponen }) => komponen === kode);
  if (foto) for (const satu of dikirim) periksaKomponen(inspeksi.tier, satu, foto, lama(satu.komponen));
  const semua = dikirim.map((satu) => hasilDari(satu, lama(satu.komponen)));
  const bertemuan = new Set(semua.flatMap(({ hasil }) => (hasil.kondisi === 'TEMUAN' ? [hasil.komponen] : [])));
  inspeksi.komponen = semua.map(({ hasil }) => hasil);
  inspeksi.items = [
    ...items.filter(({ komponen }) => bertemuan.has(komponen)),
    ...semua.flatMap(({ otomatis }) => otomatis),
  ];
}

const fotoTemuan = ({ fotoUrl }: HasilKomponen) => (fotoUrl ? [fotoUrl] : []);
const idTemuan = (inspeksi: InspeksiGardu, komponen: Komponen) => fixedId('temuan', inspeksi.id, komponen);

/** One finding for each component that has one. */
export function isiTemuan(inspeksi: InspeksiGardu): IsiTemuan[] {
  const { asetGarduId, kodeGardu, penyulang, up3, ulp, latitude, longitude, tanggalInspeksi } = inspeksi;
  return (inspeksi.komponen ?? [])
    .filter(({ kondisi }) => kondisi === 'TEMUAN')
    .map((hasil) => ({
      id: idTemuan(inspeksi, hasil.komponen),
      klasifikasi: 'NON_VEGETASI',
      objek: 'GARDU',
      komponen: hasil.komponen,
      asetGarduId,
      kodeGardu,
      penyulang,
      up3,
      ulp,
      latitude,
      longitude,
      tanggalTemuan: tanggalInspeksi,
      deskripsi: hasil.keterangan || null,
      items: inspeksi.items.filter(({ komponen }) => komponen === hasil.komponen),
      fotoUrls: fotoTemuan(hasil),
      pengukuran: hasil.pengukuran ?? undefined,
      inspeksi,
    }));
}

/** The findings show the photo of their component. */
export function bagikanFoto(state: State, rekaman: BarisLaporan) {
  const inspeksi = rekaman as InspeksiGardu;
  for (const hasil of inspeksi.komponen ?? []) {
    const temuan = state.temuan.get(idTemuan(inspeksi, hasil.komponen));
    if (temuan) temuan.fotoUrls = fotoTemuan(hasil);
  }
}

function perbaruiTemuanInspeksi(
  call: Omit<Change<unknown>, 'payload'>,
  inspeksi: InspeksiGardu,
  semula: readonly IsiTemuan[] = [],
) {
  const { state, user } = call;
  const temuan = { lama: temuanInspeksi(state, inspeksi.id), semula, baru: isiTemuan(inspeksi) };
  perbaruiTemuan(state, temuan, { oleh: user, saat: call.now(), dicatat: call.clientActionAt });
}

/** Opens an inspection for a change of its author or of a manager. */
function bukaUntukDiubah(call: Pemanggil, id: string): InspeksiGardu {
  const inspeksi = bukaInspeksi(call, id);
  if (inspeksi.status === 'DIBATALKAN') throw tolak('Laporan ini sudah dibatalkan');
  if (inspeksi.createdBy !== call.user.id && !adalahPengelola(call)) throw tolak('Hanya pembuat atau pengelola');
  return inspeksi;
}

export const tulisInspeksiGardu: Feature = [
  mutation('inspeksi_gardu.simpan', { payload: simpanSchema, roles }, ({ payload, ...call }) => {
    const { state, user, resourceId, clientActionAt } = call;
    const { laporan, fotoRefs } = payload;
    const { id, tier, tanggalInspeksi, latitude, longitude, catatan, diambilAt } = laporan;
    if (id !== resourceId) throw tolak('Id laporan tidak cocok');
    if (state.inspeksiGardu.has(id)) throw tolak('Laporan ini sudah ada');
    const gardu = garduDari(call, laporan.asetGarduId);
    periksaHari(tanggalInspeksi, clientActionAt);

    const titik = latitude !== null && longitude !== null ? ([latitude, longitude] as const) : null;
    const jarakGarduM = titik && Math.round(jarak(titik, [gardu.latitude ?? 0, gardu.longitude ?? 0]));
    const saat = iso(call.now());
    const inspeksi: InspeksiGardu = {
      id,
      idLaporan: '',
      tier,
      status: 'AKTIF',
      sumber: 'HP',
      tanggalInspeksi,
      ...tempatGardu(gardu),
      namaGardu: null,
      buktiHadir: buktiHadir(tanggalInspeksi < tanggalWita(clientActionAt), jarakGarduM),
      jarakGarduM,
      komponen: [],
      items: [],
      pengukuran: null,
      fotoUrl: null,
      fotoGabungan: [],
      digabungDari: [],
      catatan,
      diambilAt,
      alasanBatal: null,
      dibatalkanAt: null,
      createdBy: user.id,
      createdByName: user.name,
      createdByEmail: user.email,
      createdAt: iso(clientActionAt),
      updatedAt: saat,
    };
    pasangDaftar(inspeksi, laporan.komponen, { items: laporan.items, foto: fotoRefs });
    inspeksi.idLaporan = kodeInspeksi(gardu.ulp, ++state.nomorInspeksiGardu);
    state.inspeksiGardu.set(id, inspeksi);
    perbaruiTemuanInspeksi(call, inspeksi);
  }),

  mutation('inspeksi_gardu.koreksi', { payload: koreksiSchema, roles }, ({ payload, ...call }) => {
    const { alasan, koreksiAt, tanggalInspeksi, asetGarduId, catatan, komponen, items, fotoRefs } = payload;
    const inspeksi = bukaUntukDiubah(call, payload.id);
    const saat = Date.parse(koreksiAt);
    const hariSama = tanggalWita(Date.parse(inspeksi.createdAt)) === tanggalWita(saat);
    const wajibAlasan = inspeksi.createdBy !== call.user.id || !hariSama;
    if (wajibAlasan && (alasan?.trim().length ?? 0) < 3) throw tolak('Alasan koreksi wajib diisi');
    if (tanggalInspeksi) periksaHari(tanggalInspeksi, saat);
    const gardu = asetGarduId ? garduDari(call, asetGarduId, inspeksi) : null;
    if (gardu && temuanInspeksi(call.state, inspeksi.id).some(ditangani)) {
      throw tolak('Temuan sudah ditindaklanjuti, gardu tidak bisa diganti');
    }
    if (komponen && inspeksi.isiTertutup) throw tolak('Isi laporan ini tertutup');
    const semula = isiTemuan(inspeksi);

    if (komponen) {
      pasangDaftar(inspeksi, komponen, { items: items ?? milikPetugas(inspeksi), foto: fotoRefs });
    }
    Object.assign(
      inspeksi,
      gardu && tempatGardu(gardu),
      tanggalInspeksi && { tanggalInspeksi },
      catatan !== undefined && { catatan },
      payload.diambilAt && { diambilAt: payload.diambilAt },
      { updatedAt: iso(call.now()) },
    );
    perbaruiTemuanInspeksi(call, inspeksi, semula);
  }),

  mutation('inspeksi_gardu.batal', { payload: batalSchema, roles }, ({ payload, ...call }) => {
    const inspeksi = bukaUntukDiubah(call, payload.id);
    const { alasan, batalAt, batalkanTemuan } = payload;
    const saat = iso(call.now());
    Object.assign(inspeksi, { status: 'DIBATALKAN', alasanBatal: alasan, dibatalkanAt: batalAt, updatedAt: saat });
    const ikut = batalkanTemuan ? temuanInspeksi(call.state, inspeksi.id) : [];
    for (const satu of ikut) batalkan(satu, { oleh: call.user, saat: call.now() });
  }),
];

function buktiHadir(mundur: boolean, jarakGarduM: number | null): InspeksiGardu['buktiHadir'] {
  if (mundur) return 'TANGGAL_MUNDUR';
  if (jarakGarduM === null) return 'TANPA_GPS';
  return jarakGarduM <= AMBANG_BUKTI_METER ? 'DI_LOKASI' : 'JAUH';
}

/** A correction that leaves the items out keeps the officer's. Those of measurements are made anew. */
const milikPetugas = ({ items }: InspeksiGardu) => items.filter((item) => !adalahItemUkur(item));
