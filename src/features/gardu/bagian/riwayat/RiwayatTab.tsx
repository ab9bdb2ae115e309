import History from 'lucide-react-native/icons/history';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { normalizeError } from '@/shared/api/client';
import { galatKueri } from '@/shared/api/galat-kueri';
import { KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { useSekarang } from '@/shared/util/use-sekarang';
import { relativeTime } from '@/shared/util/wita';

import { waktuEntri } from '../../aturan/riwayat';
import { useAsetGarduHistory } from '../../data/kueri';
import { useAsetGarduHistoryPS } from '../../data/replika';
import type { LocalGardu } from '../../rekaman';
import type { GarduHistoryEntry } from '../../rekaman-riwayat';
import { GulirTab } from '../detail/GulirTab';
import { RiwayatItem } from './RiwayatItem';

/** The approved changes of a substation's record. The server is asked only when the replica holds none. */
export function RiwayatTab({ gardu: { id } }: { gardu: LocalGardu }) {
  const replika = useAsetGarduHistoryPS(id);
  const replikaKosong = !replika.isLoading && !replika.data?.count;
  const server = useAsetGarduHistory(replikaKosong ? id : null);
  const entri = (replikaKosong ? server : replika).data?.history ?? [];
  const galat = galatKueri(server);

  function isi() {
    if (replika.isLoading || server.isLoading) return <KeadaanMemuat pesan="Memuat riwayat..." />;
    if (entri.length > 0) return <Linimasa entri={entri} />;
    if (galat) {
      return <KotakPesan nada="bahaya" judul="Gagal memuat riwayat" pesan={normalizeError(galat).message} />;
    }
    return (
      <KartuDetail>
        <KeadaanKosong
          Icon={History}
          judul="Belum ada riwayat"
          pesan="Riwayat akan terisi tiap kali usulan perubahan aset ini disetujui."
        />
      </KartuDetail>
    );
  }
  return <GulirTab>{isi()}</GulirTab>;
}

function Linimasa({ entri }: { entri: readonly GarduHistoryEntry[] }) {
  const { pudar } = useWarna();
  const sekarang = useSekarang();
  const [terbuka, setTerbuka] = useState<Partial<Record<string, boolean>>>({});
  const terakhir = waktuEntri(entri[0]!);
  return (
    <>
      <View style={gaya.kepala}>
        <History size={13} color={pudar} />
        <Text variant="keterangan">
          <Text style={gaya.jumlah}>{`${entri.length} perubahan`}</Text>
          {terakhir && ` · terakhir ${relativeTime(terakhir, sekarang)}`}
        </Text>
      </View>
      <KartuDetail>
        <View>
          {entri.map((entry, urutan) => {
            const open = terbuka[entry.id] ?? urutan === 0;
            const onToggle = () => setTerbuka({ ...terbuka, [entry.id]: !open });
            return (
              <RiwayatItem key={entry.id} entry={entry} prev={entri[urutan + 1]} open={open} onToggle={onToggle} />
            );
          })}
        </View>
      </KartuDetail>
    </>
  );
}

const gaya = StyleSheet.create({
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, padding: spacing.xs },
  jumlah: { fontWeight: '600' },
});
