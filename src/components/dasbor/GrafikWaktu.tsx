import ChartColumn from 'lucide-react-native/icons/chart-column';
import Grid3x3 from 'lucide-react-native/icons/grid-3x3';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import {
  granularitas,
  jumlahkan,
  susunBatang,
  susunMatriks,
  type BatangWaktu,
  type SatuanBatang,
  type TitikWaktu,
} from '@/shared/dashboard/deret-waktu';
import { batangTerpilih, selTerpilih, tajukBatang, tajukMatriks, type Ukuran } from '@/shared/dashboard/grafik-waktu';
import type { BacaTeks } from '@/shared/dashboard/kelompok';
import type { PeriodRange } from '@/shared/dashboard/periode';
import { useModeGrafik, type ModeGrafik } from '@/shared/dashboard/use-mode';
import { enkodeWaktu, type KunciWaktu } from '@/shared/dashboard/waktu';
import { useWarna } from '@/shared/ui/tema';
import { radius, spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';
import { fmtBulat } from '@/shared/util/angka';
import { hariIniLokal } from '@/shared/util/hari';

import { AJAKAN_SARING, JudulBagian, KartuDasbor, TajukGrafik } from './KartuDashboard';
import { PlotBatang } from './PlotBatang';
import { PlotMatriks } from './PlotMatriks';

/** Keep the functions stable: a new one goes through all records again. */
interface Props<T> {
  items: readonly T[];
  tanggal: BacaTeks<T>;
  nilai: (row: T) => number;
  /** The unit word of the values: "pohon". */
  satuan: string;
  /** Names the heat map's rows. Without it there is one row, "Total". */
  baris?: BacaTeks<T>;
  /** Where it has no end, the chart ends with its records. */
  rentang: PeriodRange;
  format?: (nilai: number) => string;
  /** The dashboard's time filter. Without `onSaring`, a tap only marks a bar or a cell. */
  saring?: readonly KunciWaktu[];
  onSaring?: (nilai: KunciWaktu) => void;
}

/** The records over the period, as bars or as a heat map by unit. */
export function GrafikWaktu<T>(props: Props<T>) {
  const { items, tanggal, nilai, baris, satuan, format = fmtBulat, onSaring } = props;
  const { from, to } = props.rentang;
  const [mode, setMode] = useModeGrafik();

  const deret = useMemo(() => {
    const titik: TitikWaktu[] = [];
    for (const row of items) {
      const hari = tanggal(row);
      if (hari) titik.push({ tanggal: hari, nilai: nilai(row), baris: baris && (baris(row) ?? null) });
    }
    const rentang = { from, to };
    const unit = granularitas(titik, rentang);
    return { titik, rentang, unit, batang: susunBatang(titik, rentang, unit) };
  }, [items, tanggal, nilai, baris, from, to]);

  // The chart's own selection, used without `onSaring`. It is cleared when the records or the mode change.
  const [tanda, setTanda] = useState<{ deret: Deret; mode: ModeGrafik; nilai: KunciWaktu } | null>(null);
  if (tanda && (tanda.deret !== deret || tanda.mode !== mode)) setTanda(null);
  const tandai = (baru: KunciWaktu) => setTanda(tanda?.nilai === baru ? null : { deret, mode, nilai: baru });

  if (deret.batang.length === 0) return null;
  const Isi = mode === 'batang' ? IsiBatang : IsiKalender;
  return (
    <KartuDasbor>
      <Isi
        deret={deret}
        ukuran={{ satuan, format }}
        saring={onSaring ? (props.saring ?? []) : tanda ? [tanda.nilai] : []}
        onPilih={onSaring ?? tandai}
        ajakan={onSaring ? AJAKAN_SARING : ''}
      />
      <SaklarMode mode={mode} onChange={setMode} />
    </KartuDasbor>
  );
}

interface Deret {
  titik: readonly TitikWaktu[];
  rentang: PeriodRange;
  unit: SatuanBatang;
  batang: readonly BatangWaktu[];
}

interface IsiProps {
  deret: Deret;
  ukuran: Ukuran;
  saring: readonly KunciWaktu[];
  onPilih: (nilai: KunciWaktu) => void;
  /** Ends the headline while nothing is selected. */
  ajakan: string;
}

function IsiBatang({ deret, ukuran, saring, onPilih, ajakan }: IsiProps) {
  const { batang, unit } = deret;
  const terpilih = batangTerpilih(saring, unit);
  const memilih = terpilih.size > 0;
  return (
    <>
      <JudulBagian style={gaya.judul}>{`${ukuran.satuan} per ${unit}`.toUpperCase()}</JudulBagian>
      <TajukGrafik memilih={memilih}>{tajukBatang(deret, terpilih, ukuran) + (memilih ? '' : ajakan)}</TajukGrafik>
      <PlotBatang
        batang={batang}
        unit={unit}
        terpilih={terpilih}
        format={ukuran.format}
        onPilih={(kunci) => onPilih(enkodeWaktu(unit, kunci))}
      />
    </>
  );
}

function IsiKalender({ deret, ukuran, saring, onPilih, ajakan }: IsiProps) {
  const matriks = useMemo(() => susunMatriks(deret.titik, deret.rentang, hariIniLokal()), [deret]);
  const terpilih = selTerpilih(saring, matriks);
  const memilih = terpilih.size > 0;
  const tajuk = tajukMatriks({ matriks, total: jumlahkan(deret.batang) }, terpilih, ukuran);
  return (
    <>
      <JudulBagian style={gaya.judul}>{`${ukuran.satuan} per ${matriks.satuan}`.toUpperCase()}</JudulBagian>
      <TajukGrafik memilih={memilih}>{tajuk + (memilih ? '' : ajakan)}</TajukGrafik>
      <PlotMatriks
        matriks={matriks}
        terpilih={terpilih}
        onPilih={(baris, kunci) => onPilih(enkodeWaktu(matriks.satuan, kunci, baris))}
      />
    </>
  );
}

const MODE = [
  { key: 'batang', label: 'Mode batang', Icon: ChartColumn },
  { key: 'kalender', label: 'Mode kalender', Icon: Grid3x3 },
] as const;

function SaklarMode({ mode, onChange }: { mode: ModeGrafik; onChange: (mode: ModeGrafik) => void }) {
  const { garisHalus, permukaan, teks, redup } = useWarna();
  return (
    <View style={[gaya.saklar, { backgroundColor: garisHalus }]}>
      {MODE.map(({ key, label, Icon }) => (
        <TombolIkon
          key={key}
          label={label}
          Icon={Icon}
          aria-selected={key === mode}
          ukuranIkon={16}
          warna={key === mode ? teks : redup}
          style={[gaya.tombolMode, key === mode && { backgroundColor: permukaan }]}
          onPress={() => onChange(key)}
        />
      ))}
    </View>
  );
}

const gaya = StyleSheet.create({
  judul: { marginTop: spacing.xs, marginRight: 100, marginBottom: 2 },
  saklar: { position: 'absolute', top: 8, right: 8, flexDirection: 'row', padding: 2, borderRadius: radius.pill },
  tombolMode: { width: 44, height: 28 },
});
