import { isServersVerdict } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { pesanTindakan } from '@/shared/auth/tanya-password';
import { failureText, log } from '@/shared/monitoring/log';
import { seenBy } from '@/shared/mutation-queue/isian';
import { PATROL_TYPES } from '@/shared/mutation-queue/lanes';
import { getMutation } from '@/shared/mutation-queue/queue/baca';
import { removeIfPending, requireUserId, type MutationInput } from '@/shared/mutation-queue/queue/enqueue';
import { getLastPatrolRow, getPatrolRows } from '@/shared/mutation-queue/queue/patroli';
import { isRefused, removeMutations } from '@/shared/mutation-queue/queue/rekaman';
import { ACCEPTED, GIVEN_UP } from '@/shared/mutation-queue/row';
import { awaitMutationSettled, MutationRejectedError } from '@/shared/mutation-queue/settle';
import { nowIsoUtc, todayWita } from '@/shared/util/wita';

import { inspeksiRutinApi } from '../api';
import { bisaDilanjutkan, hariJalanSesiHp } from '../aturan/hak';
import { alasanWajib, mutasiSesi } from '../aturan/mutasi';
import { segarkanSesi } from '../aturan/patroli';
import {
  aktifkanLagi,
  arsipkanAktif,
  cariSesi,
  cariSesiAktif,
  hapusLokal,
  terapkanKelola,
  ubahRiwayat,
  type UbahanKelola,
} from '../aturan/sesi';
import type { IsiUbahSesi } from '../aturan/tujuan-terencana';
import { lupakanDariDaftar } from '../data/sesi';
import { bacaKelolaTertunda, tulisKelolaTertunda } from '../data/simpanan';
import { tierSesi, type SesiInspeksi } from '../rekaman';
import { sesiDariServer, type DetailSesiServer } from '../rekaman-server';
import { gantikanUbahan } from './gantikan-ubahan';
import { simpanTindakan } from './simpan';

const TUNGGU_MS = 3000;

/** Whether the server has applied a change already, or will get it later. */
export type HasilKelola = 'applied' | 'queued';

interface Dilanjutkan {
  userId: string;
  /** The session as this phone holds it, and as the server does. One of them is enough. */
  lokal: SesiInspeksi | null;
  server: DetailSesiServer | null;
}

function pilihSesi({ userId, lokal, server }: Dilanjutkan): SesiInspeksi {
  // The mapped copy is always the asker's own, so the header has to say whose session it is.
  const pemilik = lokal ? lokal.userId : (server?.inspeksi.createdBy ?? userId);
  const sesi = lokal ?? (server && sesiDariServer(server, userId));
  if (!sesi || pemilik !== userId) throw new Error('Sesi tidak ditemukan.');
  return sesi;
}

/** Lets an ended session of the officer run again. */
export async function lanjutkanSesi(permintaan: Dilanjutkan): Promise<SesiInspeksi> {
  const { userId, server } = permintaan;
  const dipilih = pilihSesi(permintaan);
  const { id } = dipilih;
  const { sesi, ditarik } = await simpanTindakan(userId, (sesiHp) => {
    // The phone's copy may have changed since the screen showed it, and the server's may know of a restoration.
    const hp = cariSesi(sesiHp, id);
    const lama = hp && server ? { ...segarkanSesi(hp, server), status: server.inspeksi.status } : (hp ?? dipilih);
    const tier = tierSesi(lama);
    if (sesiHp.aktifTier[tier]) {
      throw new Error(`Masih ada sesi Inspeksi Tier ${tier} yang aktif — selesaikan dulu.`);
    }
    const hariIni = todayWita();
    // A server copy that the phone has taken over no longer says how it was recorded, but its header does.
    const susulan = server?.inspeksi.sumber === 'WEB' || lama.sumber === 'WEB';
    if (!bisaDilanjutkan({ ...lama, sumber: susulan ? 'WEB' : 'HP' }, hariIni)) {
      throw new Error('Sesi ini sudah terlalu lama untuk dilanjutkan.');
    }
    const dilanjutkanAt = nowIsoUtc();
    const baru: SesiInspeksi = { ...lama, status: 'AKTIF', selesaiAt: null, lewatHari: false, dilanjutkanAt };
    return {
      membuang: true,
      async tulis({ tx, antre }) {
        // Without its finish the session simply runs on. That holds only while no other change comes after it, and on the
        // session's running day: later the server has to learn of the new days.
        const terakhir = hariIni === hariJalanSesiHp(lama) ? await getLastPatrolRow(userId, tx) : null;
        const selesai = terakhir?.resource_id === id && terakhir.type === 'inspeksi_rutin.selesai' ? terakhir : null;
        const baris = selesai && (await getMutation(selesai.id, tx));
        const ditarik = baris !== null && (await removeIfPending(baris.id, tx));
        if (!ditarik) {
          await antre(mutasiSesi('inspeksi_rutin.lanjut', id, { inspeksiId: id, lanjutAt: dilanjutkanAt }));
        } else if (!seenBy(baris)) {
          // The note that was written with the finish stays.
          await antre(mutasiSesi('inspeksi_rutin.ubah', id, { inspeksiId: id, catatan: lama.catatan }));
        }
        return { sesi: aktifkanLagi(sesiHp, baru), hasil: { sesi: baru, ditarik } };
      },
    };
  });
  log.info('[inspeksi-rutin] sesi dilanjutkan', { id, lokal: ditarik });
  return sesi;
}

