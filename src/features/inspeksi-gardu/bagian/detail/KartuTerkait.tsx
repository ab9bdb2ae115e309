import { router } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import History from 'lucide-react-native/icons/history';
import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { labelStatusTemuan } from '@/features/temuan/status';
import { formatDateShort } from '@/shared/dashboard/periode';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { bukaInspeksi } from '../../alamat';
import { LABEL_KOMPONEN } from '../../komponen';
import type { DetailLaporanGardu, RiwayatInspeksi, TemuanInspeksi } from '../../rekaman';
import { WARNA_STATUS } from '../../warna';

function kosongTemuan({ laporan }: DetailLaporanGardu, pending: boolean): string {
  if (pending) return 'Temuan Gardu dibuat server sesudah laporan terkirim.';
  return laporan.kondisi === 'TEMUAN'
    ? 'Temuan belum terbentuk atau di luar hak baca Anda.'
    : 'Tanpa temuan — gardu tercatat baik.';
}

/** The findings that the server has made from the inspection. */
export function KartuTemuan({ detail, pending }: { detail: DetailLaporanGardu; pending: boolean }) {
  const { temuan } = detail;
  return (
    <KartuDetail judul="Temuan" keterangan={`${temuan.length} temuan`}>
      {temuan.length === 0 && (
        <Text variant="isi" warna="sekunder">
          {kosongTemuan(detail, pending)}
        </Text>
      )}
      {temuan.map((satu) => (
        <BarisTemuan key={satu.id} temuan={satu} />
      ))}
    </KartuDetail>
  );
}

function BarisTemuan({ temuan: { id, idLaporan, status, komponen, deskripsi } }: { temuan: TemuanInspeksi }) {
  const { pudar } = useWarna();
  return (
    <Sentuh role="link" onPress={() => router.push({ pathname: '/temuan/[id]', params: { id } })} style={gaya.baris}>
      <View style={gaya.penuh}>
        <Text variant="label" warna="aksen">
          {idLaporan}
          {komponen && <Text warna="sekunder">{`  ${LABEL_KOMPONEN[komponen]}`}</Text>}
        </Text>
        {deskripsi ? (
          <Text variant="keterangan" numberOfLines={2}>
            {deskripsi}
          </Text>
        ) : null}
      </View>
      <Text variant="keterangan" warna="sekunder">
        {labelStatusTemuan(status)}
      </Text>
      <ChevronRight size={16} color={pudar} />
    </Sentuh>
  );
}

/** The other inspections of the substation. */
export function KartuRiwayat({ riwayat }: { riwayat: readonly RiwayatInspeksi[] }) {
  return (
    <KartuDetail judul="Riwayat inspeksi gardu ini" keterangan={`${riwayat.length} laporan lain`}>
      {riwayat.length === 0 && (
        <Text variant="isi" warna="sekunder">
          Belum ada laporan lain untuk gardu ini.
        </Text>
      )}
      {riwayat.map((satu) => (
        <BarisRiwayat key={satu.id} riwayat={satu} />
      ))}
    </KartuDetail>
  );
}

function BarisRiwayat({ riwayat }: { riwayat: RiwayatInspeksi }) {
  const { gelap, redup } = useWarna();
  const { id, tier, tanggalInspeksi, kondisi, jumlahTemuan, petugas, status } = riwayat;
  const dibatalkan = status === 'DIBATALKAN' ? ' · dibatalkan' : '';
  return (
    <Sentuh role="link" onPress={() => bukaInspeksi(id)} style={gaya.baris}>
      <History size={16} color={redup} />
      <View style={gaya.penuh}>
        <Text variant="label">{formatDateShort(tanggalInspeksi)}</Text>
        <Text variant="keterangan" numberOfLines={1}>{`Tier ${tier} · ${petugas ?? '—'}${dibatalkan}`}</Text>
      </View>
      <Text variant="label" style={{ color: teksBerwarnaTema(WARNA_STATUS[kondisi], gelap) }}>
        {kondisi === 'TEMUAN' ? `${jumlahTemuan} temuan` : 'Baik'}
      </Text>
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  penuh: { flex: 1 },
});
