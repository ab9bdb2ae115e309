import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { type Change, mutation } from '../../core/mutation';
import { type State } from '../../core/state';
import { fixedId } from '../../demo/ids';
import { iso, tanggalWita } from '../../demo/waktu';
import { alamatTersimpan } from '../foto/alamat';
import { type Pemanggil, periksaGardu, tolak } from '../laporan/hak';
import { type BarisLaporan } from '../laporan/laporan';
import { type IsiTemuan } from '../temuan/buat';
import { adalahItemUkur, itemUkur, nilaiPengukuran, pengukuranFoto } from '../temuan/pengukuran';
import { ditangani, perbaruiTemuan } from '../temuan/perbarui';
import { type ItemTemuan } from '../temuan/temuan';
import { hasilHapusSchema, hasilSchema, type Koreksi, koreksiSchema } from './isian';
import {
  bukaUntukDiubah,
  type HasilRutin,
  MUNDUR_HARI,
  PEMBUAT,
  selisihHari,
  type SesiRutin,
  statusKini,
  temuanHasil,
} from './sesi';

const KLASIFIKASI = ['VEGETASI', 'NON_VEGETASI'] as const;

/** A result names its feeder by the key, and all other records by the name. */
const namaPenyulang = ({ jaringan }: State, { penyulang }: HasilRutin) =>
  jaringan.saluran.find(({ penyulangKey }) => penyulangKey === penyulang)?.penyulang ?? penyulang;

/** A result's items: the officer's own, and those that stand for its measurements. */
export const itemHasil = (items: readonly ItemTemuan[], pengukuran: HasilRutin['pengukuran']): ItemTemuan[] => [
  ...items.filter((item) => !pengukuran || !adalahItemUkur(item)),
  ...itemUkur(pengukuran),
];

/** What a result's findings are made of: one for vegetation, one for all else with the measurements. */
export function isiTemuan(state: State, sesi: SesiRutin, hasil: HasilRutin): IsiTemuan[] {
  return KLASIFIKASI.flatMap((klasifikasi) => {
    const vegetasi = klasifikasi === 'VEGETASI';
    const items = hasil.items.filter(({ kategori }) => (kategori.trim().toUpperCase() === 'VEGETASI') === vegetasi);
    if (hasil.kondisi === 'BAIK' || items.length === 0) return [];
    const { zona, segmen, latitude, longitude, objek, asetGarduId, kodeGardu } = hasil;
    return {
      id: fixedId('temuan', hasil.id, klasifikasi),
      klasifikasi,
      objek,
      asetGarduId,
      kodeGardu,
      up3: sesi.up3,
      ulp: sesi.ulp,
      penyulang: namaPenyulang(state, hasil),
      zona,
      segmen,
      latitude,
      longitude,
      deskripsi: hasil.catatan,
      tanggalTemuan: sesi.tanggalInspeksi,
      items,
      ...fotoTemuan(hasil),
      pengukuran: vegetasi ? undefined : (hasil.pengukuran ?? undefined),
      inspeksi: sesi,
      inspeksiHasilId: hasil.id,
    };
  });
}

const fotoTemuan = ({ fotoUrl, fotoEvidenUrls }: HasilRutin) => ({
  fotoUrls: fotoUrl ? [fotoUrl] : [],
  fotoEvidenUrls,
});

/** The findings show the photos of their result. */
export function bagikanFoto(state: State, rekaman: BarisLaporan) {
  const hasil = rekaman as HasilRutin;
  for (const temuan of temuanHasil({ state }, new Set([hasil.id]))) Object.assign(temuan, fotoTemuan(hasil));
}

function perbaruiTemuanHasil(
  call: Omit<Change<unknown>, 'payload'>,
  sesi: SesiRutin,
  { hasil, semula }: { hasil: HasilRutin; semula?: IsiTemuan[] },
) {
  const { state, user } = call;
  const temuan = { lama: temuanHasil(call, new Set([hasil.id])), semula, baru: isiTemuan(state, sesi, hasil) };
  perbaruiTemuan(state, temuan, { oleh: user, saat: call.now(), dicatat: call.clientActionAt });
}

