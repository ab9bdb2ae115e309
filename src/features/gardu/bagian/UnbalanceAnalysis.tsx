import Scale from 'lucide-react-native/icons/scale';
import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { fmtTetap } from '@/shared/util/angka';

import { analisaPengukuran, fmtSelisih, LEVEL_UNBALANCE, type BacaanAnalisa, type Level } from '../aturan/analisa';
import { isSatuFasa, positif } from '../aturan/beban';
import { LABEL_TINGKAT_UNBALANCE, terukur, type AnalisaUnbalance } from '../aturan/unbalance';

const NADA = { good: 'ok', warning: 'pending', bad: 'bahaya' } as const;

const warnaLevel = (level: Level) => `${NADA[level]}Teks` as const;

const ampere = (arus: number) => `${fmtTetap(arus)} A`;

interface UnbalanceAnalysisProps extends BacaanAnalisa {
  title?: string;
  /** Leaves the load out, for a screen that shows it elsewhere. The badge and the advice still follow it. */
  tanpaKapasitas?: boolean;
}

/** What one set of readings says about load, balance and voltage, and what to do about it. */
export const UnbalanceAnalysis = memo(function UnbalanceAnalysis(props: UnbalanceAnalysisProps) {
  const { title = 'Analisa Pengukuran', tanpaKapasitas = false, ...bacaan } = props;
  const palet = useWarna();
  const gaya = gayaAnalisa(palet);
  const analisa = analisaPengukuran(bacaan);
  if (!analisa) {
    return (
      <Text variant="keterangan" style={gaya.kosong}>
        {isSatuFasa(bacaan.fasa)
          ? 'Isi arus R atau tegangan FN untuk analisa.'
          : 'Isi arus R/S/T atau tegangan FF/FN untuk analisa.'}
      </Text>
    );
  }

  const { lencana, kapasitas, unbalance, adaArusSatuFasa, tegangan, saran } = analisa;
  return (
    <KartuDetail>
      <View style={gaya.judul}>
        <View style={gaya.nama}>
          <Scale size={16} color={palet.sekunder} />
          <Text variant="subjudul" role="heading" style={gaya.menyusut}>
            {title}
          </Text>
        </View>
        <Lencana label={lencana.label} nada={NADA[lencana.level]} style={gaya.diKanan} gayaLabel={gaya.lencana} />
      </View>
      {kapasitas && !tanpaKapasitas && (
        <Bagian judul="BEBAN vs KAPASITAS TRAFO" status={kapasitas.statusLabel} level={kapasitas.statusLevel}>
          <View style={gaya.deret}>
            <MetricCell label="Daya (S)" value={`${fmtTetap(kapasitas.sKva)} kVA`} />
            <MetricCell label="Kapasitas" value={`${bacaan.kapasitasKva} kVA`} />
            <MetricCell label="Loading" value={`${fmtTetap(kapasitas.loadPct, 0)}%`} />
          </View>
        </Bagian>
      )}
      {unbalance && <ArusTigaFasa {...unbalance} />}
      {adaArusSatuFasa && <ArusSatuFasa {...bacaan} />}
      {tegangan.length > 0 && (
        <Bagian judul="TEGANGAN vs NOMINAL">
          {tegangan.map(({ label, actual, nominal, deviationPct, statusLevel }) => (
            <PhaseRow
              key={label}
              label={label}
              value={`${fmtTetap(actual, 0)} / ${nominal} V`}
              delta={`${fmtSelisih(deviationPct)}%`}
              level={statusLevel}
            />
          ))}
        </Bagian>
      )}
      {saran.length > 0 && (
        <Bagian judul="SARAN PERBAIKAN">
          {saran.map((teks) => (
            <Text key={teks} variant="label" warna="sekunder" style={gaya.saran}>{`• ${teks}`}</Text>
          ))}
        </Bagian>
      )}
    </KartuDetail>
  );
});

