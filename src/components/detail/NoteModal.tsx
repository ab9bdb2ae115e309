import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { KolomIsian } from '@/shared/ui/BingkaiKolom';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { KepalaLembar, SedangDikirim } from './KepalaLembar';

export interface NoteModalProps {
  visible: boolean;
  title: string;
  placeholder: string;
  required: boolean;
  submitting: boolean;
  /** Why the last try failed. The screen's own notice lies behind the sheet. */
  galat?: string | null;
  /** With this label the buttons stand at the foot of the sheet, instead of beside its title. */
  tombolDiKaki?: string;
  onClose: () => void;
  /** Is given the trimmed text. The sheet stays open with it until its owner closes it. */
  onSubmit: (note: string) => void;
}

/** Asks for the reason of an action. It starts empty each time it opens. */
export function NoteModal(props: NoteModalProps) {
  const { visible, title, placeholder, required, submitting, galat, tombolDiKaki, onClose, onSubmit } = props;
  const [isian, setIsian] = useState({ visible, teks: '' });
  if (isian.visible !== visible) setIsian({ visible, teks: visible ? '' : isian.teks });
  const note = isian.teks.trim();
  const kurang = required && note === '';
  const siap = !kurang && !submitting;
  const kirim = () => onSubmit(note);

  return (
    <BottomSheet visible={visible} onClose={onClose} borderRadius={20} keyboardAvoidance>
      {!tombolDiKaki && <KepalaLembar judul={title} label="Kirim" siap={siap} onBatal={onClose} onLanjut={kirim} />}
      <View style={gaya.isi}>
        {tombolDiKaki ? (
          <Text variant="judul" role="heading">
            {title}
          </Text>
        ) : null}
        <KolomIsian
          aria-label="Alasan"
          multiline
          placeholder={placeholder}
          value={isian.teks}
          onChangeText={(teks) => setIsian({ visible, teks })}
          galat={kurang && !tombolDiKaki ? 'Alasan wajib diisi.' : null}
          gayaTeks={gaya.masukan}
        />
        {galat ? <KotakPesan nada="bahaya" pesan={galat} /> : null}
        {tombolDiKaki ? (
          <View style={gaya.kaki}>
            <Tombol label="Batal" rupa="garis" nada="netral" onPress={onClose} style={gaya.batal} />
            <Tombol label={tombolDiKaki} disabled={kurang} sibuk={submitting} onPress={kirim} style={gaya.kirim} />
          </View>
        ) : (
          submitting && <SedangDikirim teks="Mengirim…" />
        )}
      </View>
    </BottomSheet>
  );
}

const gaya = StyleSheet.create({
  isi: { gap: spacing.lg, paddingTop: spacing.xs, paddingHorizontal: spacing.xl },
  masukan: { minHeight: 110 },
  kaki: { flexDirection: 'row', gap: spacing.md },
  batal: { flex: 1 },
  kirim: { flex: 2 },
});
