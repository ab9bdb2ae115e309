import Pencil from 'lucide-react-native/icons/pencil';

import { AKSES_KELOLA_ASET_JTM } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { useTerhubung } from '@/shared/network/net';
import { Chip } from '@/shared/ui/Chip';
import { useWarna } from '@/shared/ui/tema';

import { oranye } from './warna';

interface TombolUbahProps {
  /** What is changed, for whoever can't see the button: "line". */
  objek: string;
  onPress: () => void;
}

/** Opens the editor of a register's record. Only those who manage the network see it, and it needs a connection. */
export function TombolUbah({ objek, onPress }: TombolUbahProps) {
  const { teks, latar, tepi } = oranye(useWarna());
  const terhubung = useTerhubung();
  const boleh = useAuth(({ user }) => !!user && AKSES_KELOLA_ASET_JTM.includes(user.role));
  if (!boleh) return null;
  return (
    <Chip
      label="Ubah"
      aria-label={`Ubah ${objek}`}
      aria-selected={undefined}
      Icon={Pencil}
      warna={teks}
      disabled={!terhubung}
      style={{ backgroundColor: latar, borderColor: tepi }}
      onPress={onPress}
    />
  );
}
