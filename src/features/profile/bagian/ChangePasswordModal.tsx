/*
 * Asks for the present password and twice for the new one, and sends the change while the sheet
 * stays open. One state object holds the three texts, the two visibility flags, the busy flag and
 * the error, and ubah merges partial changes into it. The result of periksaPassword is worked out
 * on each render and decides both whether the save button is ready and what the line under the
 * fields says. A success closes the sheet before the dialog opens, while a failure leaves the
 * texts in place for another try.
 */
import Check from 'lucide-react-native/icons/check';
import CircleX from 'lucide-react-native/icons/circle-x';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { FormInput } from '@/features/auth/bagian/FormInput';
import { TombolTampak } from '@/features/auth/bagian/TombolTampak';
import type { KolomIsianProps } from '@/shared/ui/BingkaiKolom';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaIsian } from '@/shared/ui/sheet/KepalaLembar';
import { SedangDikirim } from '@/shared/ui/sheet/SedangDikirim';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { gantiPassword, LABEL_KEKUATAN, periksaPassword, pesanGagalPassword, skorPassword } from '../password';
import { WARNA_KEKUATAN } from '../warna';

const AWAL = {
  saatIni: '',
  baru: '',
  konfirmasi: '',
  tampakLama: false,
  tampakBaru: false,
  sibuk: false,
  galat: '',
};

export function ChangePasswordModal({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const { ok } = useWarna();
  const [isian, setIsian] = useState(AWAL);
  // Merges into the newest state and not into the one this render saw. submit relies on that:
  // after its await, it still holds the old closure, and spreading isian there would undo whatever
  // had changed meanwhile.
  const ubah = (perubahan: Partial<typeof AWAL>) => setIsian((kini) => ({ ...kini, ...perubahan }));
  const [terbuka, setTerbuka] = useState(visible);
  // Resets the form during the render in which visible turns true, so the texts of the last visit
  // are gone before anything is painted. Storing visible in terbuka first makes the condition
  // false in the repeated render; without that, it would render without end.
  if (visible !== terbuka) {
    setTerbuka(visible);
    if (visible) setIsian(AWAL);
  }

  const { saatIni, baru, konfirmasi, tampakLama, tampakBaru, sibuk, galat } = isian;
  // A text names what is still wrong, and null means that the form can be sent. The line under the
  // fields shows it only once something has been typed, so an untouched form doesn't open with a
  // complaint.
  const kurang = periksaPassword(isian);
  // The new password and its confirmation share one flag, so the eye button on either field shows
  // or hides both.
  const kolomBaru = { show: tampakBaru, onToggleShow: () => ubah({ tampakBaru: !tampakBaru }) };

  async function submit(): Promise<void> {
    ubah({ sibuk: true, galat: '' });
    try {
      await gantiPassword(saatIni, baru);
      onClose();
      showDialog('Berhasil', 'Password Anda telah diperbarui.');
    } catch (failure) {
      ubah({ galat: pesanGagalPassword(failure) });
    }
    // Runs after success and failure alike. It merges only sibuk, so an error set in the catch
    // block stays on show.
    ubah({ sibuk: false });
  }

  // Serves both the sheet's own closing and the cancel button, and does nothing while a request is
  // running. submit calls onClose directly, because sibuk is still true at that moment.
  const tutup = () => sibuk || onClose();
  return (
    <BottomSheet visible={visible} onClose={tutup} keyboardAvoidance>
      <KepalaIsian
        judul="Ubah Password"
        aksi={{ label: 'Simpan', siap: kurang === null && !sibuk, onPress: submit }}
        sibuk={sibuk}
        onBatal={tutup}
      />
      {/* It stands outside the scroll view, so that it is in sight whichever field the keyboard has pushed up. */}
      {galat !== '' && <KotakPesan nada="bahaya" Icon={CircleX} pesan={galat} style={gaya.galat} />}
      <ScrollView keyboardShouldPersistTaps="handled" style={gaya.gulir} contentContainerStyle={gaya.isi}>
        <PasswordField
          label="Password Saat Ini"
          placeholder="Masukkan password saat ini"
          value={saatIni}
          onChangeText={(teks) => ubah({ saatIni: teks })}
          show={tampakLama}
          onToggleShow={() => ubah({ tampakLama: !tampakLama })}
          autoFocus
        />
        <PasswordField
          label="Password Baru"
          placeholder="Minimal 8 karakter"
          value={baru}
          onChangeText={(teks) => ubah({ baru: teks })}
          {...kolomBaru}
        />
        {baru !== '' && <Kekuatan skor={skorPassword(baru)} />}
        <PasswordField
          label="Konfirmasi Password Baru"
          placeholder="Ulangi password baru"
          value={konfirmasi}
          onChangeText={(teks) => ubah({ konfirmasi: teks })}
          {...kolomBaru}
        />
        <View aria-live="polite" style={gaya.kabar}>
          {kurang === null && <Check size={16} color={ok} />}
          <Text variant="label" warna={kurang === null ? 'ok' : 'redup'}>
            {saatIni + baru + konfirmasi !== '' && (kurang ?? 'Siap disimpan')}
          </Text>
        </View>
        {sibuk && <SedangDikirim teks="Menyimpan…" />}
      </ScrollView>
    </BottomSheet>
  );
}

interface PasswordFieldProps extends KolomIsianProps {
  label: string;
  show: boolean;
  onToggleShow: () => void;
}

/**
 * The spread comes first, so a caller can't override the hiding of the text through the other
 * props. The label is put in capitals for the field only; TombolTampak gets it as written.
 */
function PasswordField({ label, show, onToggleShow, ...kolom }: PasswordFieldProps) {
  return (
    <FormInput
      {...kolom}
      label={label.toUpperCase()}
      secureTextEntry={!show}
      autoComplete="password"
      ujung={<TombolTampak tampak={show} kolom={label} onPress={onToggleShow} />}
    />
  );
}

function Kekuatan({ skor }: { skor: number }) {
  const { abu, gelap } = useWarna();
  // A score counts filled bars, while the tables are indexed from 0. A score of 3 gives tingkat 2
  // and colours bars 0, 1 and 2; a score of 0 fills no bar but still takes the first label and
  // colour. The score mustn't exceed the length of WARNA_KEKUATAN, since the exclamation mark
  // hides an undefined colour from the type checker.
  const tingkat = Math.max(0, skor - 1);
  const warna = WARNA_KEKUATAN[tingkat]!;
  return (
    <View style={gaya.kekuatan}>
      <View style={gaya.deret}>
        {LABEL_KEKUATAN.map((label, ke) => (
          <View key={label} style={[gaya.bilah, { backgroundColor: ke < skor ? warna : abu[100] }]} />
        ))}
      </View>
      <Text variant="label" style={{ color: teksBerwarnaTema(warna, gelap) }}>
        Kekuatan: {LABEL_KEKUATAN[tingkat]}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  galat: { marginHorizontal: spacing['2xl'], marginVertical: spacing.xs },
  gulir: { flexGrow: 0 },
  isi: { gap: 14, paddingHorizontal: spacing['2xl'], paddingTop: spacing.md },
  kabar: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 20 },
  kekuatan: { gap: spacing.xs, marginTop: -spacing.xs },
  deret: { flexDirection: 'row', gap: spacing.xs },
  bilah: { flex: 1, height: 4, borderRadius: radius.pill },
});
