import SearchX from 'lucide-react-native/icons/search-x';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { memo, useMemo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { TombolModeDaftar } from '@/components/daftar/Baris';
import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { EmptyState } from '@/components/daftar/EmptyState';
import { TidakCocok } from '@/components/daftar/KosongKatalog';
import { DiBawahKaca } from '@/components/daftar/LayarKaca';
import { CariDaftar, RekapFilterBar } from '@/components/daftar/RekapFilterBar';
import { TEPI } from '@/components/daftar/ukuran';
import { useRekapFilter, type OpsiFilter } from '@/components/daftar/use-rekap-filter';
import { useModeDaftar, type ModeDaftar } from '@/shared/dashboard/use-mode';
import { useTerhubung } from '@/shared/network/net';
import { Lencana } from '@/shared/ui/Chip';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';
import { usePernah } from '@/shared/util/use-pernah';

import { barisRekapGardu, cariGardu, pilStatusGardu, urutKodeGardu, type BarisRekapGardu } from '../../aturan/rekap';
import { useAllGarduEvidenPS } from '../../data/replika';
import { GarduCard, GarduGrid } from './KartuGardu';
import { BelumAdaGardu, type SumberGardu } from './sumber';

const FILTER: OpsiFilter<BarisRekapGardu> = {
  dimensions: [
    'ulp',
    'penyulang',
    'zona',
    'segmen',
    'kategoriBeban',
    'kategoriTegangan',
    'kategoriUnbalance',
    'kapasitas',
    'fasa',
  ],
};

interface RekapTabProps extends SumberGardu {
  /** The search as it is typed, and as it is in force. */
  search: string;
  dicari: string;
  onChangeSearch: (teks: string) => void;
}

/** Every substation with its peak load, in the natural order of the codes, under a search and a filter bar. */
export function RekapTab(props: RekapTabProps) {
  const { gardus, puncak, pengukuran, isLoading, segar, search, dicari, onChangeSearch } = props;
  const isConnected = useTerhubung();
  const [mode, setMode] = useModeDaftar();
  const urut = useMemo(() => urutKodeGardu(gardus), [gardus]);
  const semua = useMemo(() => urut.map((gardu) => barisRekapGardu(gardu, puncak)), [urut, puncak]);
  const cocok = useMemo(() => cariGardu(semua, dicari), [semua, dicari]);
  const pil = useMemo(() => pilStatusGardu(semua), [semua]);
  const { hasil, filter } = useRekapFilter(cocok, FILTER);

  function sebabKosong(): SebabKosong {
    if (isLoading) return 'memuat';
    // Before the register has come, no search finds anything, and that says nothing about a substation.
    if (semua.length === 0) return 'belum-ada';
    return cocok.length === 0 ? 'tidak-ditemukan' : 'tersaring';
  }

  const tetap = (
    <>
      <RekapFilterBar filter={filter} {...pil} aksiKanan={<TombolModeDaftar mode={mode} onChange={setMode} />} />
      <CariDaftar teks={search} ubah={onChangeSearch} placeholder="Cari kode, alamat, penyulang..." />
      <View style={gaya.kabar}>
        {!isConnected && <Lencana nada="pending" Icon={WifiOff} label="Offline · menampilkan data lokal" />}
        <Text variant="keterangan" style={gaya.jumlah}>{`${fmtAngka(hasil.length)} gardu ditampilkan`}</Text>
      </View>
    </>
  );
  return (
    <DiBawahKaca tetap={tetap}>
      <Tampilan
        key={dicari}
        rows={hasil}
        saringan={filter.kunci}
        mode={mode}
        dicari={dicari}
        kosong={sebabKosong()}
        pengukuran={pengukuran}
        segar={segar}
      />
    </DiBawahKaca>
  );
}

type SebabKosong = 'memuat' | 'belum-ada' | 'tidak-ditemukan' | 'tersaring';

interface TampilanProps extends Pick<RekapTabProps, 'dicari' | 'pengukuran' | 'segar'> {
  rows: readonly BarisRekapGardu[];
  /** Why there are no rows, when there are none. */
  kosong: SebabKosong;
  saringan: string;
  mode: ModeDaftar;
}

/** The rows and the grid. Its key is the search, so that each search's hits are shown from their top. */
const Tampilan = memo(function Tampilan(props: TampilanProps) {
  const { rows, saringan, mode, dicari, pengukuran, segar } = props;
  const seksi = useMemo(() => [{ title: '', data: rows }], [rows]);
  const eviden = useAllGarduEvidenPS();
  const { baris, kartu } = useMemo(() => {
    const props = ({ id, gardu, puncak }: BarisRekapGardu) => ({ gardu, puncak, pengukuran, eviden: eviden.get(id) });
    return {
      baris: (row: BarisRekapGardu) => <GarduCard {...props(row)} />,
      kartu: (row: BarisRekapGardu) => <GarduGrid {...props(row)} />,
    };
  }, [eviden, pengukuran]);

  const kosong = <Kosong sebab={props.kosong} dicari={dicari} />;
  const daftar = { seksi, baris, saringan, segar, ruangBawah: 40, ListEmptyComponent: kosong };
  return (
    <View style={gaya.penuh}>
      <Lapisan tampak={mode === 'list'}>
        <DaftarSeksi {...daftar} />
      </Lapisan>
      <Lapisan tampak={mode === 'grid'}>
        <DaftarSeksi {...daftar} kartu={kartu} />
      </Lapisan>
    </View>
  );
});

/** Is built when it is first shown, and from then on only hidden, so that it keeps its scroll position. */
function Lapisan({ tampak, children }: { tampak: boolean; children: ReactNode }) {
  if (!usePernah(tampak)) return null;
  return (
    <View aria-hidden={!tampak} style={[StyleSheet.absoluteFill, !tampak && gaya.tersembunyi]}>
      {children}
    </View>
  );
}

function Kosong({ sebab, dicari }: { sebab: SebabKosong; dicari: string }) {
  switch (sebab) {
    case 'memuat':
      return <KeadaanMemuat pesan="Memuat data..." style={gaya.memuat} />;
    case 'belum-ada':
      return <BelumAdaGardu />;
    case 'tidak-ditemukan':
      return (
        <EmptyState
          variant="compact"
          Icon={SearchX}
          title="Tidak ditemukan"
          subtitle={`Tidak ada gardu yang cocok dengan "${dicari}".`}
        />
      );
    case 'tersaring':
      return <TidakCocok />;
    default:
      return sebab satisfies never;
  }
}

const gaya = StyleSheet.create({
  penuh: { flex: 1 },
  kabar: { gap: spacing.sm, paddingHorizontal: TEPI },
  jumlah: { paddingHorizontal: spacing.xs },
  tersembunyi: { opacity: 0, zIndex: -1, pointerEvents: 'none' },
  memuat: { paddingVertical: 96 },
});
