import { paramText, type RouteParams } from '@/shared/form/opening';
import { isLocalUri } from '@/shared/foto-queue/validasi';

import { kuasaSesiLainHp, hakKelolaSesiHp } from '../aturan/hak';
import { urutanBerikut } from '../aturan/sesi';
import type { HasilSusulan } from '../aturan/susulan';
import { sudahDitindaklanjuti } from '../aturan/temuan';
import { ALAT_TIER2, GRUP_FOTO_ALAT, rapikanAlat, tierDari, type AlatTier2 } from '../aturan/ukur';
import type { DrafSusulan } from '../data/draf-susulan';
import { tierSesi, type HasilInspeksi, type SesiInspeksi, type Tier } from '../rekaman';
import type { DetailSesiServer } from '../rekaman-server';

type Teks = string | null;

/** What the form was asked for by its address. */
export interface ParamHasil {
  jenis: 'koreksi' | 'susulan' | 'tambahan' | 'baru';
  tier: '1' | '2' | undefined;
  /** The session of a correction or an addition. */
  sesi: string;
  /** The result to correct, be it in that session or in the late entry's draft. Empty for a new one. */
  hasil: string;
  denganAlasan: boolean;
}

/** A link may hold anything. Of several kinds the first in this order counts. */
export function bacaParamHasil(params: RouteParams): ParamHasil {
  const ya = (nama: string) => paramText(params[nama]) === '1';
  const koreksi = paramText(params.koreksi);
  const jenis = koreksi ? 'koreksi' : ya('susulan') ? 'susulan' : ya('tambah') ? 'tambahan' : 'baru';
  return {
    jenis,
    tier: (['1', '2'] as const).find((tier) => tier === paramText(params.tier)),
    sesi: paramText(params.sesi),
    hasil: jenis === 'susulan' ? paramText(params.ubah) : koreksi,
    denganAlasan: ya('alasan'),
  };
}

/** The session that a result belongs to. Of a late entry, the draft. */
interface SesiHasil {
  sesiId: string;
  tier: Tier;
  /** The instruments to choose from; none on tier 1. */
  alat: readonly AlatTier2[];
  up3: Teks;
  ulp: Teks;
  penyulangTujuan: Teks;
}

/** Photos that a result has already, by their addresses on the server or on this phone. */
interface FotoTersimpan {
  alamat: readonly string[];
  /** The photos can't be removed: the phone can't be sure to know all of them. */
  terkunci: boolean;
}

export interface FotoUkurTersimpan {
  foto: Readonly<Record<AlatTier2, readonly string[]>>;
  terkunci: boolean;
}

/** The hashes of photos whose addresses are files on this phone. */
type HashFoto = Readonly<Partial<Record<string, string>>>;

/** What the open form records. It stays the same until the form closes, whatever happens to the session meanwhile. */
export type Sasaran = SesiHasil &
  (
    | { jenis: 'baru'; asal: null }
    | {
        jenis: 'tambahan';
        asal: null;
        idLaporan: Teks;
        pemilik: Teks;
        /** Behind the results that the server has. */
        urutan: number;
      }
    | {
        jenis: 'koreksi';
        asal: HasilInspeksi;
        /** The phone's own copy of the result. */
        diHp: HasilInspeksi | null;
        denganAlasan: boolean;
        eviden: FotoTersimpan;
        ukur: FotoUkurTersimpan | null;
        hashFoto: HashFoto;
      }
    | { jenis: 'susulan'; asal: HasilSusulan | null; urutan: number }
  );

/** Takes the form's place when there is nothing to record. */
export interface HalamanHasil {
  jenis: 'halaman';
  pesan: string;
  /** The form can be opened once the phone's changes are sent. */
  menunggu?: boolean;
}

const halaman = (pesan: string): HalamanHasil => ({ jenis: 'halaman', pesan });

const TIDAK_BERHAK = 'Akun ini tidak berhak mengubah sesi ini.';

