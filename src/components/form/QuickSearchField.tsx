import { use, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View, type TextInput } from 'react-native';

import { KEEP_FOCUS } from '@/platform/keyboard';
import { buatGaya } from '@/shared/ui/gaya';
import { hapticLight } from '@/shared/ui/haptics';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { GulirKeAtas } from './gulir-form';
import { KotakCari } from './KotakCari';

interface QuickSearchFieldProps<Entri> {
  /** In the order in which hits are listed. */
  entries: readonly Entri[];
  getTitle: (entri: Entri) => string;
  getSubtitle?: (entri: Entri) => string;
  getKey: (entri: Entri) => string;
  onPick: (entri: Entri) => void;
  placeholder?: string;
  maxHasil?: number;
  /** Beyond this height the hits scroll. */
  tinggiMaksHasil?: number;
  /** "{q}" stands for the typed text. */
  emptyText?: string;
  /** Lists all entries as soon as the box has the focus, and searches from the first character. */
  semuaSaatFokus?: boolean;
}

/** Entries whose title begins with the text come before those that only contain it. */
function cariEntri<Entri>(dicari: string, props: QuickSearchFieldProps<Entri>): readonly Entri[] {
  const { entries, getTitle, getSubtitle, maxHasil = 6 } = props;
  if (dicari === '') return entries;
  const berawalan: Entri[] = [];
  const memuat: Entri[] = [];
  for (const entri of entries) {
    const judul = getTitle(entri).toLowerCase();
    if (judul.startsWith(dicari)) berawalan.push(entri);
    else if (judul.includes(dicari) || getSubtitle?.(entri).toLowerCase().includes(dicari)) memuat.push(entri);
    if (berawalan.length === maxHasil) break;
  }
  return [...berawalan, ...memuat].slice(0, maxHasil);
}

/** A search box with its hits under it. It hands over the picked entry and empties itself. */
export function QuickSearchField<Entri>(props: QuickSearchFieldProps<Entri>) {
  const {
    getTitle,
    getSubtitle,
    getKey,
    onPick,
    tinggiMaksHasil,
    semuaSaatFokus,
    placeholder = 'Cari…',
    emptyText = 'Tidak ada yang cocok dengan “{q}”',
  } = props;
  const gaya = gayaCari(useWarna());
  const masukan = useRef<TextInput>(null);
  const bagian = useRef<View>(null);
  const keAtas = use(GulirKeAtas);
  const [teks, setTeks] = useState('');
  const [fokus, setFokus] = useState(false);
  const diketik = teks.trim();
  const cukup = semuaSaatFokus || diketik.length >= 2;
  const hasil = fokus && cukup ? cariEntri(diketik.toLowerCase(), props) : null;

  function pilih(entri: Entri): void {
    hapticLight();
    onPick(entri);
    setTeks('');
    masukan.current?.blur();
  }

  return (
    <View ref={bagian} style={gaya.bagian}>
      <KotakCari
        ref={masukan}
        value={teks}
        onChangeText={setTeks}
        placeholder={placeholder}
        onFocus={() => setFokus(true)}
        onBlur={() => setFokus(false)}
        // The keyboard's search key would otherwise take the focus away, and several hits with it.
        submitBehavior="submit"
        onSubmitEditing={() => hasil?.length === 1 && pilih(hasil[0]!)}
      />
      {hasil && (
        // Under a box in the lower half of the screen, the keyboard would cover the hits.
        <View style={gaya.daftar} onLayout={() => bagian.current && keAtas(bagian.current)} {...KEEP_FOCUS}>
          <ScrollView
            nestedScrollEnabled
            scrollEnabled={tinggiMaksHasil !== undefined}
            keyboardShouldPersistTaps="handled"
            style={{ maxHeight: tinggiMaksHasil }}
          >
            {hasil.map((entri, urutan) => (
              <Sentuh
                key={getKey(entri)}
                onPress={() => pilih(entri)}
                style={[gaya.baris, urutan > 0 && gaya.bergaris]}
              >
                <IsiHasil judul={getTitle(entri)} keterangan={getSubtitle?.(entri)} />
              </Sentuh>
            ))}
            {hasil.length === 0 && (
              <Text variant="keterangan" style={gaya.kosong}>
                {/* With a function, a typed "$&" stays as it is. */}
                {props.entries.length > 0 ? emptyText.replace('{q}', () => diketik) : 'Belum ada pilihan di HP ini.'}
              </Text>
            )}
          </ScrollView>
        </View>
      )}
    </View>
  );
}

function IsiHasil({ judul, keterangan }: { judul: string; keterangan?: string }) {
  const gaya = gayaCari(useWarna());
  return (
    <>
      <Text variant="label" numberOfLines={1} style={gaya.judul}>
        {judul}
      </Text>
      {keterangan ? (
        <Text variant="keterangan" numberOfLines={1} style={gaya.keterangan}>
          {keterangan}
        </Text>
      ) : null}
    </>
  );
}

const gayaCari = buatGaya((palet) =>
  StyleSheet.create({
    bagian: { gap: spacing.xs },
    daftar: {
      overflow: 'hidden',
      borderWidth: 1,
      borderRadius: radius.lg,
      borderColor: palet.garis,
      backgroundColor: palet.permukaan,
    },
    baris: { justifyContent: 'center', paddingHorizontal: spacing.lg, paddingVertical: spacing.sm },
    bergaris: { borderTopWidth: 1, borderTopColor: palet.garisHalus },
    judul: { fontSize: 13.5 },
    keterangan: { fontSize: 11 },
    kosong: { padding: spacing.lg },
  }),
);