/** The officer's choice, unless a measurement says otherwise. */
const kondisiDari = (kondisi: 'BAIK' | 'TEMUAN', pengukuran: HasilRutin['pengukuran']) =>
  pengukuran ? (pengukuran.some(({ tingkat }) => tingkat !== 'NORMAL') ? 'TEMUAN' : 'BAIK') : kondisi;

function bukaHasil(call: Pemanggil, id: string, alasan?: string | null) {
  const hasil = found(call.state.hasilInspeksiRutin.get(id), 'Hasil inspeksi');
  return { hasil, ...bukaUntukDiubah(call, hasil.inspeksiId, alasan) };
}

/** Whether a segment is one of the master list's. */
const terdaftar = ({ state }: Pemanggil, dicari: Pick<HasilRutin, 'zona' | 'segmen'>) =>
  state.segmen.some(({ segmen, zona }) => segmen === dicari.segmen && zona === dicari.zona);

const kodeGardu = ({ state }: Pemanggil, id: string | null | undefined) =>
  id ? (state.gardu.get(id)?.kodeGardu ?? null) : null;

/** The photos of a list that a correction keeps, and those that it brings for the same list and that are there already. */
function fotoTetap(lama: readonly string[], disimpan: readonly string[] | undefined, dibawa: Koreksi['fotoRefs'] = []) {
  if (!disimpan) return [...lama];
  const alamat = disimpan.map(alamatTersimpan);
  return lama.filter((url) => alamat.includes(url) || dibawa.some(({ hash }) => url.includes(hash)));
}

function koreksi(call: Pemanggil, hasil: HasilRutin, isi: Koreksi) {
  const { segmen, kondisi = hasil.kondisi, items = hasil.items, latitude, longitude, fotoUkurUrls } = isi;
  const diambil = temuanHasil(call, new Set([hasil.id])).some(ditangani);
  const tiang = isi.tiangId !== undefined && { tiangId: isi.tiangId, kodeTiang: isi.kodeTiang ?? null };
  const titik = latitude !== undefined && longitude !== undefined && { latitude, longitude };
  // Whoever is on the way to a finding must find it where it was.
  if (!diambil) {
    const tempat = { ...segmen, penyulang: segmen.penyulang || null, segmenTerdaftar: terdaftar(call, segmen) };
    Object.assign(hasil, tempat, tiang, titik);
  }
  if (isi.objek) {
    Object.assign(hasil, { objek: isi.objek, asetGarduId: isi.asetGarduId ?? null });
    hasil.kodeGardu = kodeGardu(call, isi.asetGarduId);
  }
  if (isi.pengukuran !== undefined) {
    hasil.pengukuran = isi.pengukuran && nilaiPengukuran(isi.pengukuran, hasil.pengukuran ?? []).pengukuran;
  }
  for (const satu of hasil.pengukuran ?? []) {
    const dibawa = isi.fotoRefs?.filter(({ group }) => pengukuranFoto([satu], group));
    satu.fotoUrls = fotoTetap(satu.fotoUrls, fotoUkurUrls?.[satu.alat], dibawa);
  }
  const eviden = isi.fotoRefs?.filter(({ group }) => group === 'eviden');
  hasil.fotoEvidenUrls = fotoTetap(hasil.fotoEvidenUrls, isi.evidenUrls, eviden);
  hasil.catatan = isi.catatan;
  hasil.kondisi = kondisiDari(kondisi, hasil.pengukuran);
  hasil.items = hasil.kondisi === 'BAIK' ? [] : itemHasil(items, hasil.pengukuran);
  hasil.diambilAt = isi.diambilAt ?? hasil.diambilAt;
}

