import { router } from 'expo-router';

import { bukaSebagaiDraf } from '@/components/laporan/detail/buka-draf';
import { buangFotoTerlambat } from '@/features/aset-gardu-request/form/foto-tertinggal';
import { rapikanFotoTertinggal } from '@/features/aset-gardu-request/form/rapikan-foto';
import { alamatPengajuan, modePengajuan } from '@/features/aset-gardu-request/ragam';
import { useAuth } from '@/shared/auth/store';
import { SESI_MENYAMBUNG, tanyakanBilaKurang, tanyakanPassword } from '@/shared/auth/tanya-password';
import { removeQueueRow } from '@/shared/foto-queue/queue/buang';
import { retryAllFailed, retryFailed } from '@/shared/foto-queue/queue/ulang';
import { failureText } from '@/shared/monitoring/log';
import { getMutation } from '@/shared/mutation-queue/queue/baca';
import { isOnline } from '@/shared/network/net';
import { connectPowerSync } from '@/shared/replica/powersync';
import type { LaporanModul } from '@/shared/schemas/modul';
import { resumeAll } from '@/shared/sync/auto-resync';
import { discardUnsent } from '@/shared/sync/discard-unsent';
import { runQuickPurge } from '@/shared/sync/housekeeping';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { jelaskanPenuh } from '@/shared/util/penuh';
import { gabungTeks } from '@/shared/util/teks';

import { purgeAllOrphans } from '../data/list';
import { adaLangkahIkutBatal, hapusMutasi, hitungFotoIkutBatal, mungkinSudahSampai, ulangiMutasi } from './antrean';
import { jalankan, tanyaDulu } from './tanya';

/** Asks before one row is deleted, and names it: while work is being sent, another row may have come under the finger. */
function tanyaHapusBaris(sebutan: string, pesan: string, hapus: () => Promise<void>): void {
  tanyaDulu('Hapus dari antrian', gabungTeks('\n\n', [sebutan, pesan]), {
    label: 'Hapus',
    onPress: () => void jalankan('Gagal', hapus),
  });
}

/** The paragraphs that warn of what is lost with these changes. */
async function peringatan(ids: readonly string[]): Promise<(string | false)[]> {
  const jumlah = await hitungFotoIkutBatal(ids);
  return [
    (await adaLangkahIkutBatal(ids)) &&
      'Perubahan status yang menyusulnya ikut dihapus, termasuk pengajuan ke approver.',
    jumlah > 0 && `${jumlah} fotonya juga tidak akan terkirim.`,
    (await mungkinSudahSampai(ids)) &&
      'Server mungkin sudah menerimanya. Periksa dulu daftarnya sebelum membuatnya lagi.',
  ];
}

/** Why what was started just now has to wait. */
function alasanMenunggu(): string | false {
  if (!isOnline()) return 'HP ini sedang tanpa sinyal. Pengiriman berjalan begitu tersambung.';
  if (useAuth.getState().sesiServer) return false;
  return tanyakanBilaKurang()
    ? 'Sesi sedang offline. Pengiriman berjalan setelah Anda memasukkan password.'
    : `${SESI_MENYAMBUNG} Pengiriman berjalan setelah itu.`;
}

/** Has all that waits go at once. That needs a session of the server's, for which perhaps only the password is missing. */
function kirim(): void {
  tanyakanPassword();
  void resumeAll();
}

