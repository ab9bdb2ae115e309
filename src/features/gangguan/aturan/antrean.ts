import type { PendingFoto } from '@/shared/foto-queue/queue/hitung';
import type { FotoDariHp, MutasiAntre } from '@/shared/laporan/antrean-rekaman';
import { sudahTermuat } from '@/shared/laporan/lapisan';
import { READ_AT } from '@/shared/offline/merge-pending';
import type { PlainObject } from '@/shared/util/json';
import { angkaAtauNull, objekAtauKosong } from '@/shared/util/nilai';
import { teksBersih } from '@/shared/util/teks';
import { tanpaYangDilepas } from '@/shared/versi/foto-dilepas';

import { bacaBarisServer, type BarisGangguan, type KategoriGangguan, type KirimGangguan } from '../rekaman';
import {
  bakukanIndikasi,
  FASA_ARUS_GANGGUAN,
  GRUP_FOTO_GANGGUAN,
  TIPE_MUTASI_GANGGUAN,
  type GrupFotoGangguan,
  saatDari,
} from './dasar';

type KategoriPerId = ReadonlyMap<string, KategoriGangguan>;

interface Pembaca {
  id?: string;
  name?: string;
  /** When the rows were read, by the phone's clock. Without it, the server's clock is compared with the phone's. */
  dibaca?: number | null;
}

const rapi = (nilai: unknown) => teksBersih(nilai) ?? '';

function isoDari(nilai: unknown): string | null {
  const saat = typeof nilai === 'string' ? saatDari(nilai) : NaN;
  return Number.isNaN(saat) ? null : new Date(saat).toISOString();
}

const kolomKategori = (kategori: KategoriGangguan | undefined) =>
  kategori && { kategoriKode: kategori.kode, kategoriNama: kategori.nama };

const gagal = ({ status }: MutasiAntre) => status === 'failed_permanent';

const tanda = (mutasi: MutasiAntre, aksi: KirimGangguan['aksi']): KirimGangguan =>
  gagal(mutasi) ? { keadaan: 'gagal', aksi, pesan: mutasi.lastError } : { keadaan: 'antre', aksi, pesan: null };

/** The outage after a change. A field that the change doesn't name stays. */
export function terapkanPerubahan(
  baris: BarisGangguan,
  perubahan: PlainObject,
  kategori: KategoriPerId,
): BarisGangguan {
  const baru: BarisGangguan = { ...baris };
  const ada = (medan: string) => Object.hasOwn(perubahan, medan);
  baru.waktuKejadian = isoDari(perubahan.waktuKejadian) ?? baris.waktuKejadian;
  for (const medan of ['up3', 'ulp', 'penyulang'] as const) {
    const nilai = perubahan[medan];
    if (typeof nilai === 'string') baru[medan] = nilai.trim();
  }
  if (ada('zona')) baru.zona = rapi(perubahan.zona).toUpperCase();
  if (ada('segmen')) baru.segmen = rapi(perubahan.segmen);
  for (const medan of ['latitude', 'longitude', ...FASA_ARUS_GANGGUAN.map((fasa) => `arus${fasa}` as const)] as const) {
    if (ada(medan)) baru[medan] = angkaAtauNull(perubahan[medan]);
  }
  for (const medan of ['rincianSebab', 'deskripsi'] as const) {
    if (ada(medan)) baru[medan] = teksBersih(perubahan[medan]);
  }
  const { kategoriId, indikasi } = perubahan;
  if (typeof kategoriId === 'string') Object.assign(baru, { kategoriId }, kolomKategori(kategori.get(kategoriId)));
  if (Array.isArray(indikasi)) baru.indikasi = bakukanIndikasi(indikasi);
  return baru;
}

function barisBaru(
  mutasi: MutasiAntre,
  { isi, id }: { isi: PlainObject; id: string },
  kategori: KategoriPerId,
  saya: Pembaca,
) {
  const saat = new Date(mutasi.clientActionAt).toISOString();
  const kosong = bacaBarisServer({ id, waktuKejadian: saat, createdBy: saya.id, createdByName: saya.name })!;
  return terapkanPerubahan({ ...kosong, kirim: tanda(mutasi, 'catat'), lokal: true }, isi, kategori);
}

/** Nothing that follows hides why an outage or a change of it was refused. */
const tandaBerikut = (baris: BarisGangguan, mutasi: MutasiAntre, aksi: KirimGangguan['aksi']) => {
  const ditolak = baris.kirim?.keadaan === 'gagal';
  return ditolak && (!gagal(mutasi) || baris.kirim?.aksi === 'catat') ? baris.kirim : tanda(mutasi, aksi);
};

