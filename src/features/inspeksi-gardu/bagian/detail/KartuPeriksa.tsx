import { StyleSheet, View } from 'react-native';

import { DeretUbin, type FotoRincian } from '@/components/detail/DeretUbin';
import { KartuDetail } from '@/components/detail/KartuDetail';
import { FotoQueueBadge } from '@/components/sync/FotoQueueBadge';
import { angkaUkur, LABEL_ALAT, LABEL_TINGKAT, type PengukuranTier2 } from '@/features/inspeksi-rutin/aturan/ukur';
import { warnaTingkat } from '@/features/inspeksi-rutin/warna';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { LABEL_KOMPONEN, LABEL_KONDISI_KOMPONEN, type KomponenHasil } from '../../komponen';
import type { ItemInspeksi, LaporanLengkap } from '../../rekaman';
import { teksItem } from '../../rincian';
import { WARNA_STATUS, WARNA_TIDAK_ADA } from '../../warna';

interface KartuPeriksaProps {
  laporan: LaporanLengkap;
  /** In the order of the components. */
  foto: readonly (readonly FotoRincian[])[];
  semuaFoto: readonly FotoRincian[];
}

/** What was found on each component. */
export function KartuPeriksa({ laporan, foto, semuaFoto }: KartuPeriksaProps) {
  const { komponen, items } = laporan;
  const { garisHalus } = useWarna();
  if (!komponen) return <PeriksaLama laporan={laporan} />;
  const bertemuan = komponen.filter(({ kondisi }) => kondisi === 'TEMUAN').length;
  return (
    <KartuDetail
      judul="Daftar periksa"
      keterangan={`${bertemuan} temuan`}
      kanan={<FotoQueueBadge laporanId={laporan.id} />}
    >
      {komponen.map((hasil, ke) => (
        <View key={hasil.komponen} style={[gaya.blok, ke > 0 && { ...gaya.bergaris, borderTopColor: garisHalus }]}>
          <Komponen hasil={hasil} items={items.filter((item) => item.komponen === hasil.komponen)} />
          <DeretUbin foto={foto[ke] ?? []} semua={semuaFoto} />
        </View>
      ))}
    </KartuDetail>
  );
}

function Komponen({ hasil, items }: { hasil: KomponenHasil; items: readonly ItemInspeksi[] }) {
  const { gelap } = useWarna();
  const { komponen, kondisi, keterangan, pengukuran } = hasil;
  const tidakAda = kondisi === 'TIDAK_ADA';
  const color = teksBerwarnaTema(tidakAda ? WARNA_TIDAK_ADA : WARNA_STATUS[kondisi], gelap);
  return (
    <>
      <View style={gaya.kepala}>
        <Text variant="subjudul">{LABEL_KOMPONEN[komponen]}</Text>
        <Text variant="label" style={{ color }}>
          {tidakAda ? '— tidak ada' : LABEL_KONDISI_KOMPONEN[kondisi]}
        </Text>
      </View>
      {keterangan ? (
        <Text variant="isi" warna="sekunder">
          {keterangan}
        </Text>
      ) : null}
      {pengukuran?.map((entri) => (
        <BarisUkur key={entri.alat} entri={entri} />
      ))}
      {items.length > 0 && <Text variant="isi">{items.map((item) => teksItem(item)).join(' · ')}</Text>}
    </>
  );
}

function BarisUkur({ entri }: { entri: PengukuranTier2 }) {
  const { gelap } = useWarna();
  const { alat, tingkat, tingkatManual, alasanKoreksi } = entri;
  return (
    <Text variant="isi">
      {`${LABEL_ALAT[alat]} `}
      <Text style={gaya.tebal}>{angkaUkur(entri)}</Text>
      <Text style={[gaya.tebal, { color: warnaTingkat(tingkat, gelap) }]}>{`  ${LABEL_TINGKAT[tingkat]}`}</Text>
      {tingkatManual && alasanKoreksi ? <Text warna="redup">{`  · dikoreksi: ${alasanKoreksi}`}</Text> : null}
    </Text>
  );
}

/** A record from before there was a checklist. */
function PeriksaLama({ laporan: { items, pengukuran } }: { laporan: LaporanLengkap }) {
  const item = items.map((satu) => teksItem(satu, false)).join(', ');
  return (
    <KartuDetail judul="Daftar periksa" keterangan="tanpa daftar periksa">
      <Text variant="isi" warna="sekunder">
        {`Laporan lama tanpa daftar periksa komponen.${item && ` Item: ${item}.`}`}
      </Text>
      {pengukuran?.map((entri, ke) => (
        <BarisUkur key={ke} entri={entri} />
      ))}
    </KartuDetail>
  );
}

const gaya = StyleSheet.create({
  blok: { gap: spacing.sm },
  bergaris: { paddingTop: spacing.lg, borderTopWidth: 1 },
  kepala: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.md },
  tebal: { fontWeight: '700' },
});
