import { markRemovedByEdit } from '@/shared/foto-queue/queue/edit';
import { idAntreanFotoLaporan } from '@/shared/foto-queue/queue/hitung';
import { withQueuedFotos } from '@/shared/foto-queue/queue/sisip';
import { log } from '@/shared/monitoring/log';
import { removeIfPending, requireUserId } from '@/shared/mutation-queue/queue/enqueue';
import { getPatrolRows } from '@/shared/mutation-queue/queue/patroli';
import { removeMutations } from '@/shared/mutation-queue/queue/rekaman';
import { isRefusedOutright } from '@/shared/mutation-queue/row';
import { sisipkanTandaTerima } from '@/shared/sync/tanda-terima';
import { todayWita } from '@/shared/util/wita';

import { bisaDilanjutkan } from '../aturan/hak';
import { hasilTerkunciHapus, itemTerpakai, PESAN_HASIL_TEMUAN } from '../aturan/hasil';
import { alasanWajib, catatanRapi, hasilKirim, mutasiHasil, objekHasil, type GarduHasil } from '../aturan/mutasi';
import { pengukuranLokal } from '../aturan/nilai-ukur';
import { cariSesiAktif, daftarSesiAktif, keluarkanHasil, ubahAktif, urutanBerikut, type SesiHp } from '../aturan/sesi';
import type { AmbangTier2, UkurKirim, SebagianAlat } from '../aturan/ukur';
import { sesiMilik, useSesiInspeksi } from '../data/sesi';
import { tierSesi, type HasilInspeksi, type ItemHasil, type SesiInspeksi, type Tier } from '../rekaman';
import { fotoRefs, fotoUkurTerpakai, hashSemuaFoto, JENIS_FOTO, tempatFoto, untukAntrean } from './foto';
import { ikutiHari } from './gabung';
import { lanjutkanSesi } from './kelola';
import { mulaiSesi } from './sesi';
import { simpanIsian, simpanTindakan, type Penulisan } from './simpan';

type DariForm =
  | 'id'
  | 'kondisi'
  | 'penyulang'
  | 'zona'
  | 'segmen'
  | 'segmenTerdaftar'
  | 'tiangId'
  | 'kodeTiang'
  | 'jarakTiangM'
  | 'catatan'
  | 'diambilAt';

/** A point as the form hands it over. The form makes its `id`, once, so that no second tap saves it twice. */
export interface HasilBaru extends Pick<HasilInspeksi, DariForm> {
  sesiId: string;
  /** Set for a session of another officer, which this phone doesn't hold. */
  sesiLain?: { tier: Tier; urutan: number; alasan: string };
  latitude: number;
  longitude: number;
  items: readonly ItemHasil[];
  fotoUri: string;
  evidenUris: readonly string[];
  gardu: GarduHasil;
  /** Only on tier 2. */
  pengukuran?: readonly UkurKirim[] | null;
  fotoUkurUris?: SebagianAlat<readonly string[]>;
  ambang?: AmbangTier2 | null;
}

function sesiBerjalan({ aktifTier }: SesiHp, id: string): SesiInspeksi {
  const sesi = cariSesiAktif(aktifTier, id);
  if (!sesi) throw new Error('Sesi ini sudah tidak aktif.');
  return sesi;
}

/**
 * Lets a session run on whose last day has ended, perhaps while the form was open. The server would refuse the result, and
 * the officer has left the place. A session may have begun by a clock that was months behind, and can't run on once that is
 * put right: the result then goes into today's patrol. Returns the id of the session that takes the result.
 */
async function sesiPenerima(userId: string, sesiId: string): Promise<string> {
  await ikutiHari();
  const { aktifTier, riwayat } = useSesiInspeksi.getState();
  const lokal = riwayat.find(({ id }) => id === sesiId);
  if (lokal?.status !== 'DITUTUP_OTOMATIS') return sesiId;
  if (bisaDilanjutkan(lokal, todayWita())) return (await lanjutkanSesi({ userId, lokal, server: null })).id;
  const tier = tierSesi(lokal);
  return (aktifTier[tier] ?? (await mulaiSesi({ ...lokal, tier, alat: lokal.alat ?? [] }))).id;
}

