import { v7 as uuidv7 } from 'uuid';

import { withQueuedFotos } from '@/shared/foto-queue/queue/sisip';
import { log } from '@/shared/monitoring/log';
import { sisipkanTandaTerima } from '@/shared/sync/tanda-terima';
import { nowIsoUtc, todayWita } from '@/shared/util/wita';

import { itemTerpakai } from '../aturan/hasil';
import { catatanRapi, objekHasil, susunMutasiSusulan, type GarduHasil } from '../aturan/mutasi';
import { tambahRiwayat } from '../aturan/sesi';
import { periksaTanggalSusulan, periksaWilayahHasilSusulan, statusSusulanLokal } from '../aturan/susulan';
import { rapikanTujuan, type TujuanSesiTerencana } from '../aturan/tujuan-terencana';
import type { HasilInspeksi, ItemHasil, SesiInspeksi } from '../rekaman';
import { hashFoto, tempatFoto, untukAntrean, type FotoHasilSiap } from './foto';
import { simpanTindakan } from './simpan';

type DariForm =
  | 'kondisi'
  | 'penyulang'
  | 'zona'
  | 'segmen'
  | 'segmenTerdaftar'
  | 'tiangId'
  | 'kodeTiang'
  | 'latitude'
  | 'longitude'
  | 'catatan';

export interface HasilSusulanBaru extends Pick<HasilInspeksi, DariForm> {
  id?: string;
  items: readonly ItemHasil[];
  fotoUri?: string | null;
  evidenUris: readonly string[];
  gardu: GarduHasil;
  /** The ULP of the chosen segment. Absent when it was never known. */
  ulp?: string | null;
}

/** A whole patrol that is recorded after the fact. */
export interface Susulan extends TujuanSesiTerencana {
  userId: string;
  /** The draft's id, which becomes the session's. */
  sesiId?: string;
  up3: string;
  ulp: string;
  tanggalInspeksi: string;
  catatan: string | null;
  hasil: readonly HasilSusulanBaru[];
}

async function hashFotoSusulan({ segmen, kondisi, fotoUri, evidenUris }: HasilSusulanBaru): Promise<FotoHasilSiap> {
  const pesan = (nama: string) => `${nama} segmen ${segmen} gagal diproses — pilih ulang fotonya.`;
  const utama = fotoUri ? await hashFoto(fotoUri, pesan('Foto hasil')) : null;
  const eviden = [];
  for (const uri of kondisi === 'TEMUAN' ? evidenUris : []) eviden.push(await hashFoto(uri, pesan('Foto eviden')));
  return { utama, eviden, ukur: {} };
}

type HasilSiap = HasilSusulanBaru & { id: string; foto: FotoHasilSiap };

function hasilLokal(hasil: HasilSiap, urutan: number, dicatatAt: string): HasilInspeksi {
  const { id, kondisi, penyulang, zona, segmenTerdaftar, tiangId, kodeTiang, latitude, longitude, foto } = hasil;
  return {
    id,
    urutan,
    kondisi,
    penyulang,
    zona,
    segmen: hasil.segmen.trim(),
    segmenTerdaftar,
    tiangId,
    kodeTiang,
    jarakTiangM: null,
    latitude,
    longitude,
    catatan: catatanRapi(hasil.catatan),
    items: itemTerpakai(kondisi, hasil.items),
    diambilAt: dicatatAt,
    fotoUri: foto.utama?.uri ?? null,
    fotoUrl: null,
    temuan: [],
    evidenUris: foto.eviden.map(({ uri }) => uri),
    ...objekHasil(hasil.gardu),
  };
}

/** Records a past patrol in one step. A draft is saved only once, whatever happens to it afterwards. */
export async function catatSusulan(isian: Susulan): Promise<SesiInspeksi> {
  const { userId, up3, ulp, tanggalInspeksi } = isian;
  const hariIni = todayWita();
  const pesan =
    periksaTanggalSusulan(tanggalInspeksi, hariIni) ??
    (isian.hasil.length === 0 ? 'Tambahkan paling sedikit satu hasil.' : null) ??
    periksaWilayahHasilSusulan({ ulp }, isian.hasil);
  if (pesan) throw new Error(pesan);

  const hasil: HasilSiap[] = [];
  for (const satu of isian.hasil) {
    hasil.push({ ...satu, id: satu.id ?? uuidv7(), foto: await hashFotoSusulan(satu) });
  }

  const id = isian.sesiId ?? uuidv7();
  const dicatatAt = nowIsoUtc();
  const catatan = catatanRapi(isian.catatan);
  const tujuan = rapikanTujuan(isian);
  const baru: SesiInspeksi = {
    id,
    userId,
    idLaporan: null,
    status: statusSusulanLokal(tanggalInspeksi, hariIni),
    sumber: 'WEB',
    up3,
    ulp,
    tanggalInspeksi,
    mulaiAt: dicatatAt,
    selesaiAt: dicatatAt,
    ...tujuan,
    catatan,
    hasil: hasil.map((satu, urutan) => hasilLokal(satu, urutan, dicatatAt)),
  };
  const mutasi = susunMutasiSusulan({
    ...tujuan,
    sesiId: id,
    up3,
    ulp,
    tanggalInspeksi,
    catatan,
    dicatatAt,
    hasil: hasil.map(({ foto, gardu, ...satu }) => ({
      ...satu,
      fotoHash: foto.utama?.hash ?? null,
      evidenHashes: foto.eviden.map(({ hash }) => hash),
      asetGarduId: gardu?.id ?? null,
    })),
  });

  const sesi = await simpanTindakan(userId, (sesiHp) => ({
    fotos: hasil.flatMap((satu) => untukAntrean(satu.id, tempatFoto(satu.foto), satu)),
    async tulis({ tx, antre, fotos }) {
      await sisipkanTandaTerima(tx, { laporanId: id, draftId: id });
      for (const satu of mutasi) await antre(satu);
      const tersimpan = withQueuedFotos(baru, fotos);
      return { sesi: tambahRiwayat(sesiHp, tersimpan), hasil: tersimpan };
    },
  }));
  log.info('[inspeksi-rutin] susulan mengantre', { id, hasil: hasil.length, tanggal: tanggalInspeksi });
  return sesi;
}