/** Cancels a session, and with it its open findings if asked to. */
export async function batalSesi(
  sesiId: string,
  alasan: string,
  { batalkanTemuan = false }: { batalkanTemuan?: boolean } = {},
): Promise<void> {
  const isi = { alasan: alasanWajib(alasan, 'Alasan pembatalan wajib diisi.'), batalAt: nowIsoUtc() };
  const muatan = { inspeksiId: sesiId, ...isi, ...(batalkanTemuan && { batalkanTemuan: true }) };
  await simpanTindakan(requireUserId(), (sesiHp) => ({
    async tulis({ antre }) {
      await antre(mutasiSesi('inspeksi_rutin.batal', sesiId, muatan));
      const status = 'DIBATALKAN' as const;
      const sesi = cariSesiAktif(sesiHp.aktifTier, sesiId)
        ? arsipkanAktif(sesiHp, sesiId, { status, selesaiAt: isi.batalAt })
        : ubahRiwayat(sesiHp, sesiId, (lama) => ({ ...lama, status, selesaiAt: lama.selesaiAt ?? isi.batalAt }));
      return { sesi, hasil: undefined };
    },
  }));
  log.info('[inspeksi-rutin] sesi dibatalkan', { id: sesiId });
}

/** Waits a moment for the server's answer. A conflict is tried again by itself, so that change is queued like any other. */
async function tungguKelola(queueId: string): Promise<HasilKelola> {
  try {
    const { outcome } = await awaitMutationSettled(queueId, { timeoutMs: TUNGGU_MS, jalur: PATROL_TYPES });
    return outcome === 'applied' ? 'applied' : 'queued';
  } catch (failure) {
    const ditolak =
      failure instanceof MutationRejectedError && GIVEN_UP.some((status) => status === failure.settleStatus);
    if (failure instanceof MutationRejectedError && !ditolak) return 'queued';
    throw failure;
  }
}

/**
 * Queues a change of a session and waits a moment for the server's verdict before the phone shows it. What the phone will
 * show is noted beside the change: if the app is killed meanwhile, the next start shows it.
 */
async function kelola(
  mutasi: MutationInput,
  ubahan: UbahanKelola | null,
  periksa?: (sesi: SesiInspeksi | null) => void,
) {
  const userId = requireUserId();
  const sesiId = mutasi.resourceId;
  const mutasiId = await simpanTindakan(userId, (sesiHp) => {
    periksa?.(cariSesi(sesiHp, sesiId));
    return {
      membuang: ubahan?.aksi === 'ubah',
      async tulis({ tx, antre }) {
        if (ubahan?.aksi === 'ubah') await gantikanUbahan(tx, { userId, sesiId, isi: ubahan.isi });
        const id = await antre(mutasi);
        if (ubahan) {
          const catatan = { ...ubahan, mutasiId: id, sesiId };
          await tulisKelolaTertunda(tx, userId, [...(await bacaKelolaTertunda(tx, userId)), catatan]);
        }
        return { hasil: id };
      },
    };
  });

  // Only the server's answer decides what the officer hears. If the phone's copy can't follow now, the next load does it.
  const akhiri = (putusan: 'berlaku' | 'ditolak') =>
    akhiriKelola(userId, mutasiId, putusan).catch((failure: unknown) =>
      log.warn('[inspeksi-rutin] simpanan sesi gagal ditulis', { id: sesiId, err: failureText(failure) }),
    );
  try {
    const outcome = await tungguKelola(mutasiId);
    await akhiri('berlaku');
    return outcome;
  } catch (failure) {
    if (failure instanceof MutationRejectedError) await akhiri('ditolak');
    throw failure;
  }
}

/** Takes the note away, and either shows what it says or removes the refused change, of which the officer is told now. */
async function akhiriKelola(userId: string, mutasiId: string, putusan: 'berlaku' | 'ditolak'): Promise<void> {
  // When its user is back, the load of the sessions does the same.
  if (useAuth.getState().user?.id !== userId) return;
  const dihapus = await simpanTindakan(userId, (sesiHp) => ({
    membuang: putusan === 'ditolak',
    async tulis({ tx }) {
      const semua = await bacaKelolaTertunda(tx, userId);
      const catatan = semua.find((satu) => satu.mutasiId === mutasiId);
      if (catatan) {
        await tulisKelolaTertunda(
          tx,
          userId,
          semua.filter((satu) => satu !== catatan),
        );
      }
      if (putusan === 'ditolak') {
        if (await isRefused(tx, mutasiId)) await removeMutations(tx, [mutasiId]);
        return { hasil: null };
      }
      return {
        sesi: catatan ? terapkanKelola(sesiHp, catatan) : sesiHp,
        hasil: catatan?.aksi === 'hapus' ? catatan.sesiId : null,
      };
    },
  }));
  if (dihapus) await lupakanDariDaftar(userId, dihapus);
}

