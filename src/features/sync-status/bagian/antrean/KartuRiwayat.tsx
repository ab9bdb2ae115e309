import Camera from 'lucide-react-native/icons/camera';
import Database from 'lucide-react-native/icons/database';
import FileText from 'lucide-react-native/icons/file-text';
import HardDrive from 'lucide-react-native/icons/hard-drive';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { StyleSheet, View } from 'react-native';

import type { SyncActivityRow } from '@/shared/db/sync-activity';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { formatUkuran } from '@/shared/util/ukuran-berkas';

import { judulAktivitas, umurSingkat } from '../../aturan/baris-antrean';
import type { StorageStats } from '../../data/list';
import { gayaMono, SectionCard, StatRow } from '../SectionCard';

interface KartuStorageProps {
  storage: StorageStats;
  batasCache: number | undefined;
  onBersihkan: () => void;
}

export function KartuStorage({ storage, batasCache, onBersihkan }: KartuStorageProps) {
  return (
    <SectionCard title="Penyimpanan" actionLabel="Bersihkan" actionIcon={Trash2} onAction={onBersihkan}>
      <StatRow Icon={Camera} label="Foto di antrian & riwayat" value={formatUkuran(storage.fotoBytes)} />
      <StatRow Icon={Database} label="Data aset & master" value={formatUkuran(storage.psDbBytes)} />
      <StatRow Icon={FileText} label="Laporan & salinan offline" value={formatUkuran(storage.sqliteBytes)} />
      <StatRow Icon={HardDrive} label="Total" value={formatUkuran(storage.totalBytes)} />
      {batasCache ? <Text variant="keterangan">Di luar cache foto (batas {formatUkuran(batasCache)}).</Text> : null}
    </SectionCard>
  );
}

interface KartuAktivitasProps {
  aktivitas: readonly SyncActivityRow[];
  lastSuccessAt: number | null;
  sekarang: number;
}

export function KartuAktivitas({ aktivitas, lastSuccessAt, sekarang }: KartuAktivitasProps) {
  const palet = useWarna();
  if (aktivitas.length === 0) return null;
  return (
    <SectionCard
      title="Aktivitas terakhir"
      subtitle={lastSuccessAt ? `Foto terakhir terkirim ${umurSingkat(lastSuccessAt, sekarang)}` : undefined}
    >
      {aktivitas.map(({ id, kind, ok, message, ref, at }) => (
        <View key={id} style={gaya.baris}>
          <View
            role="img"
            aria-label={ok ? 'Sukses' : 'Gagal'}
            style={[gaya.titik, { backgroundColor: ok ? palet.ok : palet.bahaya }]}
          />
          <View style={gaya.teks}>
            <Text variant="label" numberOfLines={1} style={gaya.judul}>
              {judulAktivitas(kind, message)}
            </Text>
            {ref ? (
              <Text variant="keterangan" numberOfLines={1} style={gayaMono}>
                {ref}
              </Text>
            ) : null}
          </View>
          <Text variant="keterangan">{umurSingkat(at, sekarang)}</Text>
        </View>
      ))}
    </SectionCard>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.md },
  titik: { width: 8, height: 8, marginTop: 5, borderRadius: radius.full },
  teks: { flex: 1 },
  judul: { fontWeight: '500' },
});
