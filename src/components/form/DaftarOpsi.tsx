import Check from 'lucide-react-native/icons/check';
import SearchX from 'lucide-react-native/icons/search-x';
import { useMemo, useState } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';

import { useKeyboardHeight } from '@/platform/keyboard';
import { usePowerSyncSyncFlags } from '@/shared/replica/status';
import { Chip } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { KeadaanKosong } from '@/shared/ui/Keadaan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { Titik } from '@/shared/ui/Titik';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { gabungTeks } from '@/shared/util/teks';

import { KotakCari } from './KotakCari';

export interface OpsiPilih {
  key: string;
  judul: string;
  /** A second line, which the search covers too. */
  keterangan?: string;
  /** A short figure at the right end. */
  info?: string;
  /** Puts a dot of this colour before the option, which explains the same colour elsewhere on the screen. */
  warna?: string;
}

export interface DaftarOpsiProps {
  judul: string;
  opsi: readonly OpsiPilih[];
  /** The key of the chosen option. */
  terpilih?: string | null;
  onPilih: (key: string) => void;
  onTutup: () => void;
  /** The caller's own search: what to show for the text as it was typed. */
  saring?: (teks: string) => readonly OpsiPilih[];
  placeholderCari?: string;
  /** Shown when there are no options. */
  kosong?: string;
  /** By default for more than 6 options. */
  bisaCari?: boolean;
  langsungCari?: boolean;
  /** The keys of options that are offered above the list, as far as they are in it. */
  saran?: readonly string[];
  /** What the options are called behind their number. */
  satuan?: string;
  /** Stands before a text that nothing matches. */
  takCocok?: string;
}

const BELUM_TERUNDUH = 'Data awal belum selesai terunduh ke HP ini. Mungkin daftar ini masih menyusul.';

function saringOpsi(opsi: readonly OpsiPilih[], dicari: string): readonly OpsiPilih[] {
  return opsi.filter(({ judul, keterangan = '' }) => `${judul} ${keterangan}`.toLowerCase().includes(dicari));
}

/** A sheet's list of options with a search, of which one is picked. */
export function DaftarOpsi(props: DaftarOpsiProps) {
  const {
    judul,
    opsi,
    terpilih = null,
    onPilih,
    onTutup,
    saring,
    placeholderCari = 'Cari…',
    saran = [],
    bisaCari = opsi.length > 6,
    langsungCari,
    kosong = 'Tidak ada pilihan.',
    satuan = 'pilihan',
    takCocok = 'Tidak ada yang cocok dengan',
  } = props;
  const gaya = gayaOpsi(useWarna());
  const [teks, setTeks] = useState('');
  const dicari = teks.trim().toLowerCase();
  const tampil = useMemo(() => {
    if (!dicari) return opsi;
    return saring ? saring(teks) : saringOpsi(opsi, dicari);
  }, [opsi, saring, teks, dicari]);
  const { height } = useWindowDimensions();
  const maxHeight = Math.max(160, Math.min(Math.round(0.55 * height), height - useKeyboardHeight() - 150));

  return (
    <>
      <KepalaLembar
        judul={judul}
        keterangan={opsi.length > 0 ? `${dicari && `${tampil.length} dari `}${opsi.length} ${satuan}` : undefined}
        onTutup={onTutup}
        style={gaya.kepala}
      />
      {bisaCari && (
        <KotakCari
          value={teks}
          onChangeText={setTeks}
          placeholder={placeholderCari}
          autoFocus={langsungCari}
          onSubmitEditing={() => tampil.length === 1 && onPilih(tampil[0]!.key)}
          style={gaya.cari}
        />
      )}
      {!dicari && (
        <Saran
          saran={saran.filter((key) => opsi.some((satu) => satu.key === key))}
          terpilih={terpilih}
          onPilih={onPilih}
        />
      )}
      {tampil.length > 0 ? (
        <FlatList
          data={tampil}
          keyExtractor={({ key }, urutan) => `${urutan}:${key}`}
          renderItem={({ item }) => (
            <BarisOpsi opsi={item} dicari={dicari} terpilih={item.key === terpilih} onPilih={onPilih} />
          )}
          initialNumToRender={16}
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode="on-drag"
          style={[gaya.daftar, { maxHeight }]}
        />
      ) : dicari && opsi.length > 0 ? (
        <KeadaanKosong Icon={SearchX} pesan={`${takCocok} “${teks.trim()}”`}>
          <Tombol label="Hapus pencarian" rupa="polos" onPress={() => setTeks('')} />
        </KeadaanKosong>
      ) : (
        <TanpaOpsi pesan={kosong} />
      )}
    </>
  );
}