/** Deletes a session without results. */
export async function hapusSesi(sesiId: string): Promise<HasilKelola> {
  const outcome = await kelola(
    mutasiSesi('inspeksi_rutin.hapus', sesiId, { inspeksiId: sesiId }),
    { aksi: 'hapus' },
    (sesi) => {
      if (sesi?.hasil.length) throw new Error('Sesi ini sudah punya hasil — batalkan sesinya, jangan dihapus.');
    },
  );
  log.info('[inspeksi-rutin] sesi dihapus', { id: sesiId, outcome });
  return outcome;
}

/**
 * Whether the server has deleted the session at an earlier try, whose answer was lost: it doesn't know it any more. It also
 * says so of a session whose start is still on the way.
 */
async function sudahTerhapus(failure: unknown, userId: string, sesiId: string): Promise<boolean> {
  if (!isServersVerdict(failure, 404)) return false;
  const rows = await getPatrolRows(userId, [sesiId]);
  return !rows.some(({ type, status }) => type === 'inspeksi_rutin.mulai' && status !== ACCEPTED);
}

/**
 * Removes a cancelled session from the server for good, and then from this phone, whose history would offer it again. It is
 * never queued, and fails with the server's own reason.
 */
export async function hapusSesiPermanen(sesiId: string): Promise<void> {
  const userId = requireUserId();
  try {
    await inspeksiRutinApi.hapusPermanen(sesiId);
  } catch (failure) {
    if (!(await sudahTerhapus(failure, userId, sesiId))) {
      throw new Error(pesanTindakan(failure), { cause: failure });
    }
  }
  log.info('[inspeksi-rutin] sesi dihapus permanen', { id: sesiId });
  try {
    await simpanTindakan(userId, (sesiHp) => ({
      tulis: () => Promise.resolve({ sesi: hapusLokal(sesiHp, sesiId), hasil: null }),
    }));
    await lupakanDariDaftar(userId, sesiId);
  } catch (failure) {
    // The session is gone all the same. What stays on the phone leaves its history after some days.
    log.warn('[inspeksi-rutin] salinan sesi terhapus masih di HP', { id: sesiId, err: failureText(failure) });
  }
}

const denganAlasan = (alasan: string | undefined) => (alasan?.trim() ? { alasan: alasan.trim() } : {});

/** Restores a cancelled session. */
export async function pulihkanSesi(sesiId: string, alasan?: string): Promise<HasilKelola> {
  const muatan = { inspeksiId: sesiId, ...denganAlasan(alasan) };
  const outcome = await kelola(mutasiSesi('inspeksi_rutin.pulihkan', sesiId, muatan), { aksi: 'pulihkan' });
  log.info('[inspeksi-rutin] sesi dipulihkan', { id: sesiId, outcome });
  return outcome;
}

/** Changes a session's target or note. */
export async function ubahSesi({
  sesiId,
  isi,
  alasan,
}: {
  sesiId: string;
  isi: IsiUbahSesi;
  alasan?: string;
}): Promise<HasilKelola> {
  const muatan = { inspeksiId: sesiId, ...isi, ...denganAlasan(alasan) };
  const outcome = await kelola(mutasiSesi('inspeksi_rutin.ubah', sesiId, muatan), { aksi: 'ubah', isi });
  log.info('[inspeksi-rutin] sesi diubah', { id: sesiId, outcome });
  return outcome;
}

/** Ends or reopens a session that doesn't run on this phone: another officer's, or the user's own, which may need no reason. */
export async function ubahStatusSesiLain({
  sesiId,
  aksi,
  alasan: diisi,
  perluAlasan = true,
}: {
  sesiId: string;
  aksi: 'lanjut' | 'selesai';
  alasan: string;
  perluAlasan?: boolean;
}): Promise<HasilKelola> {
  const alasan = perluAlasan && { alasan: alasanWajib(diisi, 'Alasan wajib diisi (minimal 3 huruf).') };
  const mutasi =
    aksi === 'lanjut'
      ? mutasiSesi('inspeksi_rutin.lanjut', sesiId, { inspeksiId: sesiId, lanjutAt: nowIsoUtc(), ...alasan })
      : mutasiSesi('inspeksi_rutin.selesai', sesiId, { inspeksiId: sesiId, selesaiAt: nowIsoUtc(), ...alasan });
  const outcome = await kelola(mutasi, null);
  log.info('[inspeksi-rutin] status sesi lain diubah', { id: sesiId, aksi, outcome });
  return outcome;
}
