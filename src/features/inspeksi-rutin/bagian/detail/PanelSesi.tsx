/*
 * Shows one session in three tabs: a map, the results by segment and the findings. The chosen tab
 * and the set of tabs opened so far are kept apart, so a panel is mounted at its first visit and
 * merely hidden afterwards. The parent supplies the data and the handlers, and the panels pass
 * taps on a result or a gardu back to it. The map has two further conditions, a finished screen
 * transition and a measured height, and its share of the work is the largest here.
 */
import ListChecks from 'lucide-react-native/icons/list-checks';
import MapIcon from 'lucide-react-native/icons/map';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { memo, useMemo, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View, type LayoutChangeEvent } from 'react-native';

import { useKontrolSegar, type Segar } from '@/components/daftar/segar';
import { TabBar } from '@/components/daftar/TabBar';
import { MapTypeToggle } from '@/components/map/MapTypeToggle';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { useGarduUlpSesi } from '@/features/gardu/data/pilihan';
import type { AsetGardu } from '@/features/gardu/rekaman';
import { useUserLocation } from '@/shared/lokasi/use-user-location';
import { useJenisPeta } from '@/shared/map/use-jenis-peta';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { ringkasSesi } from '../../aturan/cakupan';
import type { PanjangSesi } from '../../aturan/panjang';
import type { BacaanKirim } from '../../aturan/status-kirim';
import type { HasilInspeksi } from '../../rekaman';
import type { DetailSesiServer } from '../../rekaman-server';
import { DaftarPerSegmenGulir } from '../hasil/DaftarPerSegmenGulir';
import { RekapItemTemuanSesi } from '../hasil/RekapItemTemuanSesi';
import { PetaSesi } from '../peta/PetaSesi';

const KUNCI_JENIS_PETA = 'dorirur.inspeksiRutin.sesi.mapType';

type Tab = 'peta' | 'rekap' | 'temuan';

interface PanelSesiProps {
  sesi: DetailSesiServer;
  lines: readonly JtmLine[];
  panjang: PanjangSesi;
  ringkas: ReturnType<typeof ringkasSesi>;
  /** Lets each result tell how far it has got: what `useStatusKirimInspeksi` gives. */
  kirim?: BacaanKirim;
  /** The screen has slid in: the map waits for that. */
  sudahMasuk: boolean;
  /** Heads the list of results. */
  keterangan?: readonly string[];
  segar?: Segar;
  /** What the lists leave free below their last row. */
  bawah: number;
  onBukaHasil: (hasil: HasilInspeksi) => void;
  /** Shows on the map where the user is, for as long as the map can be seen. */
  ikutiPosisi?: boolean;
  onBukaGardu?: (gardu: AsetGardu) => void;
  /** Floats at the foot of the map. */
  kartuPeta?: ReactNode;
}

/**
 * Kept outside the component, so that the default is the same array on each render.
 */
const TANPA_KETERANGAN: readonly string[] = [];

/** The map, the results and the findings of a session. What was opened once stays, so that it keeps its place. */
export const PanelSesi = memo(function PanelSesi({ ringkas, ...isi }: PanelSesiProps) {
  const [tab, setTab] = useState<Tab>('peta');
  // Starts with the tab that is shown first and only grows. After a tap on "rekap" it holds "peta"
  // and "rekap"; the findings are not mounted until their own tab is tapped.
  const [dibuka, setDibuka] = useState<ReadonlySet<string>>(() => new Set(['peta']));
  const pilih = (key: string) => {
    setTab(key as Tab);
    // Copied because React notices a changed state by its reference. Adding a key that is already
    // there leaves the content as it was.
    setDibuka((lama) => new Set(lama).add(key));
  };
  const semua = [
    { key: 'peta', label: 'Peta', Icon: MapIcon },
    { key: 'rekap', label: 'Rekap', Icon: ListChecks, jumlah: ringkas.hasil },
    { key: 'temuan', label: 'Temuan', Icon: TriangleAlert, jumlah: ringkas.temuan },
  ];
  // The element handed in is created on each render but mounts once `dibuka` holds its key. Hiding
  // by style and not by removal keeps the map and the scroll positions alive.
  const panel = (key: Tab, children: ReactNode) =>
    dibuka.has(key) && <View style={[gaya.panel, tab !== key && gaya.tersembunyi]}>{children}</View>;
  // The map's panel stays mounted behind the other tabs, so the wish to follow the position has to
  // be switched off here when another tab is in front.
  const ikutiPosisi = isi.ikutiPosisi && tab === 'peta';
  return (
    <>
      <View style={gaya.tab}>
        <TabBar semua={semua} tab={tab} onChange={pilih} />
      </View>
      {panel('peta', <PanelPeta {...isi} ikutiPosisi={ikutiPosisi} />)}
      {panel('rekap', <PanelRekap {...isi} />)}
      {panel('temuan', <PanelTemuan {...isi} />)}
    </>
  );
});

/**
 * `ringkas` is spent on the numbers in the tab bar; the panels do not receive it.
 */
type IsiPanel = Omit<PanelSesiProps, 'ringkas'>;

