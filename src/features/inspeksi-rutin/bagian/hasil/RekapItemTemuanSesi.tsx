import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { Kartu } from '@/shared/ui/Kartu';
import { KeadaanKosong } from '@/shared/ui/Keadaan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import {
  keteranganJenis,
  rekapItemTemuan,
  type JenisTemuanSesi,
  type KategoriTemuanSesi,
} from '../../aturan/rekap-temuan';
import type { HasilInspeksi } from '../../rekaman';

/** What a session has found, counted by category and kind. */
export function RekapItemTemuanSesi({ hasil }: { hasil: readonly HasilInspeksi[] }) {
  const { kelompok, jumlah, titik } = useMemo(() => rekapItemTemuan(hasil), [hasil]);
  if (titik === 0) return <KeadaanKosong pesan="Belum ada temuan di sesi ini." />;
  return (
    <Kartu style={gaya.kartu}>
      <Text variant="keterangan">
        <Text style={gaya.tebal}>{jumlah}</Text>
        {' item · '}
        <Text style={gaya.tebal}>{titik}</Text>
        {` titik · ${kelompok.length} kategori`}
      </Text>
      {kelompok.map((satu) => (
        <Kategori key={satu.kategori.toUpperCase()} kelompok={satu} />
      ))}
    </Kartu>
  );
}

function Kategori({ kelompok }: { kelompok: KategoriTemuanSesi }) {
  const { kategori, titik, jumlah, baris } = kelompok;
  return (
    <View style={[gaya.kategori, { borderTopColor: useWarna().garisHalus }]}>
      <View style={gaya.baris}>
        <Text variant="rubrik" numberOfLines={1} style={gaya.nama}>
          {kategori.toUpperCase()}
        </Text>
        <Text variant="keterangan">{gabungTeks(' · ', [`${jumlah} item`, titik !== jumlah && `${titik} titik`])}</Text>
      </View>
      {baris.map((satu) => (
        <Jenis key={satu.jenis.toUpperCase()} jenis={satu} />
      ))}
    </View>
  );
}

function Jenis({ jenis }: { jenis: JenisTemuanSesi }) {
  const keterangan = keteranganJenis(jenis);
  return (
    <View style={gaya.baris}>
      <Text variant="label" numberOfLines={1} style={gaya.nama}>
        {jenis.jenis}
        {keterangan ? <Text variant="keterangan" style={gaya.biasa}>{`  ${keterangan}`}</Text> : null}
      </Text>
      {jenis.titik !== jenis.jumlah && <Text variant="keterangan">{`${jenis.titik} titik`}</Text>}
      <Text variant="label" style={gaya.jumlah}>
        {jenis.jumlah}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  kartu: { gap: spacing.lg },
  kategori: { gap: spacing.md, paddingTop: spacing.lg, borderTopWidth: 1 },
  baris: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.md },
  nama: { flex: 1 },
  biasa: { fontWeight: '400' },
  tebal: { fontWeight: '700' },
  jumlah: { minWidth: 28, textAlign: 'right', fontWeight: '700', fontVariant: ['tabular-nums'] },
});