function denganMutasi(baris: BarisGangguan, mutasi: MutasiAntre, isi: PlainObject, kategori: KategoriPerId) {
  if (mutasi.type === TIPE_MUTASI_GANGGUAN.ubah) {
    const kirim = tandaBerikut(baris, mutasi, 'ubah');
    if (gagal(mutasi)) return { ...baris, kirim };
    const seen = objekAtauKosong(mutasi.seen);
    const foto = (kini: readonly string[], nama: 'evidenUrls' | 'tindakLanjutUrls') =>
      tanpaYangDilepas(kini, { seen: seen[nama], kept: isi[nama] });
    return {
      ...terapkanPerubahan(baris, objekAtauKosong(isi.perubahan), kategori),
      fotoEvidenUrls: foto(baris.fotoEvidenUrls, 'evidenUrls'),
      fotoTindakLanjutUrls: foto(baris.fotoTindakLanjutUrls, 'tindakLanjutUrls'),
      kirim,
    };
  }
  if (mutasi.type !== TIPE_MUTASI_GANGGUAN.batal) return baris;
  const kirim = tandaBerikut(baris, mutasi, 'batal');
  if (gagal(mutasi)) return { ...baris, kirim };
  return { ...baris, status: 'DIBATALKAN' as const, alasanBatal: teksBersih(isi.alasan), kirim };
}

const dibuat = ({ createdAt }: BarisGangguan) => saatDari(createdAt) || 0;

/** The latest first, and of outages at one time the one that was recorded later. */
function terbaruDulu(rows: readonly BarisGangguan[]): BarisGangguan[] {
  return rows
    .map((row) => ({ row, waktu: saatDari(row.waktuKejadian) || 0 }))
    .sort((a, b) => b.waktu - a.waktu || dibuat(b.row) - dibuat(a.row))
    .map(({ row }) => row);
}

/** `sudahTermuat` for an outage. Not every reader knows when it was read: then only its own version can tell. */
function termuatDi(asli: BarisGangguan, { diterimaPada, clientActionAt }: MutasiAntre, dibaca?: number | null) {
  const pada = asli[READ_AT] ?? dibaca;
  if (typeof pada === 'number') return sudahTermuat(diterimaPada, pada);
  return diterimaPada !== null && saatDari(asli.updatedAt) >= clientActionAt;
}

/** The server's outages with what this phone has queued laid over them in the outbox's order, the latest outage first. */
export function terapkanAntrean(
  rows: readonly BarisGangguan[],
  antrean: readonly MutasiAntre[],
  semuaKategori: readonly KategoriGangguan[],
  saya: Pembaca = {},
): BarisGangguan[] {
  const kategori = new Map(semuaKategori.map((satu) => [satu.id, satu]));
  const diServer = new Map(rows.map((row) => [row.id, row]));
  const hasil = new Map(diServer);
  for (const [ke, mutasi] of antrean.entries()) {
    if (mutasi.status === 'dropped') continue;
    const payload = objekAtauKosong(mutasi.payload);
    if (mutasi.type === TIPE_MUTASI_GANGGUAN.catat) {
      const isi = objekAtauKosong(payload.gangguan);
      const id = typeof isi.id === 'string' ? isi.id : mutasi.resourceId;
      if (!diServer.has(id)) hasil.set(id, barisBaru(mutasi, { isi, id }, kategori, saya));
      continue;
    }
    const id = typeof payload.gangguanId === 'string' ? payload.gangguanId : mutasi.resourceId;
    const baris = hasil.get(id);
    const asli = diServer.get(id);
    // A row that holds a change also holds the accepted ones before it, even if the phone's clock was put back in between.
    const termuat =
      asli &&
      mutasi.diterimaPada !== null &&
      antrean.slice(ke).some((lain) => lain.resourceId === id && termuatDi(asli, lain, saya.dibaca));
    if (baris && !termuat) hasil.set(id, denganMutasi(baris, mutasi, payload, kategori));
  }
  return terbaruDulu([...hasil.values()]);
}

export type FotoAntreGangguan = Readonly<Record<GrupFotoGangguan, readonly FotoDariHp[]>>;

/** The photos of an outage that only this phone can show. */
export function pilahFotoAntre(foto: readonly PendingFoto[]): FotoAntreGangguan {
  const milik = (grup: GrupFotoGangguan) => foto.filter(({ group }) => group === grup);
  const [eviden, tindakLanjut] = GRUP_FOTO_GANGGUAN.map(milik) as [PendingFoto[], PendingFoto[]];
  return { eviden, tindak_lanjut: tindakLanjut };
}