export const tulisHasil: Feature = [
  mutation('inspeksi_rutin.hasil', { payload: hasilSchema, roles: PEMBUAT }, ({ payload, ...call }) => {
    const { inspeksiId, alasan, hasil: isi } = payload;
    const { state, user, resourceId, clientActionAt } = call;
    if (isi.id !== resourceId) throw tolak('Id hasil tidak cocok');
    if (state.hasilInspeksiRutin.has(isi.id)) throw tolak('Hasil ini sudah ada');
    const { sesi, milikSendiri } = bukaUntukDiubah(call, inspeksiId, alasan);
    if (milikSendiri && statusKini(sesi, clientActionAt) !== 'AKTIF') throw tolak('Sesi ini sudah tidak berjalan');
    if (sesi.status === 'DIBATALKAN') throw tolak('Sesi ini sudah dibatalkan');
    const umur = selisihHari(tanggalWita(clientActionAt), sesi.tanggalInspeksi);
    if (!milikSendiri && sesi.sumber === 'WEB' && umur > MUNDUR_HARI)
      throw tolak('Sesi susulan ini sudah terlalu lama');
    if (isi.pengukuran && sesi.tier !== 2) throw tolak('Sesi ini tidak membawa alat ukur');
    periksaGardu(call, isi.asetGarduId, { rekaman: sesi });

    const pengukuran = isi.pengukuran ? nilaiPengukuran(isi.pengukuran).pengukuran : null;
    const hasil: HasilRutin = {
      ...isi,
      inspeksiId,
      items: itemHasil(isi.items, pengukuran),
      kondisi: kondisiDari(isi.kondisi, pengukuran),
      segmenTerdaftar: terdaftar(call, isi),
      jarakTiangM: null,
      objek: isi.objek ?? 'JARINGAN',
      asetGarduId: isi.asetGarduId ?? null,
      kodeGardu: kodeGardu(call, isi.asetGarduId),
      diambilAt: isi.diambilAt ?? null,
      pengukuran,
      fotoUrl: null,
      fotoEvidenUrls: [],
      up3: sesi.up3,
      ulp: sesi.ulp,
      createdBy: user.id,
    };
    sesi.hasil.push(hasil);
    state.hasilInspeksiRutin.set(hasil.id, hasil);
    sesi.updatedAt = iso(call.now());
    perbaruiTemuanHasil(call, sesi, { hasil });
  }),

  mutation('inspeksi_rutin.hasil_koreksi', { payload: koreksiSchema, roles: PEMBUAT }, ({ payload, ...call }) => {
    const { hasil, sesi } = bukaHasil(call, payload.hasilId, payload.alasan);
    if (sesi.status === 'DIBATALKAN') throw tolak('Sesi ini sudah dibatalkan');
    periksaGardu(call, payload.asetGarduId, { lama: hasil.asetGarduId, rekaman: sesi });
    const semula = isiTemuan(call.state, sesi, hasil);
    koreksi(call, hasil, payload);
    sesi.updatedAt = iso(call.now());
    perbaruiTemuanHasil(call, sesi, { hasil, semula });
  }),

  mutation('inspeksi_rutin.hasil_hapus', { payload: hasilHapusSchema, roles: PEMBUAT }, ({ payload, ...call }) => {
    const { hasil, sesi } = bukaHasil(call, payload.hasilId);
    if (sesi.status === 'DIBATALKAN') throw tolak('Sesi ini sudah dibatalkan');
    // A result that was corrected to good keeps its cancelled finding, which its phone may not know of.
    const temuan = temuanHasil(call, new Set([hasil.id]));
    if (temuan.some(({ status }) => status !== 'CANCELLED')) throw tolak('Hasil ini punya temuan');
    sesi.hasil = sesi.hasil.filter((satu) => satu !== hasil);
    call.state.hasilInspeksiRutin.delete(hasil.id);
    sesi.updatedAt = iso(call.now());
  }),
];
