import { router } from 'expo-router';
import CloudOff from 'lucide-react-native/icons/cloud-off';
import FileX from 'lucide-react-native/icons/file-x';

import { bukaSebagaiDraf } from '@/components/laporan/detail/buka-draf';
import type { Detail } from '@/components/laporan/detail/use-detail-laporan';
import { PendingWorkflowBadge } from '@/components/sync/PendingWorkflowBadge';
import { tanyakanPassword, useKurangPassword } from '@/shared/auth/tanya-password';
import type { HasilBaca } from '@/shared/laporan/baca-rekaman';
import { artiPenolakan, ringkasAlasan } from '@/shared/laporan/pesan-aksi';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Tombol } from '@/shared/ui/Tombol';
import { gabungTeks } from '@/shared/util/teks';

const TOMBOL = { rupa: 'garis', nada: 'bahaya', ukuran: 'kecil' } as const;

interface BelumTerkirimProps {
  /** How the record was read. */
  bacaan: HasilBaca<unknown> & Partial<Pick<Detail, 'modul'>>;
  id: string;
  /** What the record is called at the beginning of a sentence. */
  sebutan?: string;
}

/**
 * Says that the server doesn't have what the screen shows, or not any more. Unsent changes are drawn as if they had been
 * accepted.
 */
export function BelumTerkirim({ bacaan, id, sebutan = 'Laporan' }: BelumTerkirimProps) {
  const { belumDiServer, sudahTiada, adaYangMenunggu, adaYangDitolak, penolakan, hanyaStatusDitolak } = bacaan;
  const kurangPassword = useKurangPassword();
  if (sudahTiada) {
    return (
      <KotakPesan
        nada="bahaya"
        Icon={FileX}
        judul={`${sebutan} tidak ada lagi di server`}
        pesan="Sudah dihapus, atau di luar wilayah Anda. Yang tampil hanya salinan di HP ini."
      />
    );
  }
  const { modul, bisaJadiDraf, data } = bacaan;
  const yangTertahan = belumDiServer ? sebutan : 'Perubahan';
  const keSinkron = <Tombol {...TOMBOL} label="Buka Status Sinkron" onPress={() => router.push('/powersync')} />;
  const alasan = penolakan?.last_error ?? '';
  const arti = artiPenolakan(alasan);
  // Without a reason that lies in the user's account, somebody else has moved the record first.
  if (hanyaStatusDitolak && !arti) {
    // Only a report of field work can be opened again, and nobody can submit it before that.
    const disetujui = modul && unwrapSnapshot(data)?.status === 'CLOSED';
    const saran = disetujui
      ? 'Laporan sudah disetujui: bila masih ada yang salah, minta TL membukanya kembali.'
      : 'Periksa status sekarang, lalu ajukan lagi bila perlu.';
    return (
      <KotakPesan
        nada="bahaya"
        judul={`Status ${sebutan.toLowerCase()} sudah diubah orang lain`}
        pesan={`Perubahan status dari Anda datang terlambat. Isi yang Anda tulis tidak ditolak. ${saran}`}
      >
        {keSinkron}
      </KotakPesan>
    );
  }
  if (adaYangDitolak) {
    const keadaan = belumDiServer
      ? `${sebutan} ini hanya tersimpan di HP ini.`
      : adaYangMenunggu
        ? 'Yang tampil di sini belum sesuai dengan server.'
        : 'Yang tampil adalah data di server. Perubahan Anda tersimpan di HP ini.';
    // Who was refused for his unit or role can mend nothing in the form, and another place would be a false statement.
    const karenaAkun = penolakan?.error_category === 'rbac';
    return (
      <KotakPesan
        nada="bahaya"
        judul={`${yangTertahan} tidak diterima server`}
        pesan={gabungTeks(' ', [arti ?? (alasan && `Alasannya: “${ringkasAlasan(alasan)}”.`), keadaan])}
      >
        {modul && bisaJadiDraf && !karenaAkun ? (
          <Tombol
            {...TOMBOL}
            label="Edit Laporan"
            onPress={() => void bukaSebagaiDraf({ modul, laporanId: id }, 'replace')}
          />
        ) : (
          keSinkron
        )}
      </KotakPesan>
    );
  }
  if (!belumDiServer && !adaYangMenunggu) return null;
  const judul = `${yangTertahan} belum terkirim`;
  if (kurangPassword) {
    return (
      <KotakPesan
        nada="pending"
        Icon={CloudOff}
        judul={judul}
        pesan="Tersimpan di HP ini dan dikirim setelah Anda memasukkan password."
      >
        <Tombol {...TOMBOL} nada="pending" label="Masukkan password" onPress={tanyakanPassword} />
      </KotakPesan>
    );
  }
  const pesan = bacaan.alasanMacet
    ? `Server belum bisa menerimanya, walau ada sinyal. HP ini terus mencoba. Bila besok masih begini, sampaikan ke admin: “${ringkasAlasan(bacaan.alasanMacet)}”.`
    : 'Tersimpan di HP ini dan dikirim otomatis begitu koneksi tersedia.';
  return (
    <KotakPesan
      nada="pending"
      Icon={CloudOff}
      judul={judul}
      pesan={pesan}
      ujung={<PendingWorkflowBadge laporanId={id} />}
    />
  );
}