/** What the buttons of the sync status screen do. Each shows its own failure. `refresh` reads the queues again. */
export function buatAksiAntrean(refresh: () => Promise<void>) {
  /** The screen itself tells when the queues can't be read. */
  const segarkan = () => refresh().catch(() => {});

  async function hapusBerurutan(ids: readonly string[]): Promise<void> {
    const galat: string[] = [];
    for (const id of ids) await hapusMutasi(id).catch((failure: unknown) => galat.push(failureText(failure)));
    void rapikanFotoTertinggal();
    await segarkan();
    if (galat.length === 0) return;
    showDialog(
      'Sebagian gagal dihapus',
      `${galat.length} dari ${ids.length} baris gagal dihapus.\n\n${jelaskanPenuh(galat[0]!)}`,
    );
  }

  return {
    segarkan,

    ulangiFoto: (id: string) => void jalankan('Gagal', () => retryFailed(id).then(kirim)),

    ulangiSemuaFoto: () =>
      void jalankan('Gagal retry', async () => {
        const jumlah = await retryAllFailed();
        kirim();
        showDialog('Retry foto', `${jumlah} foto dimasukkan antrian ulang.`);
      }),

    hapusFoto: (id: string, sebutan: string) =>
      tanyaHapusBaris(sebutan, 'Foto ini tidak akan diupload lagi. Lanjutkan?', () =>
        discardUnsent(() => removeQueueRow(id)).then(refresh),
      ),

    ulangiMutasi: (id: string) => void jalankan('Gagal', () => ulangiMutasi(id).then(kirim).then(segarkan)),

    perbaikiLaporan: (id: string) =>
      void jalankan('Gagal', async () => {
        const row = await getMutation(id);
        if (row)
          await bukaSebagaiDraf({ modul: row.resource_type as LaporanModul, laporanId: row.resource_id }, 'push');
      }),

    /** Of a request that the server has refused, no list knows, and its author may have lost the right to the module. */
    bukaPengajuan: (id: string) =>
      void jalankan('Gagal', async () => {
        const row = await getMutation(id);
        const mode = row && modePengajuan(row.resource_type);
        if (mode) router.push(alamatPengajuan(mode, row.resource_id));
      }),

    hapusFotoTerlambat: () =>
      tanyaDulu('Hapus foto', 'Foto yang tidak ikut pengajuan akan dihapus dari HP ini. Lanjutkan?', {
        label: 'Hapus',
        onPress: () => void jalankan('Gagal', () => buangFotoTerlambat().then(refresh)),
      }),

    hapusMutasi: (id: string, sebutan: string) =>
      void jalankan('Gagal', async () => {
        const pesan = gabungTeks('\n\n', [
          'Data ini akan dihapus dari antrian tanpa dikirim ke server. Lanjutkan?',
          ...(await peringatan([id])),
        ]);
        tanyaHapusBaris(sebutan, pesan, async () => {
          const terhapus = await hapusMutasi(id);
          void rapikanFotoTertinggal();
          await refresh();
          if (!terhapus)
            showDialog('Tidak dihapus', 'Data ini sudah tidak menunggu di HP ini. Server mungkin sudah menerimanya.');
        });
      }),

    /** Gets the user's own refused rows only, and the number of other accounts' rows that stay. */
    hapusSemuaMutasi: (ids: readonly string[], milikLain: number) =>
      void jalankan('Gagal', async () => {
        if (ids.length === 0) return;
        const pesan = gabungTeks('\n\n', [
          `${ids.length} data akan dihapus dari antrian tanpa dikirim ke server. Aksi ini tidak dapat dibatalkan.`,
          ...(await peringatan(ids)),
          milikLain > 0 && `${milikLain} data milik akun lain tidak ikut dihapus.`,
        ]);
        tanyaDulu('Hapus semua antrian data', pesan, { label: 'Hapus Semua', onPress: () => void hapusBerurutan(ids) });
      }),

    bersihkanOrphan: (jumlah: number) => {
      const bersihkan = async () => {
        const { foto } = await purgeAllOrphans();
        await refresh();
        showDialog('Bersih', `${foto} foto orphan dihapus dari antrian.`);
      };
      tanyaDulu(
        'Bersihkan orphan',
        `Hapus ${jumlah} laporan yang datanya sudah tidak ada dari antrian? Foto lokal terkait akan dihapus.`,
        { label: 'Bersihkan', onPress: () => void jalankan('Gagal', bersihkan) },
      );
    },

    bersihkanStorage: () => {
      const bersihkan = async () => {
        const { foto, mutation } = await runQuickPurge({ onlyDelivered: true });
        await refresh();
        showDialog('Bersih', `${foto} riwayat foto dan ${mutation} baris antrean dihapus.`);
      };
      tanyaDulu(
        'Bersihkan storage',
        'Hapus riwayat antrian yang sudah tersinkron sukses (foto lokal + row queue). Data laporan tetap ada.',
        { label: 'Bersihkan', kind: undefined, onPress: () => void jalankan('Gagal', bersihkan) },
      );
    },

    /** Gets the number of failed rows. They stay as they are, and the user must not think otherwise. */
    sinkronSekarang: (gagal: number) =>
      void jalankan('Gagal', async () => {
        await resumeAll();
        void rapikanFotoTertinggal();
        await segarkan();
        const tertinggal = gagal > 0 && `${gagal} item yang gagal tidak ikut. Ketuk coba ulang pada barisnya.`;
        showDialog(
          'Sinkron dimulai',
          gabungTeks('\n\n', ['Semua antrian di-reset & retry sekarang.', alasanMenunggu(), tertinggal]),
        );
      }),

    mulaiSinkronReplika: () =>
      void jalankan('Gagal', async () => {
        await connectPowerSync();
        showDialog('Sinkron', 'Sinkronisasi mutasi lokal dimulai.');
      }),

    bangunkanPekerja: kirim,
  };
}

export type AksiAntrean = ReturnType<typeof buatAksiAntrean>;
