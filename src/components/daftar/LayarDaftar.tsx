import { useDeferredValue, useMemo, useState, type ComponentProps, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { ringkasLabelPeriode } from '@/shared/dashboard/periode';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { DiamSaatIstirahat } from '@/shared/ui/istirahat';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import { KonteksFilterBuka, KonteksKendali, type KendaliLayar } from './konteks-layar';
import { LayarKaca } from './LayarKaca';
import { PeriodSheet } from './PeriodSheet';
import { TabBar, type NamaTab } from './TabBar';
import { TombolFilterAtas, TombolPeriode } from './TombolHeader';
import { JARAK, TEPI, useLayarSempit } from './ukuran';
import type { Periode } from './use-periode';

export interface Tab extends NamaTab {
  isi: ReactNode;
}

interface Props {
  /** The subtitle is the period's label unless one is given. The period and filter buttons follow `aksi`. */
  header: ComponentProps<typeof LayarHeader>;
  periode?: Periode;
  /** The fill of the selected tab and of an active filter button. */
  aksen?: string;
  /** Stands under the tabs: a notice of a failed load, or of rows that are missing. */
  pita?: ReactNode;
  /** The screen opens on the first. Only the shown one is mounted, so a tab that is left forgets its filters. */
  tab: readonly [Tab, ...Tab[]];
  /** Draws the create button, and is told when the list has been scrolled away from its top. */
  fab?: (ringkas: boolean) => ReactNode;
}

const BATAS_TERGULIR = 24;
/** So many letters of a period's label fit beside a title on a narrow phone. */
const LABEL_TERPANJANG = 9;

/** The frame of a list screen. Its own state, such as an open sheet, never redraws the tabs. */
export function LayarDaftar({ header, periode, aksen, pita, tab, fab }: Props) {
  const [kunciTab, setKunciTab] = useState(tab[0].key);
  const [jumlahFilter, setJumlahFilter] = useState<number | null>(null);
  const [filterBuka, setFilterBuka] = useState(false);
  const [tergulir, setTergulir] = useState(false);
  // The bar shows the tap at once, also where a slow phone needs a while for the tab's content.
  const kunciTampil = useDeferredValue(kunciTab);
  const tampil = tab.find(({ key }) => key === kunciTampil) ?? tab[0];
  // Another tab starts at its top.
  if (tergulir && kunciTampil !== kunciTab) setTergulir(false);

  const kendali = useMemo<KendaliLayar>(
    () => ({
      pindahTab: setKunciTab,
      saatGulir: ({ nativeEvent }) => setTergulir(nativeEvent.contentOffset.y > BATAS_TERGULIR),
      setJumlahFilter,
      setFilterBuka,
    }),
    [],
  );

  // On a narrow phone two buttons, or one with a long text, would cut the title short. The subtitle names the period instead.
  const { subjudul = periode?.label } = header;
  const singkat = periode ? ringkasLabelPeriode(periode.label) : '';
  const sesak =
    useLayarSempit() && typeof subjudul === 'string' && (jumlahFilter !== null || singkat.length > LABEL_TERPANJANG);
  const keterangan =
    sesak && periode && !subjudul.includes(periode.label) ? gabungTeks(' · ', [singkat, subjudul]) : subjudul;
  const aksi = (
    <View style={gaya.aksi}>
      {header.aksi}
      {periode && <PemilihPeriode periode={periode} hanyaIkon={sesak} />}
      {jumlahFilter !== null && (
        <TombolFilterAtas jumlah={jumlahFilter} accent={aksen} onPress={() => setFilterBuka(true)} />
      )}
    </View>
  );
  return (
    <LayarKaca
      header={
        <>
          <LayarHeader {...header} subjudul={keterangan} aksi={aksi} />
          {tab.length > 1 && <TabBar semua={tab} tab={kunciTab} onChange={setKunciTab} aksen={aksen} />}
          {pita ? <View style={gaya.pita}>{pita}</View> : null}
        </>
      }
    >
      <StatusBarTema />
      <KonteksKendali value={kendali}>
        <KonteksFilterBuka value={filterBuka}>
          <DiamSaatIstirahat key={tampil.key}>{tampil.isi}</DiamSaatIstirahat>
        </KonteksFilterBuka>
      </KonteksKendali>
      {fab?.(tergulir)}
    </LayarKaca>
  );
}

/** The period button with its sheet. A preset closes the sheet; on the calendar the user can go on tapping days. */
export function PemilihPeriode({ periode, hanyaIkon }: { periode: Periode; hanyaIkon?: boolean }) {
  const [buka, setBuka] = useState(false);
  return (
    <>
      <TombolPeriode label={periode.label} hanyaIkon={hanyaIkon} onPress={() => setBuka(true)} />
      <PeriodSheet
        visible={buka}
        onClose={() => setBuka(false)}
        period={periode.key}
        customRange={periode.kustom}
        onPeriodChange={(key) => {
          periode.pilih(key);
          setBuka(false);
        }}
        onCustomRangeChange={periode.pilihKustom}
      />
    </>
  );
}

const gaya = StyleSheet.create({
  aksi: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, marginRight: TEPI - spacing.xl },
  pita: { gap: JARAK, paddingHorizontal: TEPI, paddingBottom: JARAK },
});
