import { isNewPhoto, photosAt, type FormPhoto } from '@/shared/form/photos';
import type { Koordinat } from '@/shared/geo/koordinat';
import { requireUserId } from '@/shared/mutation-queue/queue/enqueue';
import { getLastAddedPlace } from '@/shared/mutation-queue/queue/patroli';
import { logOcrTelemetry } from '@/shared/ocr/telemetry';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { jalankanAksi } from '@/shared/ui/jalankan-aksi';
import { nowIsoUtc } from '@/shared/util/wita';

import { periksaHasil } from '../aturan/hasil';
import { catatanRapi, type GarduHasil } from '../aturan/mutasi';
import { fotoBaruTerpilih, nilaiUkurDari, ukurDariNilai } from '../aturan/nilai-ukur';
import { cariSesi } from '../aturan/sesi';
import type { HasilSusulan } from '../aturan/susulan';
import { urutkanTiangTerdekat } from '../aturan/terdekat';
import { rapikanAlat } from '../aturan/ukur';
import { useSusulanDraft } from '../data/draf-susulan';
import { sesiMilik } from '../data/sesi';
import { tambahHasil, type HasilBaru } from '../kirim/hasil';
import { lanjutkanSesi } from '../kirim/kelola';
import { koreksiHasil } from '../kirim/koreksi';
import { semulaKoreksi, type BagianHasil } from '../kirim/koreksi-di-server';
import type { KoreksiHasil } from '../kirim/koreksi-muatan';
import type { PemilikIsian } from '../kirim/simpan';
import type { HasilInspeksi, ItemHasil, SesiInspeksi } from '../rekaman';
import {
  berukur,
  fotoOpsional,
  fotoUtama,
  fotoUtamaBaru,
  kondisiHasil,
  lokasiTerkunci,
  nilaiUkurHasil,
  terisi,
  titikAkhirSusulan,
  ukurTersimpan,
  type IsianHasil,
} from './isian';
import { perluAlasan, type Sasaran } from './sasaran';
import { jalurDari, segmenDisimpan, segmenMilik } from './tempat';
import { titikSusulan } from './titik';

export const MODUL_TELEMETRI = 'inspeksi-rutin/susulan';

type Milik<Jenis extends Sasaran['jenis']> = Extract<Sasaran, { jenis: Jenis }>;

/** Whatever the check lets through, a result without one of its parts is never stored. */
function ada<Isi>(isi: Isi | null | undefined): Isi {
  if (isi === null || isi === undefined) throw new Error('Isian belum lengkap.');
  return isi;
}

/** A quantity is cut off at its first whole number. */
function itemsKirim(isian: IsianHasil): ItemHasil[] {
  if (kondisiHasil(isian) !== 'TEMUAN') return [];
  return isian.items.filter(terisi).map(({ masterTemuanId, kategori, jenis, prioritas, jumlah }) => {
    const angka = parseInt(jumlah, 10);
    return {
      masterTemuanId,
      kategori: kategori.trim(),
      jenis: jenis.trim() || null,
      prioritas: prioritas.trim() || null,
      jumlah: angka >= 0 ? angka : null,
    };
  });
}

const alamatBaru = (foto: readonly FormPhoto[]) => foto.filter(isNewPhoto).map(({ uri }) => uri);

const evidenBaru = (isian: IsianHasil): string[] =>
  kondisiHasil(isian) === 'TEMUAN' ? alamatBaru(photosAt(isian, 'eviden')) : [];

const garduKirim = ({ objek, gardu }: IsianHasil): GarduHasil =>
  objek === 'GARDU' && gardu ? { id: gardu.id, kodeGardu: gardu.kodeGardu } : null;

type TiangHasil = Pick<HasilInspeksi, 'tiangId' | 'kodeTiang' | 'jarakTiangM'>;

function tiangKirim({ tiang, titik }: IsianHasil): TiangHasil {
  if (!tiang) return { tiangId: null, kodeTiang: null, jarakTiangM: null };
  const { tiangId, kodeTiang } = tiang;
  return { tiangId, kodeTiang, jarakTiangM: urutkanTiangTerdekat(titik.lokasi, [tiang])[0]!.jarakMeter };
}

