import Camera from 'lucide-react-native/icons/camera';
import CloudOff from 'lucide-react-native/icons/cloud-off';
import Ghost from 'lucide-react-native/icons/ghost';
import HardDrive from 'lucide-react-native/icons/hard-drive';
import Users from 'lucide-react-native/icons/users';
import { StyleSheet } from 'react-native';

import { tanyakanPassword, useKurangPassword } from '@/shared/auth/tanya-password';
import { usePowerSyncStatus } from '@/shared/replica/status';
import type { OtherFotoCounts } from '@/shared/sync/foto-lain';
import { useSyncPendingCount } from '@/shared/sync/pending-count';
import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { Tombol } from '@/shared/ui/Tombol';

import { TEKS_TERTAHAN } from '../../aturan/baris-antrean';
import { HANYA_PEMILIK } from '../../aturan/hp-bersama';
import { teksSisaRuang } from '../../aturan/ukuran-berkas';
import { useDeviceStorage } from '../../data/device-storage';
import { DownloadProgress } from '../DownloadProgress';
import { SectionCard } from '../SectionCard';

export function KabarStorage() {
  const gaya = gayaKabar(useWarna());
  const { level, freeBytes } = useDeviceStorage();
  if (level === null) return null;
  const kritis = level === 'critical';
  return (
    <KotakPesan
      nada={kritis ? 'bahaya' : 'pending'}
      Icon={HardDrive}
      judul={`Storage ${kritis ? 'kritis' : 'rendah'} · sisa ${teksSisaRuang(freeBytes)}`}
      pesan="Kosongkan ruang di HP supaya foto dan laporan baru tetap bisa disimpan."
      style={kritis ? gaya.bahaya : gaya.peringatan}
    />
  );
}

/** Says why nothing goes in spite of a signal. Who has put off the question for his password only reads "Offline" elsewhere. */
export function KabarPassword() {
  if (!useKurangPassword()) return null;
  return (
    <KotakPesan nada="pending" Icon={CloudOff} pesan="Laporan dan foto dikirim setelah Anda memasukkan password.">
      <Tombol label="Masukkan password" rupa="garis" nada="pending" ukuran="kecil" onPress={tanyakanPassword} />
    </KotakPesan>
  );
}

/** Housekeeping deletes refused changes and photos after a week, but no new record. Nothing else tells the officer of that. */
export function KabarGagal({ jumlah }: { jumlah: number }) {
  if (jumlah === 0) return null;
  return (
    <KotakPesan
      nada="bahaya"
      judul={`${jumlah} item belum diterima server`}
      pesan="Baca alasannya pada tiap baris, lalu perbaiki atau coba ulang. Hapus hanya yang memang tidak diperlukan lagi. Laporan baru tetap tersimpan; perubahan lain dan foto yang tetap gagal dapat terhapus otomatis setelah 7 hari."
    />
  );
}

/** Names the other accounts whose work waits on this phone. */
export function KabarAkunLain({ milikLain }: { milikLain: ReadonlyMap<string, string> }) {
  if (milikLain.size === 0) return null;
  const nama = [...new Set(milikLain.values())].join(', ');
  return (
    <KotakPesan Icon={Users} judul={`${milikLain.size} item milik ${nama} belum terkirim`} pesan={HANYA_PEMILIK} />
  );
}

export function KabarOrphan({ jumlah, onBersihkan }: { jumlah: number; onBersihkan: (jumlah: number) => void }) {
  const gaya = gayaKabar(useWarna());
  if (jumlah === 0) return null;
  return (
    <KotakPesan
      nada="pending"
      Icon={Ghost}
      judul={`${jumlah} laporan sudah dihapus`}
      pesan="Fotonya masih di antrian dan tidak akan terkirim."
      style={gaya.peringatan}
      ujung={
        <Tombol
          label="Bersihkan"
          aria-label="Bersihkan orphan"
          rupa="garis"
          nada="pending"
          ukuran="kecil"
          onPress={() => onBersihkan(jumlah)}
        />
      }
    />
  );
}

export function KabarFotoPengajuan({ waiting, held }: OtherFotoCounts) {
  if (waiting === 0) return null;
  return (
    <KotakPesan
      nada="pending"
      Icon={Camera}
      judul={`${waiting} foto pengajuan gardu belum terkirim`}
      pesan={held > 0 ? TEKS_TERTAHAN : 'Menyusul otomatis setelah pengajuannya sampai di server.'}
    />
  );
}

interface FotoTerlambatProps {
  jumlah: number;
  gardu: readonly string[];
  onHapus: () => void;
}

/** An approved request takes no photos any more. Its author decides whether to ask for a change of the substation. */
export function KabarFotoTerlambat({ jumlah, gardu, onHapus }: FotoTerlambatProps) {
  if (jumlah === 0) return null;
  return (
    <KotakPesan
      nada="bahaya"
      Icon={Camera}
      judul={`${jumlah} foto tidak ikut pengajuan ${gardu.join(', ')}`}
      pesan="Pengajuannya disetujui sebelum fotonya sampai. Bila masih perlu, ajukan fotonya lewat Update Aset Gardu."
    >
      <Tombol label="Hapus Foto" rupa="garis" nada="bahaya" ukuran="kecil" onPress={onHapus} />
    </KotakPesan>
  );
}

export function KabarUnduhan() {
  const gaya = gayaKabar(useWarna());
  const ps = usePowerSyncStatus();
  if (!ps.downloading) return null;
  return (
    <Kartu style={gaya.unduhan}>
      <DownloadProgress {...ps} />
    </Kartu>
  );
}

/** The replica's own queue, which is empty unless something has written to the replica by mistake. */
export function KabarMutasiLokal({ onSinkron }: { onSinkron: () => void }) {
  const { crud } = useSyncPendingCount(2000);
  if (crud === 0) return null;
  return (
    <SectionCard title="Mutasi lokal" actionLabel="Sinkron" onAction={onSinkron}>
      <Text variant="keterangan">
        {crud} perubahan pada data aset dan master di HP ini menunggu sinkron berikutnya.
      </Text>
    </SectionCard>
  );
}

const gayaKabar = buatGaya((palet) =>
  StyleSheet.create({
    bahaya: { borderWidth: 1, borderColor: palet.merah[300] },
    peringatan: { borderWidth: 1, borderColor: palet.kuning[300] },
    unduhan: { borderColor: palet.aksenGaris, backgroundColor: palet.aksenTint },
  }),
);
