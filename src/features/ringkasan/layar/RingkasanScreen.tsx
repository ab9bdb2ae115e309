/*
 * Chooses the summary by the role of the signed-in user. The role lists are tried in turn and the
 * first that has the role decides, so their order would matter for a role in two of them. A role
 * in none of them gets a short notice with a way back.
 */
import LayoutDashboard from 'lucide-react-native/icons/layout-dashboard';

import { EmptyState } from '@/components/daftar/EmptyState';
import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { PERAN_RINGKASAN_INSPEKSI, PERAN_RINGKASAN_KERJA, PERAN_RINGKASAN_PIMPINAN } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';

import { RingkasanPimpinan } from '../bagian/pimpinan/RingkasanPimpinan';
import { RingkasanInspeksi } from '../bagian/pribadi/RingkasanInspeksi';
import { RingkasanKerja } from '../bagian/pribadi/RingkasanKerja';

/** Each role's own summary: leaders see their area, crews their work, inspectors their patrols. */
export function RingkasanScreen() {
  const user = useAuth((auth) => auth.user);
  if (user && PERAN_RINGKASAN_KERJA.includes(user.role)) return <RingkasanKerja akun={user} />;
  if (user && PERAN_RINGKASAN_INSPEKSI.includes(user.role)) return <RingkasanInspeksi akun={user} />;
  // Leaders' figures depend on the role and a chosen filter, so the account itself isn't handed on
  // as it is to the two personal summaries.
  if (user && PERAN_RINGKASAN_PIMPINAN.includes(user.role)) return <RingkasanPimpinan role={user.role} />;
  // Also reached while nobody is signed in, since each check above needs a user.
  return (
    <LayarKaca header={<LayarHeader judul="Ringkasan" kembaliKe="/" />}>
      <StatusBarTema />
      <JarakKaca>
        <EmptyState
          Icon={LayoutDashboard}
          title="Belum tersedia untuk peran Anda"
          subtitle="Ringkasan di HP saat ini untuk pimpinan dan TL."
        />
      </JarakKaca>
    </LayarKaca>
  );
}