const fotoUkurBaru = (isian: IsianHasil) =>
  Object.fromEntries(
    Object.entries(fotoBaruTerpilih(nilaiUkurHasil(isian))).map(([alat, foto]) => [alat, foto.map(({ uri }) => uri)]),
  );

const waktuFoto = (foto: { stampedAt: number }) => nowIsoUtc(foto.stampedAt);

/** A point that is recorded in a session, be it the user's own or another officer's. */
function isiTambah(isian: IsianHasil, id: string): Omit<HasilBaru, 'sesiLain'> {
  const { sasaran, catatan, ambang } = isian;
  const foto = ada(fotoUtamaBaru(isian));
  const { latitude, longitude } = ada(isian.titik.lokasi);
  const { penyulang, zona, segmen, terdaftar } = segmenDisimpan(ada(isian.segmen));
  return {
    id,
    sesiId: sasaran.sesiId,
    kondisi: ada(kondisiHasil(isian)),
    penyulang,
    zona,
    segmen,
    segmenTerdaftar: terdaftar,
    ...tiangKirim(isian),
    latitude,
    longitude,
    catatan: catatanRapi(catatan),
    items: itemsKirim(isian),
    fotoUri: foto.uri,
    evidenUris: evidenBaru(isian),
    diambilAt: waktuFoto(foto),
    gardu: garduKirim(isian),
    ...(berukur(isian) && {
      pengukuran: ukurDariNilai(nilaiUkurHasil(isian), ambang),
      fotoUkurUris: fotoUkurBaru(isian),
      ambang,
    }),
  };
}

type BagianUkur = Pick<KoreksiHasil, 'pengukuran' | 'fotoUkurUrls' | 'fotoUkurBaru' | 'ambang'>;

/** The parts of the measurement that the correction changes. */
function koreksiUkur(isian: IsianHasil, { ukur }: Milik<'koreksi'>): BagianUkur {
  if (!berukur(isian)) return {};
  const { ambang } = isian;
  const tersimpan = ukurTersimpan(isian);
  const nilai = nilaiUkurHasil(isian);
  const pengukuran = ukurDariNilai(nilai, ambang, tersimpan);
  const semula = tersimpan && ukurDariNilai(nilaiUkurDari(tersimpan), ambang, tersimpan);
  const alat = rapikanAlat(nilai.alat);
  const dilepas = ukur && !ukur.terkunci && alat.some((satu) => nilai.fotoLama[satu].length !== ukur.foto[satu].length);
  return {
    ...(pengukuran && JSON.stringify(pengukuran) !== JSON.stringify(semula) && { pengukuran }),
    ...(dilepas && { fotoUkurUrls: Object.fromEntries(alat.map((satu) => [satu, nilai.fotoLama[satu]])) }),
    fotoUkurBaru: fotoUkurBaru(isian),
    ambang,
  };
}

type BagianEviden = Pick<KoreksiHasil, 'evidenUrls' | 'evidenBaruUris'>;

/** The list of kept photos replaces the server's, so it goes only when something changes, and never while it is locked. */
function koreksiEviden(isian: IsianHasil, { eviden }: Milik<'koreksi'>): BagianEviden {
  if (eviden.terkunci || kondisiHasil(isian) !== 'TEMUAN') return { evidenBaruUris: [] };
  const evidenBaruUris = evidenBaru(isian);
  const disimpan = photosAt(isian, 'eviden').flatMap((foto) => (isNewPhoto(foto) ? [] : foto.uri));
  const berubah = evidenBaruUris.length > 0 || disimpan.length !== eviden.alamat.length;
  return { evidenBaruUris, ...(berubah && { evidenUrls: disimpan }) };
}

type BagianTempat = Pick<KoreksiHasil, 'lokasiTetap' | 'segmen' | 'tiang' | 'lokasi' | 'gardu'>;

