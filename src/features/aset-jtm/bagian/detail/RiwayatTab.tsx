import { StyleSheet, View } from 'react-native';

import { GarisDetail, KartuDetail } from '@/components/detail/KartuDetail';
import { GulirDetail, KotakGagal, Memuat } from '@/components/detail/keadaan';
import { normalizeError } from '@/shared/api/client';
import { KeadaanKosong } from '@/shared/ui/Keadaan';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { useRiwayatSegmenJtm } from '../../data/segmen';
import { rangkai, waktuAman } from '../../format';
import type { JtmRiwayat } from '../../rekaman-segmen';
import { ringkasRiwayat } from '../../rincian';

export function RiwayatTab({ id, offline }: { id: string; offline: boolean }) {
  const { data: riwayat = [], isLoading, error, refetch } = useRiwayatSegmenJtm(id, true);
  if (isLoading) return <Memuat />;

  function isi() {
    if (error || (offline && riwayat.length === 0)) {
      const judul = offline ? 'Riwayat butuh koneksi internet' : 'Gagal memuat riwayat';
      return (
        <KotakGagal
          judul={judul}
          pesan={error ? normalizeError(error).message : undefined}
          onUlang={() => void refetch()}
        />
      );
    }
    if (riwayat.length === 0) {
      const pesan =
        'Belum ada perubahan yang tercatat. Segmen hasil impor Excel tidak punya riwayat sampai pertama kali diubah.';
      return <KeadaanKosong pesan={pesan} />;
    }
    return (
      <KartuDetail judul="Riwayat perubahan" keterangan={`${riwayat.length} catatan`}>
        {riwayat.map((entri, ke) => (
          <Catatan key={entri.id} entri={entri} pertama={ke === 0} />
        ))}
      </KartuDetail>
    );
  }
  return <GulirDetail>{isi()}</GulirDetail>;
}

function Catatan({ entri, pertama }: { entri: JtmRiwayat; pertama: boolean }) {
  const { judul, rincian } = ringkasRiwayat(entri);
  return (
    <>
      {!pertama && <GarisDetail />}
      <View style={gaya.catatan}>
        <View style={gaya.kepala}>
          <Text variant="label" style={gaya.judul}>
            {judul}
          </Text>
          <Text variant="keterangan">{waktuAman(entri.timestamp) ?? '—'}</Text>
        </View>
        {rincian.map((teks, ke) => (
          <Text key={ke} variant="isi" warna="sekunder">
            {teks}
          </Text>
        ))}
        <Text variant="keterangan">{rangkai([entri.userName, entri.byRole]) || '—'}</Text>
      </View>
    </>
  );
}

const gaya = StyleSheet.create({
  catatan: { gap: 2 },
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  judul: { flex: 1, fontWeight: '700' },
});
