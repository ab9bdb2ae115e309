import Database from 'lucide-react-native/icons/database';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import Trash2 from 'lucide-react-native/icons/trash-2';
import Zap from 'lucide-react-native/icons/zap';
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { LayarKaca } from '@/components/daftar/LayarKaca';
import { usePolling } from '@/shared/network/polling';
import { resumeAll } from '@/shared/sync/auto-resync';
import { cobaLagi } from '@/shared/ui/coba-lagi';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { fmtBulat } from '@/shared/util/angka';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';

import { GulirStatus } from '../bagian/GulirStatus';
import { BarisTabel } from '../bagian/master/BarisTabel';
import { PreviewModal } from '../bagian/master/PreviewModal';
import { bacaStatusMaster, MASTER_TABLES, type SemuaStatusMaster, type TabelMaster } from '../data/master';
import { migrasiSkema, resetDataLokal } from '../perbaikan/replika';
import { tanyaDulu } from '../perbaikan/tanya';

/** What each master table of the replica holds, with the repairs for one that stays empty. */
export function MasterSyncScreen() {
  const [status, setStatus] = useState<SemuaStatusMaster>({});
  const [pratinjau, setPratinjau] = useState<TabelMaster | null>(null);
  const bacaUlang = () => bacaStatusMaster().then(setStatus);
  const { sibuk: berjalan, mulai } = useSatuPerSatu(bacaUlang);
  usePolling(bacaUlang, 5000, { pauseWhenBlurred: true });

  const terbaca = Object.values(status);
  const total = terbaca.reduce((jumlah, { count }) => jumlah + count, 0);
  const kosong = terbaca.filter(({ count }) => count === 0).length;
  const subjudul = `${fmtBulat(total)} row · ${kosong > 0 ? `${kosong} tabel kosong` : 'semua tabel terisi'}`;
  const header = (
    <LayarHeader
      judul="Sinkron Master Data"
      subjudul={terbaca.length > 0 ? subjudul : 'Menghitung...'}
      aksi={
        <TombolIkon
          Icon={RefreshCw}
          label="Muat ulang"
          rupa="lembut"
          nada="aksen"
          sisi={36}
          ukuranIkon={16}
          onPress={mulai}
        />
      }
    />
  );
  return (
    <>
      <LayarKaca header={header}>
        <GulirStatus segar={{ berjalan, mulai }}>
          {kosong > 0 && (
            <KotakPesan
              nada="pending"
              Icon={Database}
              judul={`${kosong} master table belum tersinkron`}
              pesan="Data kosong bisa karena bucket sync-rules belum deployed, RBAC scope, atau initial sync belum selesai."
            />
          )}
          <Perbaikan bacaUlang={bacaUlang} />
          {terbaca.length === 0 && <KeadaanMemuat />}
          {MASTER_TABLES.map((tabel) => {
            const isi = status[tabel.table];
            return isi && <BarisTabel key={tabel.table} tabel={tabel} status={isi} onBuka={setPratinjau} />;
          })}
        </GulirStatus>
      </LayarKaca>
      {pratinjau && <PreviewModal table={pratinjau} onClose={() => setPratinjau(null)} />}
    </>
  );
}

function Perbaikan({ bacaUlang }: { bacaUlang: () => Promise<void> }) {
  const { sibuk: resyncing, mulai: resync } = useSatuPerSatu(() => resumeAll().then(bacaUlang));
  const { sibuk: resetting, mulai: reset } = useSatuPerSatu(() => resetDataLokal(bacaUlang));
  const { sibuk: migrating, mulai: migrate } = useSatuPerSatu(() => migrasiSkema(bacaUlang));
  const sibuk = resyncing || resetting || migrating;
  const tanyaReset = () =>
    tanyaDulu(
      'Reset data lokal?',
      'Ini menghapus semua data lokal & re-download dari server (butuh koneksi aktif). Data laporan pending upload TIDAK terpengaruh (queue tetap aman). Lanjut?',
      { label: 'Reset', onPress: () => void reset() },
    );
  const tanyaMigrasi = () =>
    tanyaDulu(
      'Force Migrate Schema?',
      'Ini paksa create tabel baru yang belum ada di SQLite lokal + full re-download. Butuh koneksi aktif. Lanjut?',
      { label: 'Migrate', onPress: () => void migrate() },
    );
  const berbahaya = { rupa: 'garis', nada: 'bahaya', disabled: sibuk } as const;
  return (
    <>
      <Tombol
        label={resyncing ? 'Menyinkronkan…' : 'Sinkron ulang master'}
        Icon={Zap}
        disabled={resetting}
        sibuk={resyncing}
        onPress={() => cobaLagi(resync)}
      />
      <Tombol
        {...berbahaya}
        label={resetting ? 'Mereset…' : 'Reset data lokal (download ulang)'}
        Icon={Trash2}
        sibuk={resetting}
        onPress={tanyaReset}
      />
      <Text variant="keterangan" style={gaya.catatan}>
        Pakai kalau resync tidak nurunkan data setelah beberapa saat. Butuh koneksi.
      </Text>
      <Tombol
        {...berbahaya}
        label={migrating ? 'Migrating…' : 'Force Migrate Schema (tabel baru)'}
        Icon={Database}
        sibuk={migrating}
        onPress={tanyaMigrasi}
      />
      <Text variant="keterangan" style={gaya.catatan}>
        Pakai kalau ada tabel master baru (Pekerjaan/Material/Eviden) tetap 0 setelah reset.
      </Text>
    </>
  );
}

const gaya = StyleSheet.create({
  catatan: { marginTop: -spacing.sm, paddingHorizontal: spacing.xl, textAlign: 'center' },
});
