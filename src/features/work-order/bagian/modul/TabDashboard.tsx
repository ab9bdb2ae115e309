import ChevronRight from 'lucide-react-native/icons/chevron-right';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import type { Segar } from '@/components/daftar/segar';
import { ChipSaringAktif } from '@/components/dasbor/ChipSaringAktif';
import { DashboardSkeleton } from '@/components/dasbor/DashboardSkeleton';
import { GrafikWaktu } from '@/components/dasbor/GrafikWaktu';
import { GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { JudulBagian, KartuDasbor } from '@/components/dasbor/KartuDashboard';
import { PanelRingkas } from '@/components/dasbor/PanelRingkas';
import { Sebaran, tabBernilai, tabDimensi, tabWilayah } from '@/components/dasbor/Sebaran';
import { useDasbor } from '@/components/dasbor/use-dasbor';
import type { PeriodRange } from '@/shared/dashboard/periode';
import { useTerhubung } from '@/shared/network/net';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing, TARGET_SENTUH } from '@/shared/ui/token';
import { fmtAngka, persen } from '@/shared/util/angka';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';

import {
  denganJenisKosong,
  KARTU_ANGKA,
  KARTU_BERJALAN,
  kolomWo,
  kunciSubUlp,
  kunciUlp,
  pembagianWo,
  satuWo,
} from '../../dasbor';
import type { WorkOrder } from '../../rekaman';
import {
  kartuAksiWo,
  KELOMPOK_STATUS_WO,
  objekWo,
  statistikWo,
  tanggalDibuatWo,
  type KelompokWo,
  type StatistikWo,
} from '../../statistik';
import { formatTenggat } from '../../teks';

export interface TabModulProps {
  kelompok: KelompokWo;
  rows: readonly WorkOrder[];
  aksen: string;
  /** The first read of this period runs. */
  memuat: boolean;
  segar: Segar;
  onOpen: (id: string) => void;
}

/** The work orders of a period in figures. Whatever can be tapped narrows all the rest. */
export const TabDashboard = memo(function TabDashboard(props: TabModulProps & { rentang: PeriodRange }) {
  const { kelompok, rows, aksen, memuat, segar, onOpen, rentang } = props;
  const hariIni = useHariIniWita();
  const terhubung = useTerhubung();
  const kartu = useMemo(() => kartuAksiWo(hariIni), [hariIni]);
  const kolom = useMemo(() => kolomWo(hariIni), [hariIni]);
  const { banyakUlp, baris, dimensi } = useMemo(() => pembagianWo(rows), [rows]);
  const d = useDasbor(rows, dimensi, { kartu, kelompok: KELOMPOK_STATUS_WO, kartuAngka: KARTU_ANGKA });
  const statistik = useMemo(() => statistikWo(d.tersaring, kelompok, hariIni), [d.tersaring, kelompok, hariIni]);
  const tab = useMemo(
    () => [
      denganJenisKosong(tabDimensi('jenis'), kelompok),
      tabWilayah<WorkOrder>({ tingkatUp3: banyakUlp, ulp: kunciUlp, subUlp: kunciSubUlp }),
      tabBernilai<WorkOrder>('penerima'),
    ],
    [kelompok, banyakUlp],
  );
  if (memuat && rows.length === 0) {
    return (
      <GulirDasbor segar={segar}>
        <DashboardSkeleton />
      </GulirDasbor>
    );
  }

  const { total, berjalan, terlambat, selesai } = statistik;
  return (
    <GulirDasbor segar={segar}>
      <PanelRingkas
        {...d.panel}
        warna={aksen}
        kpi={[
          { label: 'Total', nilai: fmtAngka(total), onPress: d.reset },
          { label: 'Berjalan', nilai: fmtAngka(berjalan), ...d.saklarKartu(KARTU_BERJALAN) },
          { label: 'Terlambat', nilai: fmtAngka(terlambat), ...d.saklarKartu({ key: 'aksi:terlambat' }) },
          { label: 'Selesai', nilai: persen(selesai, total) ?? '—', ...d.saklarKartu({ key: 'status:CLOSED' }) },
        ]}
      />
      <ChipSaringAktif {...d.chips} />
      <GrafikWaktu
        items={d.kecuali('waktu')}
        tanggal={tanggalDibuatWo}
        nilai={satuWo}
        satuan="WO"
        baris={baris}
        rentang={rentang}
        {...d.waktu}
      />
      {total > 0 && <Sebaran d={d} kolom={kolom} tab={tab} lebarKolom={34} />}
      <BlokTerlambat statistik={statistik} onOpen={onOpen} />
      {!terhubung && (
        <Text variant="keterangan" warna="bahaya" style={gaya.offline}>
          Anda sedang offline · data mungkin tidak terbaru
        </Text>
      )}
    </GulirDasbor>
  );
});

/** What is overdue the longest. */
export function BlokTerlambat({ statistik, onOpen }: { statistik: StatistikWo; onOpen: (id: string) => void }) {
  const palet = useWarna();
  const { baris, hairline } = gayaBlok(palet);
  const { terlambat, terlambatTeratas } = statistik;
  return (
    <KartuDasbor>
      <View style={gaya.kepala}>
        <TriangleAlert size={16} color={terlambat > 0 ? palet.bahaya : palet.slate[400]} />
        <JudulBagian>{terlambat > 0 ? `TERLAMBAT (${fmtAngka(terlambat)})` : 'TERLAMBAT'}</JudulBagian>
      </View>
      {terlambatTeratas.length === 0 && <Text variant="keterangan">Tidak ada Work Order yang lewat tenggat.</Text>}
      {terlambatTeratas.map((wo, ke) => (
        <Sentuh key={wo.id} onPress={() => onOpen(wo.id)} style={[baris, ke > 0 && hairline]}>
          <View style={gaya.isi}>
            <Text variant="label" numberOfLines={1} style={gaya.tebal}>
              {wo.kode}
            </Text>
            <Text variant="keterangan" numberOfLines={1}>
              {objekWo(wo)}
            </Text>
          </View>
          <Text variant="label" warna="bahaya">
            {formatTenggat(wo.tenggat)}
          </Text>
          <ChevronRight size={16} color={palet.pudar} />
        </Sentuh>
      ))}
    </KartuDasbor>
  );
}

const gayaBlok = buatGaya((palet) =>
  StyleSheet.create({
    baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: TARGET_SENTUH },
    hairline: { borderTopWidth: 1, borderTopColor: palet.garisHalus },
  }),
);

const gaya = StyleSheet.create({
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  isi: { flex: 1 },
  tebal: { fontWeight: '700' },
  offline: { textAlign: 'center' },
});