function ArusTigaFasa({ avg, pct, tingkat, netralRatioPct, perFase }: AnalisaUnbalance) {
  return (
    <Bagian judul="BEBAN ARUS" status={LABEL_TINGKAT_UNBALANCE[tingkat]} level={LEVEL_UNBALANCE[tingkat]}>
      <View style={gayaAnalisa(useWarna()).deret}>
        <MetricCell label="Rata-rata" value={ampere(avg)} />
        <MetricCell label="Unbalance (PRA)" value={`${fmtTetap(pct)}%`} />
        {netralRatioPct !== null && <MetricCell label="IN / Iavg" value={`${fmtTetap(netralRatioPct, 0)}%`} />}
      </View>
      {perFase.map(({ key, value, deltaFromAvg }) => (
        <PhaseRow
          key={key}
          label={`Fasa ${key.toUpperCase()}`}
          value={ampere(value)}
          delta={`${fmtSelisih(deltaFromAvg)} A`}
        />
      ))}
    </Bagian>
  );
}

function ArusSatuFasa({ r, s, n }: BacaanAnalisa) {
  return (
    <Bagian judul="BEBAN ARUS">
      <View style={gayaAnalisa(useWarna()).deret}>
        {terukur(r) && <MetricCell label="Fasa R" value={ampere(r)} />}
        {positif(s) && <MetricCell label="Fasa S" value={ampere(s)} />}
        {terukur(n) && <MetricCell label="Netral" value={ampere(n)} />}
        <MetricCell label="Unbalance" value="Tidak berlaku" />
      </View>
    </Bagian>
  );
}

interface BagianProps {
  judul: string;
  status?: string;
  level?: Level;
  children: ReactNode;
}

function Bagian({ judul, status, level, children }: BagianProps) {
  return (
    <View style={gayaAnalisa(useWarna()).bagian}>
      <Text variant="rubrik">
        {judul}
        {level && <Text warna={warnaLevel(level)}>{` · ${status}`}</Text>}
      </Text>
      {children}
    </View>
  );
}

function MetricCell({ label, value }: { label: string; value: string }) {
  const gaya = gayaAnalisa(useWarna());
  return (
    <View style={gaya.sel}>
      <Text variant="keterangan" numberOfLines={1} adjustsFontSizeToFit style={gaya.labelSel}>
        {label}
      </Text>
      <Text variant="subjudul" style={gaya.angka}>
        {value}
      </Text>
    </View>
  );
}

function PhaseRow({ label, value, delta, level }: { label: string; value: string; delta: string; level?: Level }) {
  const gaya = gayaAnalisa(useWarna());
  return (
    <View style={gaya.kepala}>
      <Text variant="label" warna="sekunderLembut" style={gaya.labelFasa}>
        {label}
      </Text>
      <Text variant="label" style={[gaya.penuh, gaya.angka]}>
        {value}
      </Text>
      <Text variant="label" warna={level ? warnaLevel(level) : 'redup'} style={gaya.angka}>
        {delta}
      </Text>
    </View>
  );
}

const gayaAnalisa = buatGaya((palet) =>
  StyleSheet.create({
    kosong: {
      padding: spacing.lg,
      borderWidth: 1,
      borderStyle: 'dashed',
      borderRadius: radius.lg,
      borderColor: palet.kontrol,
      textAlign: 'center',
    },
    kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    // The badge goes under a title that leaves it too little room, rather than break a long word.
    judul: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
    nama: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, maxWidth: '100%' },
    diKanan: { marginLeft: 'auto' },
    menyusut: { flexShrink: 1 },
    penuh: { flex: 1 },
    lencana: { fontSize: fontSize.tiny, fontWeight: '700' },
    bagian: { gap: spacing.sm, paddingTop: spacing.lg, borderTopWidth: 1, borderTopColor: palet.garisHalus },
    deret: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.md, rowGap: spacing.sm },
    // A long label makes its column wider, so that it doesn't run into the next one on a narrow phone.
    sel: { minWidth: '29%' },
    labelSel: { fontSize: fontSize.badge, textTransform: 'uppercase' },
    labelFasa: { width: 56 },
    angka: { fontVariant: ['tabular-nums'] },
    saran: { fontWeight: '400' },
  }),
);
