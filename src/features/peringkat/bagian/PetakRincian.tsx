import ImageIcon from 'lucide-react-native/icons/image';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { CachedImage } from '@/components/foto/CachedImage';
import { useFotoGagal } from '@/components/foto/use-foto-gagal';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import { rumusTeks, teksAngka } from '../aturan';
import type { LaporanBerpoin } from '../rekaman';
import { LATAR_POIN, WARNA_EKSEKUSI_POIN } from '../warna';

interface PetakRincianProps {
  laporan: LaporanBerpoin;
  foto: string | null;
  /** Also names the officer, where a list has the entries of several. */
  bernama: boolean;
  onPress: (() => void) | null;
}

/** An entry with its photo, its points, and how they were made. */
export const PetakRincian = memo(function PetakRincian({ laporan, foto, bernama, onPress }: PetakRincianProps) {
  const { abu, kuning, sekunder, teksDiAksen } = useWarna();
  const { jenis, idLaporan, nama, poin, hitungan, subUlp } = laporan;
  const warnaJenis = WARNA_EKSEKUSI_POIN.get(jenis.toUpperCase()) ?? { teks: sekunder, latar: abu[100] };
  const asli = hitungan?.jumlahAsli ? ` · ditulis\u00A0${hitungan.jumlahAsli}` : '';
  const khusus = (hitungan?.koefisienWilayah ?? 1) !== 1;
  const tempat = gabungTeks(' · ', [subUlp, khusus && 'wilayah khusus']);
  return (
    <Sentuh
      disabled={!onPress}
      gayaMati={gaya.petak}
      aria-label={`${jenis} ${idLaporan}, ${teksAngka(poin)} poin`}
      onPress={() => onPress?.()}
      style={gaya.petak}
    >
      <View style={[gaya.foto, { backgroundColor: abu[100] }]}>
        <Foto key={foto} uri={foto} />
        <View style={gaya.atas}>
          <Text
            numberOfLines={1}
            style={[gaya.lencana, gaya.jenis, { color: warnaJenis.teks, backgroundColor: warnaJenis.latar }]}
          >
            {jenis.toUpperCase()}
          </Text>
          <Text style={[gaya.lencana, gaya.poin, { color: teksDiAksen, backgroundColor: LATAR_POIN }]}>
            {teksAngka(poin)}
          </Text>
        </View>
      </View>
      {bernama && (
        <Text variant="keterangan" warna="teks" numberOfLines={1}>
          {nama}
        </Text>
      )}
      <Text variant="keterangan" warna="sekunder" numberOfLines={1}>
        {idLaporan}
      </Text>
      <Text numberOfLines={2} style={[gaya.kecil, { color: hitungan?.catatan ? kuning[700] : sekunder }]}>
        {(hitungan?.catatan ?? rumusTeks(laporan)) + asli}
      </Text>
      {tempat !== '' && (
        <Text warna="redup" numberOfLines={1} style={gaya.kecil}>
          {tempat}
        </Text>
      )}
    </Sentuh>
  );
});

function Foto({ uri }: { uri: string | null }) {
  const { abu } = useWarna();
  const [gagal, saatGagal] = useFotoGagal(uri);
  if (!uri || gagal) return <ImageIcon size={24} color={abu[400]} />;
  return <CachedImage uri={uri} onError={saatGagal} style={StyleSheet.absoluteFill} />;
}

const gaya = StyleSheet.create({
  petak: { flex: 1, gap: 2 },
  foto: { aspectRatio: 1, alignItems: 'center', justifyContent: 'center', borderRadius: radius.md, overflow: 'hidden' },
  atas: { position: 'absolute', top: 0, left: 0, right: 0, flexDirection: 'row', gap: 2, padding: spacing.xs },
  lencana: {
    paddingHorizontal: spacing.xs,
    borderRadius: radius.sm,
    overflow: 'hidden',
    fontSize: fontSize.badge,
    fontWeight: '800',
  },
  jenis: { flexShrink: 1, marginRight: 'auto' },
  poin: { flexShrink: 0 },
  kecil: { fontSize: fontSize.tiny },
});
