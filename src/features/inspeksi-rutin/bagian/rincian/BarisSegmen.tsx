import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';

import { JudulBaris, TeksBaris, TeksKecil } from '@/components/daftar/Baris';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { namaRapi } from '@/shared/util/nama-rapi';
import { gabungTeks } from '@/shared/util/teks';
import { formatTanggalLengkap } from '@/shared/util/wita';

import type { BarisUmurSegmen } from '../../aturan/rincian';
import { KATEGORI_UMUR } from '../../warna';

interface BarisSegmenUIProps {
  baris: BarisUmurSegmen;
  /** Opens the last patrol. */
  onBuka?: () => void;
}

/** A segment with the age of its last patrol. */
export function BarisSegmenUI({ baris, onBuka }: BarisSegmenUIProps) {
  const { kategori, segmen, terdaftar, stat, umurHari } = baris;
  const { label, warna } = KATEGORI_UMUR[kategori];
  const { gelap, pudar } = useWarna();
  const isi = (
    <>
      <View style={[gaya.titik, { backgroundColor: warna }]} />
      <View style={gaya.isi}>
        <JudulBaris lanjutan={terdaftar ? null : '· tak terdaftar'}>{namaRapi(segmen) || '—'}</JudulBaris>
        <TeksBaris>{teksTerakhir(baris)}</TeksBaris>
        {stat && stat.kunjunganPeriode > 0 ? (
          <TeksKecil>
            {gabungTeks(' · ', [
              `${stat.kunjunganPeriode} kunjungan periode ini`,
              stat.hasilTemuanPeriode > 0 && `${stat.hasilTemuanPeriode} bermasalah`,
            ])}
          </TeksKecil>
        ) : null}
      </View>
      <Text variant="label" style={[gaya.umur, { color: teksBerwarnaTema(warna, gelap) }]}>
        {umurHari === null ? 'Belum' : `${umurHari} hr`}
      </Text>
    </>
  );
  if (!onBuka) return <View style={gaya.baris}>{isi}</View>;
  return (
    <Sentuh aria-label={`${segmen}, ${label}. Buka patroli terakhir`} onPress={onBuka} style={gaya.baris}>
      {isi}
      <ChevronRight size={16} color={pudar} />
    </Sentuh>
  );
}

function teksTerakhir({ stat }: BarisUmurSegmen): string {
  if (!stat) return 'Belum pernah disusuri';
  const { tanggalInspeksi, createdByName } = stat.terakhir;
  return gabungTeks(' · ', [`Terakhir ${formatTanggalLengkap(tanggalInspeksi)}`, namaRapi(createdByName)]);
}

const gaya = StyleSheet.create({
  baris: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 56,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.md,
  },
  titik: { width: 9, height: 9, borderRadius: radius.full },
  isi: { flex: 1, gap: 1 },
  umur: { fontWeight: '700', fontVariant: ['tabular-nums'] },
});
