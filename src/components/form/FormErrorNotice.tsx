import ShieldAlert from 'lucide-react-native/icons/shield-alert';
import X from 'lucide-react-native/icons/x';
import { StyleSheet } from 'react-native';

import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';

interface FormErrorNoticeProps {
  title?: string;
  message?: string | null;
  onDismiss?: () => void;
}

/** Why the last save failed. Stands above a form's buttons. */
export function FormErrorNotice({ title, message, onDismiss }: FormErrorNoticeProps) {
  const palet = useWarna();
  if (!message) return null;
  return (
    <KotakPesan
      nada="bahaya"
      Icon={ShieldAlert}
      judul={title}
      pesan={message}
      ujung={onDismiss && <TutupPesan onPress={onDismiss} />}
      style={{ borderWidth: 1, borderColor: palet.bahayaGaris, backgroundColor: palet.bahayaTintMuda }}
    />
  );
}

/** The cross at the end of a `KotakPesan`. It reaches into the notice's padding, so that the notice doesn't grow. */
export function TutupPesan({ onPress }: { onPress: () => void }) {
  return <TombolIkon label="Tutup pesan" Icon={X} ukuranIkon={16} onPress={() => onPress()} style={gaya.tutup} />;
}

const gaya = StyleSheet.create({ tutup: { marginVertical: -15, marginRight: -spacing.lg } });
