import { StyleSheet, View } from 'react-native';

import { GarisDetail, KartuDetail } from '@/components/detail/KartuDetail';
import { warnaTransparan } from '@/shared/ui/kontras';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { fmtTetap } from '@/shared/util/angka';

import type { BebanBaris, WaktuUkur } from '../../aturan/beban';
import { selisihSiangMalam } from '../../aturan/pengukuran';
import { warnaPersenBeban, warnaWaktu } from '../../warna';
import { TeksBerwarna } from '../TeksBerwarna';
import { IKON_WAKTU } from './waktu';

interface SiangMalamProps {
  siang: BebanBaris | undefined;
  malam: BebanBaris | undefined;
  waktuPuncak: WaktuUkur | null;
  kapasitas: number | null;
}

/** The newest measurement by day beside the newest by night. */
export function SiangMalam({ siang, malam, waktuPuncak, kapasitas }: SiangMalamProps) {
  return (
    <KartuDetail judul="Siang vs Malam" keterangan="Pengukuran terakhir tiap waktu">
      <View style={gaya.pasangan}>
        <BebanCardCompact waktu="Siang" beban={siang} kapasitas={kapasitas} highlight={waktuPuncak === 'Siang'} />
        <BebanCardCompact waktu="Malam" beban={malam} kapasitas={kapasitas} highlight={waktuPuncak === 'Malam'} />
      </View>
      <GarisDetail />
      <SelisihSiangMalam siang={siang} malam={malam} />
    </KartuDetail>
  );
}

function SelisihSiangMalam({ siang, malam }: Pick<SiangMalamProps, 'siang' | 'malam'>) {
  const warna = warnaWaktu(useWarna());
  if (!siang || !malam) return <Text variant="keterangan">Perbandingan butuh pengukuran siang dan malam.</Text>;
  const { waktu, teks } = selisihSiangMalam(siang.iPeak, malam.iPeak);
  return (
    <View style={gaya.baris}>
      <Text variant="keterangan" style={gaya.penuh}>
        Selisih arus puncak
      </Text>
      <TeksBerwarna variant="label" color={warna[waktu].color}>
        {teks}
      </TeksBerwarna>
    </View>
  );
}

interface CompactProps {
  waktu: WaktuUkur;
  beban: BebanBaris | undefined;
  kapasitas: number | null;
  highlight: boolean;
}

function BebanCardCompact({ waktu, beban, kapasitas, highlight }: CompactProps) {
  const palet = useWarna();
  const { color, bg } = warnaWaktu(palet)[waktu];
  const Icon = IKON_WAKTU[waktu];
  const rupa = highlight
    ? { backgroundColor: bg, borderColor: warnaTransparan(color, 0.25) }
    : { backgroundColor: palet.permukaanMuda, borderColor: palet.abu[100] };
  return (
    <View accessible style={[gaya.kartu, rupa]}>
      <View style={[gaya.baris, gaya.berlipat]}>
        <View style={[gaya.ikon, { backgroundColor: highlight ? palet.permukaan : bg }]}>
          <Icon size={14} color={color} />
        </View>
        <Text variant="label" style={gaya.melebar}>
          {waktu}
        </Text>
        {highlight && (
          <TeksBerwarna variant="rubrik" color={color}>
            Puncak
          </TeksBerwarna>
        )}
      </View>
      {beban ? <Angka beban={beban} kapasitas={kapasitas} /> : <Text variant="keterangan">Belum ada data</Text>}
    </View>
  );
}

function Angka({
  beban: { iPeak, pctLoad, sKva, tanggal },
  kapasitas,
}: {
  beban: BebanBaris;
  kapasitas: number | null;
}) {
  return (
    <View>
      <View style={gaya.angka}>
        <Text variant="judul">
          {fmtTetap(iPeak)}
          <Text variant="keterangan"> A</Text>
        </Text>
        {pctLoad !== null && (
          <TeksBerwarna variant="label" color={warnaPersenBeban(pctLoad)}>{`${fmtTetap(pctLoad)}%`}</TeksBerwarna>
        )}
      </View>
      {sKva !== null && (
        <Text variant="keterangan" warna="sekunder">
          {`${fmtTetap(sKva)}${kapasitas === null ? '' : `/${kapasitas}`} kVA`}
        </Text>
      )}
      {tanggal ? <Text variant="keterangan">{tanggal}</Text> : null}
    </View>
  );
}

const gaya = StyleSheet.create({
  pasangan: { flexDirection: 'row', gap: spacing.md },
  kartu: { flex: 1, gap: spacing.sm, padding: 10, borderWidth: 1, borderRadius: radius.lg },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  // With enlarged letters "Puncak" goes under "Malam".
  berlipat: { flexWrap: 'wrap' },
  melebar: { flexGrow: 1 },
  penuh: { flex: 1 },
  ikon: { width: 24, height: 24, alignItems: 'center', justifyContent: 'center', borderRadius: radius.full },
  angka: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', justifyContent: 'space-between' },
});