function PanelPeta({
  sesi: { inspeksi, hasil },
  lines,
  sudahMasuk,
  ikutiPosisi = false,
  kartuPeta,
  onBukaHasil,
  onBukaGardu,
}: IsiPanel) {
  // 0 means not measured yet. The map takes its height as a number, so it is held back until the
  // first layout has told it.
  const [tinggi, setTinggi] = useState(0);
  const [jenisPeta, setJenisPeta] = useJenisPeta(KUNCI_JENIS_PETA);
  // Passes null until the screen has slid in, so the ULP's gardu are not asked for during the
  // movement.
  const gardu = useGarduUlpSesi(sudahMasuk ? inspeksi.ulp : null);
  // Cuts each record down to the id and position for the map. The memo keeps the array the same
  // until `gardu` changes.
  const garduPeta = useMemo(
    () => gardu.map(({ id, latitude, longitude }) => ({ id, lat: latitude!, lng: longitude! })),
    [gardu],
  );
  // The map reports just an id, so the full record is looked up again. An id that is no longer in
  // the list does nothing.
  const bukaGardu = useFungsiStabil((id: string) => {
    const satu = gardu.find((calon) => calon.id === id);
    if (satu) onBukaGardu?.(satu);
  });
  const { location } = useUserLocation({ autoFetch: ikutiPosisi });
  // A browser measures a hidden panel as 0 high. The map would then start anew.
  const ukur = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    // Rounding keeps tiny shifts from redrawing the map: 611.8 and 612.3 both give 612. A height
    // of 0.4 rounds to 0 and is ignored, so the last real height stays.
    if (Math.round(layout.height) > 0) setTinggi(Math.round(layout.height));
  };
  // `hanyaDisusuri` is true for any status but AKTIF. Without `onBukaGardu` the map gets no
  // handler for gardu at all. The toggle and the card come after the map, which places them on top
  // of it.
  return (
    <View onLayout={ukur} style={gaya.panel}>
      {sudahMasuk && tinggi > 0 && (
        <PetaSesi
          hasil={hasil}
          lines={lines}
          ulp={inspeksi.ulp}
          penyulangTujuan={inspeksi.penyulangTujuan}
          zonaTujuan={inspeksi.zonaTujuan}
          segmenTujuan={inspeksi.segmenTujuan}
          hanyaDisusuri={inspeksi.status !== 'AKTIF'}
          tinggi={tinggi}
          mapType={jenisPeta}
          gardu={garduPeta}
          posisi={location}
          tampilProgres
          onGarduPress={onBukaGardu && bukaGardu}
          onHasilPress={onBukaHasil}
        />
      )}
      <View style={gaya.jenisPeta}>
        <MapTypeToggle value={jenisPeta} onChange={setJenisPeta} inline />
      </View>
      {kartuPeta ? <View style={gaya.kartuPeta}>{kartuPeta}</View> : null}
    </View>
  );
}

function PanelRekap({ sesi, panjang, kirim, keterangan = TANPA_KETERANGAN, segar, bawah, onBukaHasil }: IsiPanel) {
  // `useKontrolSegar` is a hook although it stands among the props. It has to run on each render,
  // so it must not move behind a condition.
  return (
    <DaftarPerSegmenGulir
      hasil={sesi.hasil}
      kirim={kirim}
      panjangSegmen={panjang.perSegmen}
      onBuka={onBukaHasil}
      refreshControl={useKontrolSegar(segar, 0)}
      contentContainerStyle={{ paddingHorizontal: spacing.lg, paddingBottom: bawah }}
      ListHeaderComponent={
        keterangan.length > 0 ? (
          <View style={gaya.keterangan}>
            {keterangan.map((teks) => (
              <Text key={teks} variant="keterangan">
                {teks}
              </Text>
            ))}
          </View>
        ) : null
      }
    />
  );
}

/**
 * Scrolls by itself, apart from the list of results, and leaves the same room of `bawah` at its
 * foot. The refresh control is again a hook and is called without a condition.
 */
function PanelTemuan({ sesi, segar, bawah }: IsiPanel) {
  return (
    <ScrollView
      refreshControl={useKontrolSegar(segar, 0)}
      contentContainerStyle={[gaya.temuan, { paddingBottom: bawah }]}
    >
      <RekapItemTemuanSesi hasil={sesi.hasil} />
    </ScrollView>
  );
}

/**
 * `tersembunyi` stands after `panel` where the two are combined. A hidden panel gives up its room,
 * so the visible one, with `flex: 1`, fills the space below the tabs.
 */
const gaya = StyleSheet.create({
  tab: { paddingTop: spacing.md },
  panel: { flex: 1 },
  tersembunyi: { display: 'none' },
  jenisPeta: { position: 'absolute', top: spacing.lg, right: spacing.lg },
  // Below it the map names its source.
  kartuPeta: { position: 'absolute', left: spacing.lg, right: spacing.lg, bottom: spacing['3xl'] },
  keterangan: { gap: spacing.sm, paddingBottom: spacing.lg },
  temuan: { flexGrow: 1, paddingHorizontal: spacing.lg },
});
