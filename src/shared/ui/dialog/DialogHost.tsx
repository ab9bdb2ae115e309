import { useLayoutEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { Kartu } from '../Kartu';
import { Modal } from '../Modal';
import { tahanSemuaKetukan } from '../SisaKetukan';
import { Text } from '../Text';
import { DIAM_MS, spacing } from '../token';
import { Tombol } from '../Tombol';
import { TIRAI_DIALOG } from '../warna';
import { answerDialog, useDialogs, type Dialog, type DialogButton } from './dialog';

const LOOKS = {
  plain: {},
  cancel: { rupa: 'lembut', nada: 'netral' },
  destructive: { nada: 'bahaya' },
} as const;

/** Beside a button that keeps something, the one that throws it away is only outlined: a glove slips easily. */
function lookOf({ kind, utama }: DialogButton, { buttons }: Dialog) {
  if (buttons.some((other) => other.utama)) return LOOKS[utama ? 'plain' : 'cancel'];
  const keeps = buttons.some((other) => other.kind === undefined);
  return kind === 'destructive' && keeps ? ({ rupa: 'garis', nada: 'bahaya' } as const) : LOOKS[kind ?? 'plain'];
}

/** By then a double tap is over, and so is a tap that was on its way to what lies below. The next one may be the answer. */
const SEKILAS_MS = 300;

const throwsAway = ({ buttons }: Dialog) => buttons.some(({ kind }) => kind === 'destructive');

/** Draws the dialogs of the whole app. Stands once, above all screens. */
export function DialogHost() {
  const dialog = useDialogs((state) => state.waiting[0]);
  return dialog ? <OpenDialog dialog={dialog} /> : null;
}

function OpenDialog({ dialog }: { dialog: Dialog }) {
  const { buttons, onBack } = dialog;
  // For each dialog, since the window stays open between two.
  useLayoutEffect(() => tahanSemuaKetukan(throwsAway(dialog) ? DIAM_MS : SEKILAS_MS), [dialog]);
  const back = onBack ? { onPress: onBack } : buttons.find((button) => button.kind === 'cancel');
  // The way back of a phone and Escape mean "cancel" unless the dialog says otherwise. One that offers neither has to be answered.
  const goBack = () => {
    if (back) answerDialog(dialog, back);
  };
  return (
    <Modal transparent animationType="fade" onRequestClose={goBack}>
      <View style={gaya.shade}>
        <Kartu style={gaya.card} role="alertdialog" aria-label={dialog.title} aria-modal>
          <Text variant="judul" role="heading">
            {dialog.title}
          </Text>
          {dialog.message ? (
            // A long one scrolls, such as the news of a version: the buttons would otherwise lie below the screen.
            <ScrollView style={gaya.message}>
              <Text variant="isi" warna="sekunder">
                {dialog.message}
              </Text>
            </ScrollView>
          ) : null}
          <View style={dialog.buttons.length > 2 ? gaya.column : gaya.row}>
            {dialog.buttons.map((button) => (
              <Tombol
                key={button.label}
                label={button.label}
                {...lookOf(button, dialog)}
                style={gaya.button}
                onPress={() => answerDialog(dialog, button)}
              />
            ))}
          </View>
        </Kartu>
      </View>
    </Modal>
  );
}

const gaya = StyleSheet.create({
  shade: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: spacing['3xl'],
    backgroundColor: TIRAI_DIALOG,
  },
  card: { width: '100%', maxWidth: 380, maxHeight: '100%', padding: spacing['2xl'], borderRadius: 20 },
  message: { flexGrow: 0, marginTop: spacing.md },
  row: { marginTop: spacing['2xl'], gap: spacing.md, flexDirection: 'row', flexWrap: 'wrap-reverse' },
  column: { marginTop: spacing['2xl'], gap: spacing.md },
  button: { flexGrow: 1 },
});
