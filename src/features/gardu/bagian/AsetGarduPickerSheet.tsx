import { FlashList } from '@shopify/flash-list';
import Building from 'lucide-react-native/icons/building';
import { memo, useRef, useState } from 'react';
import { StyleSheet, View, type TextInput } from 'react-native';

import { BARIS_BERUBAH } from '@/components/daftar/baris-berubah';
import { KotakCari } from '@/components/form/KotakCari';
import { buatGaya } from '@/shared/ui/gaya';
import { KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';

import { positif } from '../aturan/beban';
import { useAdaGardu, useCariGardu, type LingkupGardu } from '../data/pilihan';
import type { AsetGardu } from '../rekaman';

const JEDA_CARI_MS = 200;

interface AsetGarduPickerSheetProps extends LingkupGardu {
  visible: boolean;
  judul?: string;
  onClose: () => void;
  /** The sheet stays open: its owner closes it. */
  onSelect: (gardu: AsetGardu) => void;
}

function teksLingkup({ userUp3, userUlp, scopeAll }: LingkupGardu): string {
  if (scopeAll) return 'Semua wilayah';
  if (userUlp) return `Scope: ULP ${userUlp}`;
  return userUp3 ? `Scope: UP3 ${userUp3}` : 'Scope: ULP user';
}

/** Searches the register on the phone. Its rows are read while it is still hidden, so that it opens filled. */
export const AsetGarduPickerSheet = memo(function AsetGarduPickerSheet(props: AsetGarduPickerSheetProps) {
  const { visible, judul = 'Pilih Gardu', onClose, onSelect, ...lingkup } = props;
  const gaya = gayaPemilih(useWarna());
  const masukan = useRef<TextInput>(null);
  const [teks, setTeks] = useState('');
  if (!visible && teks !== '') setTeks('');
  const tertunda = useDebouncedValue(teks.trim(), JEDA_CARI_MS);
  const dicari = teks === '' ? '' : tertunda;
  const { gardu, isLoading } = useCariGardu(dicari, lingkup);
  const takKetemu = dicari !== '' && !isLoading && gardu.length === 0;
  const belumAda = useAdaGardu(lingkup, { enabled: takKetemu }) === false;

  return (
    <BottomSheet visible={visible} onClose={onClose} maxHeightPct="88%" keyboardAvoidance>
      <KepalaLembar judul={judul} keterangan={teksLingkup(lingkup)} />
      <KotakCari
        ref={masukan}
        value={teks}
        onChangeText={setTeks}
        placeholder="Cari kode / alamat / penyulang / SSOT..."
        style={gaya.cari}
      />
      <View style={gaya.hasil}>
        {isLoading ? (
          <KeadaanMemuat pesan="Memuat aset..." />
        ) : gardu.length === 0 ? (
          <KeadaanKosong
            Icon={Building}
            pesan={
              takKetemu && !belumAda ? `Tidak ditemukan aset "${dicari}"` : 'Belum ada data aset gardu di perangkat'
            }
          />
        ) : (
          <FlashList
            key={dicari}
            data={gardu}
            keyExtractor={({ id }) => id}
            renderItem={({ item }) => <BarisAset gardu={item} onSelect={onSelect} />}
            {...BARIS_BERUBAH}
            keyboardShouldPersistTaps="handled"
            keyboardDismissMode="on-drag"
          />
        )}
      </View>
    </BottomSheet>
  );
});

function BarisAset({ gardu, onSelect }: { gardu: AsetGardu; onSelect: (gardu: AsetGardu) => void }) {
  const gaya = gayaPemilih(useWarna());
  const unit = gabungTeks(' · ', [gardu.up3, gardu.ulp]);
  const tempat = gabungTeks(' — ', [gardu.penyulang, gardu.alamat]);
  return (
    <Sentuh onPress={() => onSelect(gardu)} style={gaya.baris}>
      <View style={gaya.atas}>
        <Text variant="subjudul" numberOfLines={1} style={gaya.kode}>
          {gardu.kodeGardu}
        </Text>
        {positif(gardu.ssotNumber) && <Text variant="keterangan">{`SSOT: ${gardu.ssotNumber}`}</Text>}
      </View>
      {unit !== '' && <Text variant="keterangan">{unit}</Text>}
      {tempat !== '' && (
        <Text variant="keterangan" warna="sekunder" numberOfLines={2}>
          {tempat}
        </Text>
      )}
    </Sentuh>
  );
}

const gayaPemilih = buatGaya((palet) =>
  StyleSheet.create({
    cari: { marginHorizontal: spacing.xl, marginBottom: spacing.lg },
    hasil: { height: 500, flexShrink: 1 },
    baris: {
      justifyContent: 'center',
      paddingHorizontal: spacing.xl,
      paddingVertical: spacing.md,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palet.garisHalus,
    },
    atas: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    kode: { flex: 1 },
  }),
);
