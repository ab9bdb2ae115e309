import { Modal, Pressable, StyleSheet, View } from 'react-native';

import { buatGaya } from '../gaya';
import { useWarna } from '../tema';
import { Text } from '../Text';
import { radius, spacing } from '../token';
import { answerDialog, useDialogs, type Dialog, type DialogButton } from './dialog';

/** Draws the dialogs of the whole app. Stands once, above all screens. */
export function DialogHost() {
  const dialog = useDialogs((state) => state.waiting[0]);
  return dialog ? <OpenDialog dialog={dialog} /> : null;
}

function OpenDialog({ dialog }: { dialog: Dialog }) {
  const gaya = gayaDialog(useWarna());
  const cancel = dialog.buttons.find((button) => button.kind === 'cancel');
  // The way back of a phone and Escape mean "cancel"; a dialog that offers none has to be answered.
  const goBack = () => {
    if (cancel) answerDialog(dialog, cancel);
  };
  return (
    <Modal transparent animationType="fade" onRequestClose={goBack} statusBarTranslucent navigationBarTranslucent>
      <View style={gaya.shade}>
        <View style={gaya.card} role="alertdialog" aria-label={dialog.title} aria-modal>
          <Text style={gaya.title} role="heading">
            {dialog.title}
          </Text>
          {dialog.message ? <Text style={gaya.message}>{dialog.message}</Text> : null}
          <View style={dialog.buttons.length > 2 ? gaya.column : gaya.row}>
            {dialog.buttons.map((button) => (
              <DialogAction key={button.label} button={button} onPress={() => answerDialog(dialog, button)} />
            ))}
          </View>
        </View>
      </View>
    </Modal>
  );
}

function DialogAction({ button, onPress }: { button: DialogButton; onPress: () => void }) {
  const gaya = gayaDialog(useWarna());
  const kind = button.kind ?? 'plain';
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [gaya.button, gaya[kind], pressed && gaya.pressed]}
    >
      <Text style={[gaya.label, gaya[`${kind}Label`]]}>{button.label}</Text>
    </Pressable>
  );
}

const gayaDialog = buatGaya((palet) =>
  StyleSheet.create({
    shade: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      padding: spacing['3xl'],
      backgroundColor: 'rgba(0, 0, 0, 0.6)',
    },
    card: {
      width: '100%',
      maxWidth: 380,
      padding: spacing['2xl'],
      borderRadius: 20,
      backgroundColor: palet.permukaan,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: palet.garis,
    },
    title: { fontSize: 18, lineHeight: 24, fontWeight: '700', color: palet.teks },
    message: { marginTop: spacing.md, fontSize: 14, lineHeight: 21, color: palet.sekunder },
    row: { marginTop: spacing['2xl'], gap: spacing.md, flexDirection: 'row' },
    column: { marginTop: spacing['2xl'], gap: spacing.md },
    button: {
      flexGrow: 1,
      minHeight: 48,
      paddingHorizontal: spacing.xl,
      borderRadius: radius.lg,
      justifyContent: 'center',
    },
    pressed: { opacity: 0.8 },
    label: { fontSize: 15, fontWeight: '700', textAlign: 'center' },
    cancel: { backgroundColor: palet.abu[100] },
    cancelLabel: { color: palet.teks },
    plain: { backgroundColor: palet.aksenIsi },
    plainLabel: { color: palet.teksDiAksen },
    destructive: { backgroundColor: palet.bahayaIsi },
    destructiveLabel: { color: '#FFFFFF' },
  }),
);
