import Check from 'lucide-react-native/icons/check';

import { PrimaryBtn } from '../PrimaryBtn';
import { KerangkaLangkah } from './KerangkaLangkah';

export function LangkahSelesai({ onClose }: { onClose: () => void }) {
  return (
    <KerangkaLangkah
      Icon={Check}
      nada="ok"
      besar
      judul="Password diperbarui"
      penjelasan="Silakan login dengan password baru Anda."
    >
      <PrimaryBtn label="Kembali ke Login" onPress={onClose} />
    </KerangkaLangkah>
  );
}