/** On a new phone, most lists are empty only because they haven't come yet. The others say themselves what is to be done. */
function TanpaOpsi({ pesan }: { pesan: string }) {
  const { hasSynced } = usePowerSyncSyncFlags();
  return <KeadaanKosong Icon={SearchX} pesan={gabungTeks('\n\n', [!hasSynced && BELUM_TERUNDUH, pesan])} />;
}

function Saran({
  saran,
  terpilih,
  onPilih,
}: Pick<DaftarOpsiProps, 'terpilih' | 'onPilih'> & { saran: readonly string[] }) {
  const gaya = gayaOpsi(useWarna());
  if (saran.length === 0) return null;
  return (
    <View>
      <Text variant="rubrik" style={gaya.judulSaran}>
        Sering dipakai
      </Text>
      <GulirSamping contentContainerStyle={gaya.saran}>
        {saran.map((opsi) => (
          <Chip
            key={opsi}
            label={opsi}
            aria-label={`Pilih ${opsi}`}
            terpilih={opsi === terpilih}
            onPress={() => onPilih(opsi)}
          />
        ))}
      </GulirSamping>
    </View>
  );
}

interface BarisOpsiProps extends Pick<DaftarOpsiProps, 'onPilih'> {
  opsi: OpsiPilih;
  dicari: string;
  terpilih: boolean;
}

function BarisOpsi({ opsi: { key, judul, keterangan, info, warna }, dicari, terpilih, onPilih }: BarisOpsiProps) {
  const palet = useWarna();
  const gaya = gayaOpsi(palet);
  return (
    <Sentuh aria-selected={terpilih} onPress={() => onPilih(key)} style={[gaya.baris, terpilih && gaya.terpilih]}>
      {warna && <Titik warna={warna} sisi={10} />}
      <View style={gaya.penuh}>
        <Text variant="isi" warna={terpilih ? 'aksen' : 'teks'} numberOfLines={2} style={terpilih && gaya.teksTerpilih}>
          <HighlightedText teks={judul} dicari={dicari} />
        </Text>
        {keterangan ? (
          <Text variant="keterangan" numberOfLines={1}>
            {keterangan}
          </Text>
        ) : null}
      </View>
      {info ? (
        <Text variant="keterangan" style={gaya.info}>
          {info}
        </Text>
      ) : null}
      {terpilih && <Check size={18} color={palet.aksen} />}
    </Sentuh>
  );
}

/** Goes inside a text, and draws the first match in bold. */
function HighlightedText({ teks, dicari }: { teks: string; dicari: string }) {
  const awal = dicari ? teks.toLowerCase().indexOf(dicari) : -1;
  if (awal < 0) return teks;
  const akhir = awal + dicari.length;
  return (
    <>
      {teks.slice(0, awal)}
      <Text style={{ fontWeight: '700' }}>{teks.slice(awal, akhir)}</Text>
      {teks.slice(akhir)}
    </>
  );
}

const gayaOpsi = buatGaya((palet) =>
  StyleSheet.create({
    penuh: { flex: 1 },
    kepala: { paddingBottom: spacing.md },
    cari: { marginHorizontal: spacing.xl, marginBottom: spacing.lg },
    judulSaran: { marginHorizontal: spacing.xl },
    saran: { gap: spacing.sm, paddingHorizontal: spacing.xl, paddingTop: spacing.sm, paddingBottom: spacing.lg },
    daftar: { flexGrow: 0 },
    baris: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingHorizontal: spacing.xl,
      paddingVertical: spacing.md,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palet.garisHalus,
    },
    terpilih: { backgroundColor: palet.aksenTintPilih },
    teksTerpilih: { fontWeight: '600' },
    info: { fontVariant: ['tabular-nums'] },
  }),
);
