import Check from 'lucide-react-native/icons/check';
import SearchX from 'lucide-react-native/icons/search-x';
import X from 'lucide-react-native/icons/x';
import { useMemo, useRef, useState } from 'react';
import { FlatList, ScrollView, StyleSheet, useWindowDimensions, View, type TextInput } from 'react-native';

import { useKeyboardHeight } from '@/platform/keyboard';
import { Chip } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { KeadaanKosong } from '@/shared/ui/Keadaan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';

import { KotakCari } from './KotakCari';

export interface Opsi {
  options: readonly string[];
  /** Shown when there are no options. */
  emptyText?: string;
  /** By default for more than 6 options. */
  searchable?: boolean;
  searchPlaceholder?: string;
  /** By default for more than 12 options. */
  autoFocusSearch?: boolean;
  /** Offered above the list, as far as they are among the options. */
  saran?: readonly string[];
}

interface DaftarOpsiProps extends Opsi {
  label: string;
  value: string | null;
  onPilih: (opsi: string) => void;
  onTutup: () => void;
}

/** What the sheet of a `PickerModal` holds. */
export function DaftarOpsi(props: DaftarOpsiProps) {
  const { label, value, options, onPilih, onTutup, emptyText = 'Tidak ada opsi', searchPlaceholder = 'Cari…' } = props;
  const { searchable = options.length > 6, autoFocusSearch = options.length > 12, saran = [] } = props;
  const gaya = gayaOpsi(useWarna());
  const masukan = useRef<TextInput>(null);
  const [teks, setTeks] = useState('');
  const dicari = teks.trim().toLowerCase();
  const tampil = useMemo(() => options.filter((opsi) => opsi.toLowerCase().includes(dicari)), [options, dicari]);
  const { height } = useWindowDimensions();
  const maxHeight = Math.max(160, Math.min(Math.round(0.55 * height), height - useKeyboardHeight() - 150));

  return (
    <>
      <View style={gaya.kepala}>
        <View style={gaya.penuh}>
          <Text variant="judul" role="heading" style={gaya.judul}>
            {label}
          </Text>
          {options.length > 0 && (
            <Text variant="keterangan">{`${dicari && `${tampil.length} dari `}${options.length} opsi`}</Text>
          )}
        </View>
        <TombolIkon label="Tutup" Icon={X} onPress={onTutup} />
      </View>
      {searchable && (
        <KotakCari
          ref={masukan}
          value={teks}
          onChangeText={setTeks}
          placeholder={searchPlaceholder}
          autoFocus={autoFocusSearch}
          onSubmitEditing={() => tampil.length === 1 && onPilih(tampil[0]!)}
          style={gaya.cari}
        />
      )}
      {!dicari && <Saran saran={saran.filter((satu) => options.includes(satu))} value={value} onPilih={onPilih} />}
      {tampil.length > 0 ? (
        <FlatList
          data={tampil}
          keyExtractor={(opsi, urutan) => `${urutan}:${opsi}`}
          renderItem={({ item }) => (
            <BarisOpsi opsi={item} dicari={dicari} terpilih={item === value} onPilih={onPilih} />
          )}
          initialNumToRender={16}
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode="on-drag"
          style={[gaya.daftar, { maxHeight }]}
        />
      ) : (
        <KeadaanKosong Icon={SearchX} pesan={dicari ? `Tidak ada hasil untuk “${teks.trim()}”` : emptyText}>
          {dicari ? <Tombol label="Hapus pencarian" rupa="polos" onPress={() => setTeks('')} /> : null}
        </KeadaanKosong>
      )}
    </>
  );
}

function Saran({ saran, value, onPilih }: Pick<DaftarOpsiProps, 'value' | 'onPilih'> & { saran: readonly string[] }) {
  const gaya = gayaOpsi(useWarna());
  if (saran.length === 0) return null;
  return (
    <View>
      <Text variant="rubrik" style={gaya.judulSaran}>
        Sering dipakai
      </Text>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={gaya.saran}
      >
        {saran.map((opsi) => (
          <Chip
            key={opsi}
            label={opsi}
            aria-label={`Pilih ${opsi}`}
            terpilih={opsi === value}
            onPress={() => onPilih(opsi)}
          />
        ))}
      </ScrollView>
    </View>
  );
}

interface BarisOpsiProps extends Pick<DaftarOpsiProps, 'onPilih'> {
  opsi: string;
  dicari: string;
  terpilih: boolean;
}

function BarisOpsi({ opsi, dicari, terpilih, onPilih }: BarisOpsiProps) {
  const palet = useWarna();
  const gaya = gayaOpsi(palet);
  return (
    <Sentuh aria-selected={terpilih} onPress={() => onPilih(opsi)} style={[gaya.baris, terpilih && gaya.terpilih]}>
      <Text
        variant="isi"
        warna={terpilih ? 'aksen' : 'teks'}
        numberOfLines={2}
        style={[gaya.penuh, terpilih && gaya.teksTerpilih]}
      >
        <HighlightedText teks={opsi} dicari={dicari} />
      </Text>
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
    kepala: {
      flexDirection: 'row',
      alignItems: 'center',
      paddingLeft: spacing.xl,
      paddingRight: spacing.xs,
      paddingBottom: spacing.md,
    },
    judul: { fontSize: 16 },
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
  }),
);
