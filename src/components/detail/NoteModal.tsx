import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { KolomIsian } from '@/shared/ui/BingkaiKolom';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { IsianLembar } from '@/shared/ui/sheet/IsianLembar';
import { KepalaIsian, KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { SedangDikirim } from '@/shared/ui/sheet/SedangDikirim';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

export interface NoteModalProps {
  visible: boolean;
  title: string;
  placeholder: string;
  /** What the note is for and who will read it. */
  petunjuk?: string;
  required: boolean;
  /** How many letters a required note has at least. */
  panjangMinimal?: number;
  /** Keeps a text that was typed and not sent for the next opening. With 'sampai-batal', the button "Batal" ends that. */
  ingatTeks?: boolean | 'sampai-batal';
  submitting: boolean;
  /** Why the last try failed. The screen's own notice lies behind the sheet. */
  galat?: string | null;
  /** With this label, of a refusal or a cancellation, the buttons stand at the foot of the sheet, not beside its title. */
  tombolDiKaki?: string;
  /** What closes the sheet, beside that button. Where something is cancelled, "Batal" would pass for the cancellation. */
  labelBatal?: string;
  onClose: () => void;
  /** Is given the trimmed text. The sheet stays open with it until its owner closes it. */
  onSubmit: (note: string) => void;
}

const pesanKurang = (panjang: number) =>
  panjang > 1 ? `Alasan wajib diisi, minimal ${panjang} huruf.` : 'Alasan wajib diisi.';

/** Asks for the reason of an action. It starts empty each time it opens, unless it keeps an abandoned text. */
export function NoteModal(props: NoteModalProps) {
  const {
    visible,
    title,
    placeholder,
    petunjuk,
    required,
    panjangMinimal = 1,
    ingatTeks = false,
    submitting,
    galat,
    tombolDiKaki,
    labelBatal = 'Batal',
    onClose,
    onSubmit,
  } = props;
  // A text is done with once it was sent or given up.
  const [isian, setIsian] = useState({ visible, teks: '', usai: false });
  if (isian.visible !== visible) {
    const dariAwal = visible && (!ingatTeks || isian.usai);
    setIsian(dariAwal ? { visible, teks: '', usai: false } : { ...isian, visible });
  }
  const note = isian.teks.trim();
  const kurang = required && note.length < panjangMinimal;
  const siap = !kurang && !submitting;
  const kirim = () => {
    setIsian({ ...isian, usai: true });
    onSubmit(note);
  };
  // Who closes the sheet after a failed sending hasn't sent that text.
  const tutup = () => {
    setIsian({ ...isian, usai: false });
    onClose();
  };
  const batal = () => {
    setIsian({ ...isian, usai: ingatTeks === 'sampai-batal' });
    onClose();
  };

  return (
    <BottomSheet visible={visible} onClose={tutup} borderRadius={20} keyboardAvoidance>
      {tombolDiKaki ? (
        <KepalaLembar judul={title} />
      ) : (
        <KepalaIsian judul={title} aksi={{ label: 'Kirim', siap, onPress: kirim }} onBatal={batal} />
      )}
      <IsianLembar>
        {petunjuk ? <Text variant="keterangan">{petunjuk}</Text> : null}
        <KolomIsian
          aria-label="Alasan"
          multiline
          placeholder={placeholder}
          value={isian.teks}
          onChangeText={(teks) => setIsian({ visible, teks, usai: false })}
          galat={kurang && !tombolDiKaki ? pesanKurang(panjangMinimal) : null}
          gayaTeks={gaya.masukan}
        />
      </IsianLembar>
      {(galat || tombolDiKaki || submitting) && (
        <View style={gaya.kaki}>
          {galat ? <KotakPesan nada="bahaya" pesan={galat} /> : null}
          {tombolDiKaki ? (
            <View style={gaya.tombol}>
              <Tombol label={labelBatal} rupa="garis" nada="netral" onPress={batal} style={gaya.batal} />
              <Tombol
                label={tombolDiKaki}
                nada="bahaya"
                disabled={kurang}
                sibuk={submitting}
                onPress={kirim}
                style={gaya.kirim}
              />
            </View>
          ) : (
            submitting && <SedangDikirim teks="Mengirim…" />
          )}
        </View>
      )}
    </BottomSheet>
  );
}

const gaya = StyleSheet.create({
  masukan: { minHeight: 110 },
  kaki: { gap: spacing.lg, paddingTop: spacing.lg, paddingHorizontal: spacing.xl },
  tombol: { flexDirection: 'row', gap: spacing.md },
  batal: { flex: 1 },
  kirim: { flex: 2 },
});