function koreksiTempat(isian: IsianHasil, { asal }: Milik<'koreksi'>): BagianTempat {
  if (lokasiTerkunci(isian)) {
    const { penyulang, zona, segmen } = asal;
    return { lokasiTetap: true, segmen: { penyulangKey: penyulang?.trim() || '-', penyulang, zona, segmen } };
  }
  const segmen = ada(isian.segmen);
  const { penyulang, zona, segmen: nama, terdaftar } = segmenDisimpan(segmen);
  const jalur = jalurDari(segmen);
  const { latitude, longitude }: Koordinat = ada(isian.titik.lokasi);
  const gardu = garduKirim(isian);
  const garduLama = asal.objek === 'GARDU' ? asal.asetGarduId : null;
  // The poles may not be on the phone. The stored one then stays, as long as the segment does.
  const tiangTetap = !isian.tiang && segmenMilik(asal, segmen);
  return {
    segmen: jalur
      ? { penyulangKey: penyulang, penyulang: jalur.penyulang, zona, segmen: nama }
      : { penyulangKey: '', penyulang, zona, segmen: nama, terdaftar },
    lokasi: { latitude, longitude },
    ...(!tiangTetap && { tiang: tiangKirim(isian) }),
    ...((gardu?.id ?? null) !== garduLama && { gardu }),
  };
}

/** The parts of the result that the author hasn't changed. */
function bagianTetap(isian: IsianHasil, sasaran: Milik<'koreksi'>, { pengukuran }: BagianUkur): BagianHasil[] {
  const { asal } = sasaran;
  const { segmen, tiang, titik } = isian;
  const titikSama = (['latitude', 'longitude'] as const).every((sumbu) => titik.lokasi?.[sumbu] === asal[sumbu]);
  const tiangSama = !tiang || tiang.tiangId === asal.tiangId;
  const sama = {
    tempat: lokasiTerkunci(isian) || (!!segmen && segmenMilik(asal, segmen) && titikSama && tiangSama),
    temuan:
      pengukuran === undefined &&
      kondisiHasil(isian) === asal.kondisi &&
      JSON.stringify(itemsKirim(isian)) === JSON.stringify(itemsKirim({ ...isian, items: isian.itemsAwal })),
    catatan: catatanRapi(isian.catatan) === catatanRapi(asal.catatan),
  };
  return (Object.keys(sama) as BagianHasil[]).filter((bagian) => sama[bagian]);
}

export function isiKoreksi(isian: IsianHasil, sasaran: Milik<'koreksi'>): KoreksiHasil {
  const { catatan, alasan } = isian;
  const foto = fotoUtamaBaru(isian);
  const eviden = koreksiEviden(isian, sasaran);
  const ukur = koreksiUkur(isian, sasaran);
  const tetap = bagianTetap(isian, sasaran, ukur);
  return {
    sesiId: sasaran.sesiId,
    hasilId: sasaran.asal.id,
    ...koreksiTempat(isian, sasaran),
    catatan: catatanRapi(catatan),
    alasan: perluAlasan(sasaran) ? alasan.trim() : null,
    kondisi: ada(kondisiHasil(isian)),
    items: itemsKirim(isian),
    fotoBaru: foto ? { uri: foto.uri, diambilAt: waktuFoto(foto) } : null,
    ...eviden,
    ...ukur,
    saatDibuka: { hasil: sasaran.diHp, hashFoto: sasaran.hashFoto },
    dilihat: {
      tetap,
      semula: semulaKoreksi(sasaran.asal, tetap),
      ...(eviden.evidenUrls && { evidenUrls: sasaran.eviden.alamat }),
      ...(ukur.fotoUkurUrls && { fotoUkurUrls: sasaran.ukur!.foto }),
    },
  };
}

/** A result of a past patrol, as its draft keeps it. */
function isiSusulan(isian: IsianHasil, id: string, { asal, urutan }: Milik<'susulan'>): HasilSusulan {
  const { penyulang, zona, segmen, terdaftar, up3, ulp } = segmenDisimpan(ada(isian.segmen));
  const { latitude, longitude } = ada(titikAkhirSusulan(isian));
  const foto = fotoUtamaBaru(isian);
  const gardu = garduKirim(isian);
  return {
    id,
    urutan,
    kondisi: ada(kondisiHasil(isian)),
    penyulang,
    zona,
    segmen,
    segmenTerdaftar: terdaftar,
    ...tiangKirim(isian),
    jarakTiangM: null,
    latitude,
    longitude,
    catatan: catatanRapi(isian.catatan),
    items: itemsKirim(isian),
    diambilAt: asal?.diambilAt ?? nowIsoUtc(),
    fotoUri: foto?.uri ?? null,
    fotoUrl: null,
    temuan: [],
    evidenUris: evidenBaru(isian),
    objek: gardu ? 'GARDU' : 'JARINGAN',
    asetGarduId: gardu?.id ?? null,
    kodeGardu: gardu?.kodeGardu ?? null,
    up3Segmen: up3 || null,
    ulpSegmen: ulp || null,
    titik: titikSusulan(isian.titik.lokasi),
    fotoUkuran: foto && foto.width > 0 && foto.height > 0 ? { width: foto.width, height: foto.height } : null,
  };
}

