import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list';
import {
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type ReactElement,
  type ReactNode,
} from 'react';
import { StyleSheet, View } from 'react-native';

import { ratakanSeksi, type EntriDaftar, type Seksi } from '@/shared/dashboard/seksi';
import { spacing } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { BungkusBaris } from './Baris';
import { BARIS_BERUBAH } from './baris-berubah';
import { useKendaliLayar } from './konteks-layar';
import { useAtasKaca } from './LayarKaca';
import { useKontrolSegar, type Segar } from './segar';
import { TEPI } from './ukuran';

type Diteruskan =
  | 'ListEmptyComponent'
  | 'ListHeaderComponent'
  | 'ListFooterComponent'
  | 'onEndReached'
  | 'onEndReachedThreshold';

/** `seksi` and the three functions that draw should keep their identity. The functions return `memo` components. */
interface Props<T, S> extends Pick<FlashListProps<unknown>, Diteruskan> {
  seksi: readonly (S & Seksi<T>)[];
  /**
   * Draws a section's sticky header. Without it the sections have none. Below a floating header, a list that also has a
   * `ListHeaderComponent` belongs into a `JarakKaca`, since the room for the sticky ones comes only after it.
   */
  kepala?: (seksi: S) => ReactNode;
  baris: (row: T) => ReactNode;
  /** What tells a row from all others of the list: by default its `id`. It should keep its identity. */
  kunci?: (row: T) => string;
  /** Makes the list a grid of two columns. */
  kartu?: (row: T) => ReactNode;
  /** Each row is a card of its own. By default the rows of a section are joined into one card. */
  terpisah?: boolean;
  /** Stands for what the user has chosen to see. When it changes, the list goes back to its top. */
  saringan?: string;
  /** The list scrolls to the section with this title, each time it gets another object. */
  gulirKe?: { title: string } | null;
  segar?: Segar;
  /** Room below the last row, such as for the create button. */
  ruangBawah?: number;
}

const kunciId = (row: unknown) => (row as { id: string }).id;
const kunciEntri = ({ key }: { key: string }) => key;
const jenisEntri = ({ type }: { type: string }) => type;
/** By default the library draws its first rows two at a time, and lays out the screen after each pair. */
const SEKALI_GAMBAR = { initialDrawBatchSize: 16 };

/**
 * Follows a value only once the drawing that brought it has been committed. The library takes over new rows while it is
 * being drawn. React may pause a deferred drawing, such as a search's, and a scroll event in that pause would then throw.
 */
function useSetelahCommit<Nilai>(nilai: Nilai): Nilai {
  const [terakhir, setTerakhir] = useState(nilai);
  // oxlint-disable-next-line react/set-state-in-effect -- React never pauses a drawing that starts here
  useLayoutEffect(() => setTerakhir(nilai), [nilai]);
  return terakhir;
}

/** The one recycling list. A row's view is reused for other rows, so what it remembers must be reset by the row's key. */
export function DaftarSeksi<T extends { id: string }, S extends Seksi<T> = Seksi<T>>(props: Props<T, S>): ReactElement;
export function DaftarSeksi<T, S extends Seksi<T> = Seksi<T>>(
  props: Props<T, S> & Required<Pick<Props<T, S>, 'kunci'>>,
): ReactElement;
export function DaftarSeksi<T, S extends Seksi<T>>(props: Props<T, S>) {
  const { seksi, kepala, baris, kartu, terpisah = false, kunci = kunciId, ...lainnya } = props;
  const { saringan, gulirKe, segar, ruangBawah = 120, ...diteruskan } = lainnya;
  const kaca = useAtasKaca();
  const grid = !!kartu;
  const berkepala = !!kepala;
  const tampil = useSetelahCommit(seksi);
  const { data, sticky } = useMemo(
    () => ratakanSeksi<T, S>(tampil, { grid, berkepala, kunci }),
    [tampil, grid, berkepala, kunci],
  );

  const daftar = useRef<FlashListRef<EntriDaftar<T, S>>>(null);
  const saringanTampil = useRef(saringan);
  /** In a browser, a list that a record covers has no height, and so loses its place until it is laid out again. */
  const kembaliKe = useRef(0);
  useLayoutEffect(() => {
    const offset = daftar.current?.getAbsoluteLastScrollOffset() ?? 0;
    // This also runs when the record is closed.
    if (saringanTampil.current === saringan) kembaliKe.current = offset;
    else if (offset > 0) daftar.current?.scrollToOffset({ offset: 0, animated: false });
    saringanTampil.current = saringan;
  }, [saringan]);
  const pulihkan = useFungsiStabil(() => {
    if (kembaliKe.current > 0) daftar.current?.scrollToOffset({ offset: kembaliKe.current, animated: false });
    kembaliKe.current = 0;
  });
  const saatGulir = useKendaliLayar()?.saatGulir;
  const bergulir: typeof saatGulir = useFungsiStabil((acara) => {
    kembaliKe.current = 0;
    saatGulir?.(acara);
  });

  const keSeksi = useFungsiStabil((title: string) => {
    const index = data.findIndex(({ key }) => key === `h:${title}`);
    // A scroll that fails leaves the list where it is.
    if (index >= 0) daftar.current?.scrollToIndex({ index, animated: true }).catch(() => {});
  });
  useEffect(() => {
    if (gulirKe) keSeksi(gulirKe.title);
  }, [gulirKe, keSeksi]);

  const gambar = useCallback(
    ({ item: entri }: { item: EntriDaftar<T, S> }) => {
      switch (entri.type) {
        case 'header':
          return <>{kepala?.(entri.seksi)}</>;
        case 'row':
          return terpisah ? (
            <View style={gaya.terpisah}>{baris(entri.item)}</View>
          ) : (
            <BungkusBaris pertama={entri.pertama} terakhir={entri.terakhir}>
              {baris(entri.item)}
            </BungkusBaris>
          );
        case 'grid':
          return <BarisGrid>{entri.pasang.map((row) => kartu?.(row))}</BarisGrid>;
        default:
          return entri satisfies never;
      }
    },
    [kepala, baris, kartu, terpisah],
  );

  const tataLetak = useMemo(
    () => ({
      ...kaca.gulir,
      // The offset of sticky headers also makes room above the first of them.
      contentContainerStyle: { paddingTop: berkepala ? 0 : kaca.atas + spacing.md, paddingBottom: ruangBawah },
      stickyHeaderConfig: berkepala ? { offset: kaca.atas } : undefined,
    }),
    [kaca, berkepala, ruangBawah],
  );
  return (
    <FlashList
      key={grid ? 'grid' : 'list'}
      ref={daftar}
      {...diteruskan}
      {...tataLetak}
      data={data}
      renderItem={gambar}
      keyExtractor={kunciEntri}
      getItemType={jenisEntri}
      stickyHeaderIndices={sticky}
      {...BARIS_BERUBAH}
      overrideProps={SEKALI_GAMBAR}
      keyboardShouldPersistTaps="handled"
      refreshControl={useKontrolSegar(segar)}
      onScroll={bergulir}
      onCommitLayoutEffect={pulihkan}
    />
  );
}

/** Two cards side by side. A lone card keeps its half. */
function BarisGrid({ children: [kiri, kanan] }: { children: ReactNode[] }) {
  return (
    <View style={gaya.baris}>
      <View style={gaya.sel}>{kiri}</View>
      <View style={gaya.sel}>{kanan}</View>
    </View>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', gap: spacing.md, paddingHorizontal: TEPI, paddingBottom: spacing.md },
  sel: { flex: 1 },
  terpisah: { paddingHorizontal: TEPI, paddingBottom: spacing.md },
});
