import { StyleSheet, View } from 'react-native';

import { GarisDetail, KartuDetail } from '@/components/detail/KartuDetail';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { fmtDesimal, fmtTetap } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';

import { positif } from '../../aturan/beban';
import { kategoriKalkulasiGardu, warnaKategori } from '../../aturan/kategori';
import { rumusDaya, type BebanPengukuran } from '../../aturan/pengukuran';
import { Batang } from '../Batang';
import { TeksBerwarna } from '../TeksBerwarna';
import { TandaWaktu } from './waktu';

/** Always with its one decimal: "1.234,0". */
const fmtArus = (arus: number) => fmtDesimal(arus, 1).replace(/^[^,]*$/, '$&,0');

interface HeroProps {
  beban: BebanPengukuran;
  kapasitas: number | null;
  /** There is a measurement by day and one by night. */
  adaPembanding: boolean;
  onOpen: () => void;
}

/** The measurement that stands for the substation, and how its load was worked out. */
export function BebanPuncakHero({ beban, kapasitas, adaPembanding, onOpen }: HeroProps) {
  const { waktu, tanggal, iPeak, iAvg, sKva, pctLoad, fasa } = beban;
  const warna = warnaKategori(kategoriKalkulasiGardu(beban, { fasa }).beban);
  const asal = adaPembanding ? 'tertinggi dari Siang dan Malam terakhir' : 'belum ada pembanding Siang/Malam';
  return (
    <KartuDetail judul="Beban puncak" kanan={waktu && <TandaWaktu waktu={waktu} />}>
      <View>
        <View style={gaya.utama}>
          {pctLoad === null ? (
            <Text variant="besar">{`${fmtTetap(iPeak)} A`}</Text>
          ) : (
            <TeksBerwarna variant="besar" color={warna}>{`${fmtTetap(pctLoad)}%`}</TeksBerwarna>
          )}
          <Text variant="label" warna="sekunderLembut">
            {pctLoad === null ? 'arus puncak' : `dari kapasitas ${kapasitas} kVA`}
          </Text>
        </View>
        <Text variant="keterangan">{gabungTeks(' · ', [tanggal, asal])}</Text>
      </View>
      <ArusPerFasa {...beban} />
      <GarisDetail />
      <View style={gaya.daftar}>
        <HasilRow label="I puncak" hasil={`${fmtTetap(iPeak)} A`} rumus="fasa tertinggi" />
        <HasilRow label="I beban" hasil={`${fmtTetap(iAvg)} A`} rumus={fasa >= 3 ? '(R + S + T) ÷ 3' : 'R + S + T'} />
        {sKva !== null && <HasilRow label="Daya" hasil={`${fmtTetap(sKva)} kVA`} rumus={rumusDaya(beban)} />}
      </View>
      <Tombol rupa="lembut" label={`Buka laporan ${beban.idLaporan}`} onPress={onOpen} />
    </KartuDetail>
  );
}

function ArusPerFasa({ r, s, t, n }: BebanPengukuran) {
  const { aksenIsi, slate } = useWarna();
  const arus = Object.entries({ R: r, S: s, T: t, N: n }).flatMap(([fasa, nilai]) =>
    positif(nilai) ? [{ fasa, nilai }] : [],
  );
  if (arus.length === 0) return null;
  const terbesar = Math.max(...arus.map(({ nilai }) => nilai));
  return (
    <View style={gaya.daftar}>
      <Text variant="rubrik">Arus per fasa</Text>
      {arus.map(({ fasa, nilai }) => (
        <View key={fasa} accessible style={gaya.baris}>
          <Text variant="label" style={gaya.fasa}>
            {fasa}
          </Text>
          <View style={gaya.penuh}>
            <Batang persen={Math.max(3, (nilai / terbesar) * 100)} warna={fasa === 'N' ? slate[400] : aksenIsi} />
          </View>
          <Text variant="label" style={gaya.arus}>{`${fmtArus(nilai)} A`}</Text>
        </View>
      ))}
    </View>
  );
}

function HasilRow({ label, hasil, rumus }: { label: string; hasil: string; rumus?: string }) {
  return (
    <View accessible style={gaya.baris}>
      <Text variant="keterangan" numberOfLines={1} style={gaya.label}>
        {label}
      </Text>
      <Text variant="label" style={gaya.hasil}>
        {hasil}
      </Text>
      <Text variant="keterangan" numberOfLines={1} style={gaya.rumus}>
        {rumus}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  utama: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: spacing.md },
  daftar: { gap: spacing.sm },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  penuh: { flex: 1 },
  fasa: { width: 14 },
  arus: { minWidth: 68, textAlign: 'right', fontVariant: ['tabular-nums'] },
  label: { width: 78 },
  hasil: { flexShrink: 0, fontWeight: '800' },
  rumus: { flex: 1, fontSize: fontSize.tiny, textAlign: 'right' },
});