/** Records a point of a patrol with its photos. It is stored once for each `id`. */
export async function tambahHasil(isian: HasilBaru, userId = requireUserId()): Promise<HasilInspeksi> {
  const { id, sesiLain, kondisi, diambilAt, latitude, longitude } = isian;
  await useSesiInspeksi.getState().muat(userId);
  const sesiId = sesiLain ? isian.sesiId : await sesiPenerima(userId, isian.sesiId);
  const tier = sesiLain?.tier ?? tierSesi(sesiBerjalan(await sesiMilik(userId), sesiId));
  const alasan = sesiLain && alasanWajib(sesiLain.alasan, 'Alasan wajib diisi (minimal 3 huruf) — sesi petugas lain.');

  const pengukuran = tier === 2 && isian.pengukuran?.length ? isian.pengukuran : null;
  const siap = await hashSemuaFoto({
    utama: isian.fotoUri,
    eviden: kondisi === 'TEMUAN' ? isian.evidenUris : [],
    ukur: fotoUkurTerpakai(pengukuran, isian.fotoUkurUris),
  });
  const foto = tempatFoto(siap);

  const hasil = await simpanIsian(userId, (sesiHp) => {
    const urutan = sesiLain?.urutan ?? urutanBerikut(sesiBerjalan(sesiHp, sesiId).hasil);
    const { penyulang, zona, segmenTerdaftar, tiangId, kodeTiang, jarakTiangM, gardu } = isian;
    const baru: HasilInspeksi = {
      id,
      urutan,
      kondisi,
      penyulang,
      zona,
      segmen: isian.segmen.trim(),
      segmenTerdaftar,
      tiangId,
      kodeTiang,
      jarakTiangM,
      latitude,
      longitude,
      catatan: catatanRapi(isian.catatan),
      diambilAt,
      ...objekHasil(gardu),
      items: itemTerpakai(kondisi, isian.items),
      fotoUri: siap.utama!.uri,
      fotoUrl: null,
      temuan: [],
      evidenUris: siap.eviden.map(({ uri }) => uri),
      ...(pengukuran &&
        isian.ambang && {
          pengukuran: pengukuranLokal(pengukuran, isian.ambang),
          fotoUkurUris: Object.fromEntries(
            Object.entries(siap.ukur).map(([alat, daftar]) => [alat, daftar.map(({ uri }) => uri)]),
          ),
        }),
    };
    return {
      fotos: untukAntrean(id, foto, isian),
      async tulis({ tx, antre, fotos }) {
        await sisipkanTandaTerima(tx, { laporanId: id, draftId: null });
        await antre(
          mutasiHasil('inspeksi_rutin.hasil', id, {
            inspeksiId: sesiId,
            ...(alasan && { alasan }),
            hasil: hasilKirim(baru, pengukuran),
            fotoRefs: fotoRefs(foto),
          }),
        );
        const tersimpan = withQueuedFotos(baru, fotos);
        const tambah = (sesi: SesiInspeksi) => ({ ...sesi, hasil: [...sesi.hasil, tersimpan] });
        return { sesi: sesiLain ? sesiHp : ubahAktif(sesiHp, sesiId, tambah), hasil: tersimpan };
      },
    };
  });
  log.info('[inspeksi-rutin] hasil mengantre', { id, kondisi, tier2: pengukuran !== null, sesiLain: !!sesiLain });
  return hasil;
}

/** Deletes everything of a result that the server can't have. Returns false when the server may have it. */
async function tarikHasil({ tx }: Penulisan, userId: string, hasilId: string): Promise<boolean> {
  const baris = await getPatrolRows(userId, [hasilId], tx);
  const pembuat = baris.find(({ type }) => type === 'inspeksi_rutin.hasil');
  if (!pembuat) return false;
  if (!isRefusedOutright(pembuat) && !(await removeIfPending(pembuat.id, tx))) return false;
  // Its photos go with these rows.
  await removeMutations(
    tx,
    baris.map(({ id }) => id),
  );
  return true;
}

/**
 * Takes a result out of a running patrol. One with a finding stays as soon as the server may have it: it is corrected on the
 * finding's page.
 */
export async function hapusHasil(hasilId: string): Promise<void> {
  const userId = requireUserId();
  const lokal = await simpanTindakan(userId, (sesiHp) => {
    const semua = daftarSesiAktif(sesiHp.aktifTier).flatMap(({ hasil }) => hasil);
    const dihapus = semua.find(({ id }) => id === hasilId);
    return {
      membuang: true,
      async tulis(penulisan) {
        if (!dihapus) return { hasil: null };
        const ditarik = await tarikHasil(penulisan, userId, hasilId);
        if (!ditarik) {
          if (hasilTerkunciHapus(dihapus)) throw new Error(PESAN_HASIL_TEMUAN);
          const mutationId = await penulisan.antre(mutasiHasil('inspeksi_rutin.hasil_hapus', hasilId, { hasilId }));
          const ids = await idAntreanFotoLaporan(JENIS_FOTO, hasilId, penulisan.tx);
          await markRemovedByEdit(penulisan.tx, { laporanId: hasilId, mutationId, ids, kecuali: [] });
        }
        return { sesi: keluarkanHasil(sesiHp, hasilId), hasil: ditarik };
      },
    };
  });
  if (lokal !== null) log.info('[inspeksi-rutin] hasil dihapus', { hasilId, lokal });
}
