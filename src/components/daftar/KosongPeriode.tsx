import { useKurangPassword } from '@/shared/auth/tanya-password';
import { useBisaTanya } from '@/shared/auth/use-bisa-tanya';
import type { Ikon } from '@/shared/ui/ikon';

import { EmptyState } from './EmptyState';

const MENUNGGU_KONEKSI = 'Anda sedang offline — data akan muncul setelah koneksi kembali';
const MENUNGGU_PASSWORD = 'Data akan muncul setelah Anda memasukkan password';

/** What has to happen before the server can be asked for rows. */
export const useYangDitunggu = () => (useKurangPassword() ? MENUNGGU_PASSWORD : MENUNGGU_KONEKSI);

interface Props {
  Icon: Ikon;
  judul: string;
  /** Is said while the server can be asked, once it has answered. */
  teks: string;
  /** The server has answered. Until then nobody knows whether the period has rows. */
  terjawab: boolean;
}

/** Stands for the rows of a period when the phone has none to show. Why they couldn't be read stands in the header. */
export function KosongPeriode({ Icon, judul, teks, terjawab }: Props) {
  const bisaTanya = useBisaTanya();
  const menunggu = useYangDitunggu();
  if (bisaTanya && !terjawab) return null;
  return (
    <EmptyState
      Icon={Icon}
      title={judul}
      subtitle={bisaTanya ? teks : menunggu}
      variant={bisaTanya ? 'default' : 'error'}
    />
  );
}