function catatAsalTitik(isian: IsianHasil): void {
  const titik = titikAkhirSusulan(isian);
  const module = MODUL_TELEMETRI;
  if (titik?.sumber === 'EXIF') logOcrTelemetry({ event: 'exif_used', finalSource: 'EXIF', module });
  if (titik?.sumber === 'OCR') {
    const ocrConfidence = titik.keyakinan ?? undefined;
    logOcrTelemetry({ event: 'ocr_success_accepted', finalSource: 'OCR', ocrConfidence, module });
  }
  if (titik?.sumber === 'PETA') {
    const event = isian.titik.bacaan?.state === 'failed' ? 'ocr_failed_manual' : 'manual_pin';
    logOcrTelemetry({ event, finalSource: 'PIN', module });
  }
}

function periksaLagi(isian: IsianHasil): void {
  const pesan = periksaHasil({
    kondisi: kondisiHasil(isian),
    adaFoto: fotoUtama(isian) !== undefined || fotoOpsional(isian),
    latitude: isian.titik.lokasi?.latitude,
    longitude: isian.titik.lokasi?.longitude,
    segmen: isian.segmen && segmenDisimpan(isian.segmen).segmen,
    items: itemsKirim(isian),
    itemOpsional: berukur(isian),
  });
  if (pesan) throw new Error(pesan);
}

/** A team lead may have ended the session while the form was open. Whoever leaves the form to reopen it loses the input. */
function tawarkanBukaLagi(lokal: SesiInspeksi): void {
  const { userId } = lokal;
  const bukaLagi = () => lanjutkanSesi({ userId, lokal, server: null });
  showDialog('Sesi sudah diselesaikan', 'Hasil ini belum tersimpan. Buka lagi sesinya, lalu simpan lagi.', [
    { label: 'Batal', kind: 'cancel' },
    { label: 'Buka lagi sesi', onPress: () => void jalankanAksi(bukaLagi, 'Sesi gagal dilanjutkan') },
  ]);
}

/**
 * Stores what the form holds under the form's own id, for the officer who opened it. It needs no network, and rejects when
 * nothing was stored.
 */
export async function kirimHasil(isian: IsianHasil, id: string, pemilik: PemilikIsian = {}): Promise<void> {
  const { userId = requireUserId(), draftId } = pemilik;
  const { sasaran } = isian;
  if (sasaran.jenis === 'susulan') {
    const { asal, sesiId: draf } = sasaran;
    const semula = asal && { draf, hasil: asal, items: itemsKirim({ ...isian, items: isian.itemsAwal }) };
    await useSusulanDraft.getState().simpanHasil(isiSusulan(isian, id, sasaran), { userId, semula });
    return catatAsalTitik(isian);
  }
  if (!lokasiTerkunci(isian)) periksaLagi(isian);
  switch (sasaran.jenis) {
    case 'koreksi':
      return koreksiHasil(isiKoreksi(isian, sasaran), { userId, draftId });
    case 'tambahan': {
      const { sesiId, tier, urutan } = sasaran;
      // The server doesn't know yet of those that wait.
      const menunggu = await getLastAddedPlace(userId, sesiId);
      const sesiLain = { tier, urutan: Math.max(urutan, menunggu + 1), alasan: isian.alasan };
      await tambahHasil({ ...isiTambah(isian, id), sesiLain }, userId);
      return;
    }
    case 'baru': {
      // A session that was closed because its days were over runs on with this result.
      const sesi = cariSesi(await sesiMilik(userId), sasaran.sesiId);
      if (sesi?.status !== 'AKTIF' && sesi?.status !== 'DITUTUP_OTOMATIS') {
        if (sesi?.status === 'SELESAI') tawarkanBukaLagi(sesi);
        throw new Error('Sesi aktif sudah berakhir');
      }
      await tambahHasil(isiTambah(isian, id), userId);
      return;
    }
    default:
      return sasaran satisfies never;
  }
}
