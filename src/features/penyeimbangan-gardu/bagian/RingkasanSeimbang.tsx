import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { GarisDetail } from '@/components/detail/KartuDetail';
import { isSatuFasa } from '@/features/gardu/aturan/beban';
import { faseBersatuan, faseDiukur, fmtUkur } from '@/features/pengukuran-gardu/aturan/fase';
import { persenBeban } from '@/features/pengukuran-gardu/aturan/jurusan';
import { KerangkaRingkasan, teksBeban } from '@/features/pengukuran-gardu/bagian/KerangkaRingkasan';
import { Lencana } from '@/shared/ui/Chip';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';

import { perSisi, type PerSisi } from '../aturan/sisi';
import {
  catatanDiseimbangkan,
  keduaSisi,
  unbalancePerSisi,
  type JurusanSeimbang,
  type TotalSeimbang,
} from '../aturan/total';
import { BandingUnbalance, BarisBanding, KelompokBanding } from './Banding';

interface RingkasanSeimbangProps {
  jurusan: readonly JurusanSeimbang[];
  total: TotalSeimbang;
  fasa: number | null;
  kapasitasKva: number | null;
  /** The figures are those of a form, and not saved yet. */
  pratinjau?: boolean;
}

/** What a balancing did to the whole substation, and to the unbalance of each direction. */
export function RingkasanSeimbang({ jurusan, total, fasa, kapasitasKva, pratinjau }: RingkasanSeimbangProps) {
  const satuFasa = isSatuFasa(fasa);
  const beban = perSisi((sisi) => persenBeban(total[sisi].kvaTotal, kapasitasKva));
  const bacaan = (satuan: 'A' | 'V') =>
    faseBersatuan(satuan, faseDiukur(satuFasa)).map((fase) => (
      <BarisBanding
        key={fase}
        label={fase.toUpperCase()}
        {...perSisi((sisi) => fmtUkur(total[sisi][fase], satuan === 'V' ? 0 : 1))}
      />
    ));

  return (
    <KerangkaRingkasan
      judul="Total Gardu · Sebelum → Sesudah"
      jumlah={jurusan.length}
      persenBeban={beban.sesudah}
      pratinjau={pratinjau}
    >
      <KelompokBanding judul="ARUS Σ (A)">{bacaan('A')}</KelompokBanding>
      <KelompokBanding judul="TEGANGAN TERENDAH (V) · DAYA">
        {bacaan('V')}
        <BarisBanding label="kVA Σ" {...perSisi((sisi) => fmtUkur(total[sisi].kvaTotal))} />
        <BarisBanding label="Beban" {...perSisi((sisi) => teksBeban(beban[sisi], kapasitasKva))} />
      </KelompokBanding>
      {!satuFasa && (
        <>
          <GarisDetail />
          <KelompokBanding judul="UNBALANCE (PRA) · ≤ 10% SEIMBANG · > 20% TIDAK SEIMBANG">
            <BarisUnbalance label="Total gardu" tebal {...unbalancePerSisi(total, fasa)} />
            {jurusan.map((satu, ke) => (
              <BarisUnbalance
                key={ke}
                label={`Jurusan ${satu.nomor}`}
                tanda={satu.diseimbangkan === true}
                {...unbalancePerSisi(keduaSisi(satu), fasa)}
              />
            ))}
          </KelompokBanding>
        </>
      )}
      <Text variant="keterangan">{catatanDiseimbangkan(jurusan)}</Text>
    </KerangkaRingkasan>
  );
}

interface BarisUnbalanceProps extends PerSisi<number | null> {
  label: string;
  tanda?: boolean;
  tebal?: boolean;
}

/** Its props are plain values, so that a keystroke in one of twenty directions redraws only that one's line. */
const BarisUnbalance = memo(function BarisUnbalance({ label, tanda, tebal, ...pct }: BarisUnbalanceProps) {
  return (
    <View style={gaya.baris}>
      <Text variant="label" numberOfLines={1} style={tebal && gaya.tebal}>
        {label}
      </Text>
      {tanda && <Lencana label="DISEIMBANGKAN" nada="aksen" style={gaya.tanda} gayaLabel={gaya.teksTanda} />}
      <BandingUnbalance pct={pct} />
    </View>
  );
});

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  tebal: { fontWeight: '800' },
  tanda: { paddingHorizontal: spacing.sm, paddingVertical: 0 },
  teksTanda: { fontSize: fontSize.axis },
});
