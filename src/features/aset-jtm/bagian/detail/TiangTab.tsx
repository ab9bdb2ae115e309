import { FlashList } from '@shopify/flash-list';
import ExternalLink from 'lucide-react-native/icons/external-link';
import { memo } from 'react';
import { Linking, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { BungkusBaris } from '@/components/daftar/Baris';
import { oranye } from '@/components/detail/warna';
import type { Letak } from '@/shared/geo/koordinat';
import { alamatCariPeta } from '@/shared/map/google-maps';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';

import { formatBentang, formatPanjang, labelKonduktor } from '../../format';
import type { JtmSegmenDetail, JtmTiang } from '../../rekaman-segmen';
import { catatanTiang, letakTiang, uraianTiang } from '../../rincian';

const kunciTiang = ({ id }: JtmTiang) => id;

/** The poles of a segment in their order. */
export function TiangTab({ record: { tiang, jumlahTiang, panjangMeter } }: { record: JtmSegmenDetail }) {
  const { bottom } = useSafeAreaInsets();
  return (
    <FlashList
      data={tiang}
      keyExtractor={kunciTiang}
      renderItem={({ item, index }) => (
        <BungkusBaris pertama={index === 0} terakhir={index === tiang.length - 1}>
          <TiangRow t={item} />
        </BungkusBaris>
      )}
      contentContainerStyle={{ paddingBottom: bottom }}
      ListHeaderComponent={
        <View style={[gaya.lajur, gaya.tepi]}>
          <Text variant="subjudul" role="heading" style={gaya.lebar}>
            Tiang menurut urutan
          </Text>
          <Text variant="keterangan" style={gaya.angka}>{`${jumlahTiang} tiang · ${formatPanjang(panjangMeter)}`}</Text>
        </View>
      }
      ListFooterComponent={
        <Text variant="keterangan" style={gaya.tepi}>
          {tiang.length > 0 ? catatanTiang(tiang) : 'Segmen ini belum punya tiang.'}
        </Text>
      }
    />
  );
}

const TiangRow = memo(function TiangRow({ t }: { t: JtmTiang }) {
  const palet = useWarna();
  const sambung = t.urutan === 0;
  const uraian = uraianTiang(t);
  const konduktor = labelKonduktor(t.jenisKonduktor, t.luasPenampang);
  const kuning = { color: palet.kuning[700] };
  const letak = letakTiang(t);
  return (
    <View style={gaya.baris}>
      <Text variant="label" style={[gaya.urutan, { color: sambung ? palet.redup : oranye(palet).teks }]}>
        {t.urutan}
      </Text>
      <View style={gaya.lebar}>
        <View style={gaya.lajur}>
          <Text
            variant="isi"
            warna={sambung ? 'sekunderLembut' : 'teks'}
            numberOfLines={1}
            style={[gaya.lebar, gaya.tebal]}
          >
            {t.nomorTiang}
            {uraian ? <Text variant="keterangan" style={gaya.uraian}>{`  ${uraian}`}</Text> : null}
          </Text>
          <Text variant="label" style={gaya.angka}>
            {typeof t.bentangMeter === 'number' ? (
              formatBentang(t.bentangMeter)
            ) : (
              <Text style={{ color: palet.abu[300] }}>—</Text>
            )}
            {(t.melompati ?? 0) > 0 && <Text style={kuning}> *</Text>}
          </Text>
        </View>
        <View style={gaya.lajur}>
          <Text
            variant="keterangan"
            warna={konduktor ? 'sekunderLembut' : 'redup'}
            numberOfLines={1}
            style={gaya.lebar}
          >
            {konduktor || (sambung ? '' : 'Konduktor —')}
          </Text>
          {letak ? (
            <TautanPeta nomor={t.nomorTiang} {...letak} />
          ) : (
            <Text variant="keterangan" style={[gaya.tebal, gaya.tanpaTautan, kuning]}>
              Tanpa koordinat
            </Text>
          )}
        </View>
      </View>
    </View>
  );
});

function TautanPeta({ nomor, lat, lng }: Letak & { nomor: string }) {
  const { aksen } = useWarna();
  const buka = () => Linking.openURL(alamatCariPeta(lat, lng)).catch(() => {});
  return (
    <Sentuh role="link" aria-label={`Buka tiang ${nomor} di peta`} onPress={buka} style={gaya.tautan}>
      <Text variant="keterangan" warna="aksen" style={gaya.angka}>{`${lat.toFixed(5)}, ${lng.toFixed(5)}`}</Text>
      <ExternalLink size={12} color={aksen} />
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  tepi: { paddingHorizontal: spacing.xl, paddingVertical: spacing.lg },
  baris: {
    flexDirection: 'row',
    gap: 10,
    paddingTop: spacing.md,
    paddingBottom: 2,
    paddingLeft: spacing.sm,
    paddingRight: spacing.lg,
  },
  urutan: { minWidth: 26, lineHeight: 20, textAlign: 'right', fontWeight: '700', fontVariant: ['tabular-nums'] },
  lajur: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  lebar: { flex: 1 },
  tebal: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  uraian: { fontSize: fontSize.tiny, fontWeight: '400', fontVariant: [] },
  angka: { fontVariant: ['tabular-nums'] },
  tautan: { minHeight: 28, flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  tanpaTautan: { lineHeight: 28 },
});
