import { FlashList } from '@shopify/flash-list';
import { useMemo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { BARIS_BERUBAH } from '@/components/daftar/baris-berubah';
import { CatatanDataLama } from '@/components/daftar/CatatanDataLama';
import { LanjutanGagal } from '@/components/daftar/DaftarKatalog';
import { useKontrolSegar } from '@/components/daftar/segar';
import { useLebarAplikasi } from '@/shared/ui/KolomAplikasi';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { keteranganSeksi, KOLOM, labelPilihSeksi, type ButirKisi, type SeksiGaleri } from '../aturan';
import type { Galeri } from '../use-galeri';
import { SelFoto } from './SelFoto';

const SELA = 2;

interface Pilihan {
  /** Null outside selection mode. */
  terpilih: ReadonlySet<string> | null;
  onBalik: (ids: readonly string[]) => void;
}

interface Props extends Pilihan {
  galeri: Pick<Galeri, 'kisi' | 'segar' | 'kesegaran' | 'lanjutan' | 'muatLanjutan' | 'dekatAkhir'>;
  onKetuk: (id: string) => void;
  onTekanLama: (id: string) => void;
}

/** The photos in rows of three, under the headers of their dates. */
export function KisiGaleri({ galeri, terpilih, onBalik, onKetuk, onTekanLama }: Props) {
  const { kisi, segar, kesegaran, lanjutan, muatLanjutan, dekatAkhir } = galeri;
  const kontrolSegar = useKontrolSegar(segar);
  const { aksen } = useWarna();
  const sisi = Math.floor((useLebarAplikasi() - (KOLOM - 1) * SELA) / KOLOM);
  const menempel = useMemo(() => kisi.flatMap(({ type }, posisi) => (type === 'header' ? [posisi] : [])), [kisi]);

  function gambarButir({ item }: { item: ButirKisi }) {
    if (item.type === 'header') return <KepalaSeksi seksi={item.seksi} terpilih={terpilih} onBalik={onBalik} />;
    // Cells are keyed by their column, so that a reused row keeps its views.
    return (
      <View style={gaya.baris}>
        {item.baris.map((foto, kolom) => (
          <SelFoto
            key={kolom}
            terpilih={terpilih?.has(foto.id)}
            foto={foto}
            sisi={sisi}
            onKetuk={onKetuk}
            onTekanLama={onTekanLama}
          />
        ))}
      </View>
    );
  }

  function kaki() {
    if (lanjutan === 'memuat') return <ActivityIndicator color={aksen} style={gaya.kaki} />;
    return lanjutan === 'gagal' ? <LanjutanGagal objek="foto" onCobaLagi={muatLanjutan} /> : null;
  }

  return (
    <>
      <CatatanDataLama kueri={kesegaran} />
      <FlashList
        data={kisi}
        renderItem={gambarButir}
        keyExtractor={({ key }) => key}
        getItemType={({ type }) => type}
        stickyHeaderIndices={menempel}
        onEndReached={dekatAkhir}
        onEndReachedThreshold={0.6}
        {...BARIS_BERUBAH}
        refreshControl={kontrolSegar}
        ListFooterComponent={kaki()}
        contentContainerStyle={{ paddingBottom: useSafeAreaInsets().bottom + spacing['3xl'] }}
      />
    </>
  );
}

function KepalaSeksi({ seksi, terpilih, onBalik }: Pilihan & { seksi: SeksiGaleri }) {
  return (
    <View style={[gaya.kepala, { backgroundColor: useWarna().permukaan }]}>
      <View style={gaya.judul}>
        <Text variant="subjudul" role="heading">
          {seksi.judul}
        </Text>
        <Text variant="keterangan">{keteranganSeksi(seksi)}</Text>
      </View>
      {terpilih && (
        <Tombol
          label={labelPilihSeksi(seksi, terpilih)}
          rupa="lembut"
          ukuran="kecil"
          onPress={() => onBalik(seksi.ids)}
        />
      )}
    </View>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', gap: SELA, paddingBottom: SELA },
  kepala: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    paddingHorizontal: spacing.xl,
    paddingVertical: 10,
  },
  judul: { flex: 1 },
  kaki: { padding: spacing.xl },
});