const takDitemukan = (apa: string, online: boolean) =>
  `${apa} tidak ditemukan${online ? '' : ' di HP ini — buka lagi saat online'}.`;

/** An older session of tier 2 may not say which instruments it took along. */
function alatSesi(tier: Tier, alat: readonly string[] | undefined): readonly AlatTier2[] {
  const dibawa = rapikanAlat(alat);
  return tier === 1 ? [] : dibawa.length > 0 ? dibawa : ALAT_TIER2;
}

function sesiHasil(sesi: SesiInspeksi | DetailSesiServer['inspeksi']): SesiHasil {
  const { id, up3, ulp, penyulangTujuan, alat } = sesi;
  const tier = tierSesi(sesi);
  return { sesiId: id, tier, alat: alatSesi(tier, alat), up3, ulp, penyulangTujuan };
}

export function sasaranBaru(aktif: SesiInspeksi | null, tier: ParamHasil['tier']): Sasaran | HalamanHasil {
  if (aktif) return { ...sesiHasil(aktif), jenis: 'baru', asal: null };
  const pesan = `Tidak ada sesi inspeksi aktif. Mulai sesi dulu dari halaman Inspeksi Tier ${tierDari(tier)}.`;
  return halaman(pesan);
}

export function sasaranSusulan(draft: DrafSusulan | null, hasilId: string): Sasaran | HalamanHasil {
  if (!draft) return halaman('Draf susulan tidak ditemukan — buka lagi Catat susulan.');
  const asal = draft.hasil.find(({ id }) => id === hasilId) ?? null;
  if (hasilId && !asal) return halaman('Hasil tidak ditemukan di draf susulan.');
  return {
    jenis: 'susulan',
    asal,
    urutan: asal?.urutan ?? draft.hasil.length,
    sesiId: draft.id,
    tier: 1,
    alat: [],
    up3: draft.up3 ?? null,
    ulp: draft.ulp ?? null,
    penyulangTujuan: draft.penyulangTujuan ?? null,
  };
}

/** What is known of a session that the form was opened for by its id. */
export interface SesiTerbaca {
  /** The patrol as it is now. */
  sesi: DetailSesiServer | null;
  /** The server has answered just now. */
  segar: boolean;
  /** The phone's own copy. */
  lokal: SesiInspeksi | null;
  online: boolean;
  hariIni: string;
  user: { id: string; role: string } | null;
}

function kuasa({ status, createdBy }: DetailSesiServer['inspeksi'], user: SesiTerbaca['user']) {
  const milikSendiri = !!user && createdBy === user.id;
  return { status, milikSendiri, hak: hakKelolaSesiHp({ status, milikSendiri, role: user?.role }) };
}

export function sasaranTambahan({ sesi, online, hariIni, user }: SesiTerbaca): Sasaran | HalamanHasil {
  if (!sesi) return halaman(takDitemukan('Sesi', online));
  const { inspeksi, hasil } = sesi;
  const { tanggalInspeksi, sumber, objek, idLaporan, createdByName } = inspeksi;
  if (!kuasaSesiLainHp({ ...kuasa(inspeksi, user), tanggalInspeksi, sumber, objek, hariIni }).tambahHasil) {
    return halaman(TIDAK_BERHAK);
  }
  return {
    ...sesiHasil(inspeksi),
    jenis: 'tambahan',
    asal: null,
    idLaporan,
    pemilik: createdByName,
    urutan: urutanBerikut(hasil),
  };
}

/** What the queues hold of a result, as it was before the server was asked. */
export interface AntreanHasil {
  /** The server has yet to take the result, or a correction of it. */
  menunggu: boolean;
  /** The server has refused the result itself, so all of it is on this phone. */
  ditolak: boolean;
  /** The server has refused a correction of it. The next one begins with what that held. */
  koreksiDitolak: boolean;
  /** Photos that the server doesn't have. */
  foto: readonly { group: string; localPath: string }[];
  hashFoto?: HashFoto;
}

interface KoreksiDiminta extends Pick<ParamHasil, 'hasil' | 'denganAlasan'> {
  antrean: AntreanHasil;
}

/** A correction sends all fields, so it begins from the result as it is now. */
export function sasaranKoreksi(
  { sesi, segar, lokal: sesiHp, online, user }: SesiTerbaca,
  { hasil: hasilId, denganAlasan, antrean }: KoreksiDiminta,
): Sasaran | HalamanHasil {
  const cari = (dari: { hasil: readonly HasilInspeksi[] } | null) =>
    dari?.hasil.find(({ id }) => id === hasilId) ?? null;
  const lokal = cari(sesiHp);
  const { menunggu, ditolak, koreksiDitolak } = antrean;
  // What waits of another officer's result is on no copy of this phone.
  if (menunggu && !lokal) return { ...halaman('Perubahan menunggu terkirim.'), menunggu };
  const asal = cari(sesi);
  if (!asal || !sesi) return halaman(takDitemukan('Hasil', online));
  if (!kuasa(sesi.inspeksi, user).hak) return halaman(TIDAK_BERHAK);
  const dariHp = menunggu || ditolak || koreksiDitolak || (!segar && lokal !== null);

  const fotoDiHp = (grup: string) =>
    antrean.foto.filter(({ group }) => group === grup).map(({ localPath }) => localPath);
  const diHp = fotoDiHp('eviden');
  // The result's own photo goes after the result, so the server may lack it or have the one before.
  const fotoUri = fotoDiHp('foto').at(-1);
  const diServer = asal.temuan.flatMap(({ fotoEvidenUrls = [] }) => fotoEvidenUrls);
  return {
    ...sesiHasil(sesi.inspeksi),
    jenis: 'koreksi',
    asal: fotoUri ? { ...asal, fotoUri, fotoUrl: null } : asal,
    diHp: lokal,
    denganAlasan,
    eviden: {
      // Both findings of a result name the same photos.
      alamat: [...new Set([...diServer, ...diHp])],
      terkunci: asal.kondisi === 'TEMUAN' && !ditolak && (!segar || dariHp || diHp.length > 0),
    },
    ukur: fotoUkurDasar(dariHp ? null : asal, lokal, antrean.foto),
    hashFoto: antrean.hashFoto ?? {},
  };
}

/** The photos of a stored measurement, from whichever copy knows more of them. Null without a measurement. */
export function fotoUkurDasar(
  server: HasilInspeksi | null,
  lokal: HasilInspeksi | null,
  antrean: AntreanHasil['foto'],
): FotoUkurTersimpan | null {
  const sumber = server?.pengukuran?.length ? server : lokal;
  if (!sumber?.pengukuran?.length) return null;
  const foto = { THERMOVISION: [] as readonly string[], PD: [] as readonly string[] };
  for (const { alat, fotoUrls } of sumber.pengukuran) {
    const antre = antrean.filter(({ group }) => group === GRUP_FOTO_ALAT[alat]).map(({ localPath }) => localPath);
    const diHp = sumber === lokal ? (lokal.fotoUkurUris?.[alat] ?? []) : [];
    const lengkap = sumber === server || (fotoUrls.length > 0 && fotoUrls.length >= diHp.length);
    foto[alat] = lengkap ? [...new Set([...fotoUrls, ...antre])] : diHp;
  }
  return { foto, terkunci: Object.values(foto).flat().some(isLocalUri) };
}

/** The finding that somebody has taken up. Whoever is on the way to it must find it where it was. */
export const temuanPengunci = ({ jenis, asal }: Sasaran) =>
  jenis === 'koreksi' ? asal.temuan.find(sudahDitindaklanjuti) : undefined;

/** The server takes no result for another officer's session without a reason. */
export const perluAlasan = (sasaran: Sasaran): boolean =>
  sasaran.jenis === 'tambahan' || (sasaran.jenis === 'koreksi' && sasaran.denganAlasan);
