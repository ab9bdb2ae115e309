import { router } from 'expo-router';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import Cog from 'lucide-react-native/icons/cog';
import Power from 'lucide-react-native/icons/power';
import { memo, useCallback } from 'react';

import { GlobalDraftListModal } from '@/components/form/draf/GlobalDraftListModal';
import { BarisModul, KelompokModul } from '@/features/beranda/bagian/menu/BagianKisi';
import { CreateLaporanSheet } from '@/features/beranda/bagian/menu/CreateLaporanSheet';
import { ModulSheet } from '@/features/beranda/bagian/menu/ModulSheet';
import { RUTE_BUAT_LAPORAN } from '@/features/beranda/menu/laporan-baru';
import { RUTE_MODUL } from '@/features/beranda/menu/modul';
import { bolehBukaKotakTugas } from '@/features/work-order/tugas/aturan';
import { useAuth } from '@/shared/auth/store';
import { ruteDenganFokus } from '@/shared/form/focus';

import { LAPORAN_PER_FOKUS } from '../../aturan';
import { batalkanPengingatFokus } from '../../pengingat/terapkan';
import { fokusWajib, type JenisFokus } from '../../peran';
import { usePreferensiFokus } from '../../preferensi';
import { IDENTITAS_FOKUS } from '../../warna';

export type MenuTerbuka = 'modul' | 'laporan-baru' | 'draf' | null;

interface MenuFokusProps {
  jenis: JenisFokus;
  terbuka: MenuTerbuka;
  onTutup: () => void;
}

const WORK_ORDER = {
  title: 'Work Order',
  subtitle: 'Semua tugas & filter',
  Icon: ClipboardList,
  ...IDENTITAS_FOKUS.workOrder,
};
const PENGATURAN = {
  title: 'Pengaturan',
  subtitle: 'Profil, notifikasi, mode fokus',
  Icon: Cog,
  ...IDENTITAS_FOKUS.pengaturan,
};
const MATIKAN = {
  title: 'Matikan mode fokus',
  subtitle: 'Kembali ke Beranda lengkap',
  Icon: Power,
  ...IDENTITAS_FOKUS.matikan,
};

function bukaModul(key: string): void {
  const alamat = RUTE_MODUL[key];
  if (alamat) router.navigate(alamat);
}

/** The forms come back to the queue, which then shows their message. */
function bukaLaporanBaru(key: string): void {
  const rute = RUTE_BUAT_LAPORAN[key];
  if (rute) router.push(rute.includes('/create') ? ruteDenganFokus(rute) : rute);
}

function matikanFokus(): void {
  void usePreferensiFokus.getState().setNyala(false);
  void batalkanPengingatFokus();
}

/** The sheets that open from the focus screen: all modules, a new report, and the drafts. */
export const MenuFokus = memo(function MenuFokus({ jenis, terbuka, onTutup }: MenuFokusProps) {
  const role = useAuth(({ user }) => user?.role ?? null);
  const userId = useAuth(({ user }) => user?.id ?? null);
  const wajib = fokusWajib(role);
  const tutupLalu = useCallback(
    (lakukan: () => void) => () => {
      onTutup();
      lakukan();
    },
    [onTutup],
  );
  const kelompok = (
    <KelompokModul judul="Mode fokus">
      {bolehBukaKotakTugas(role) && (
        <BarisModul item={WORK_ORDER} terakhir={false} onPress={tutupLalu(() => router.navigate('/work-order'))} />
      )}
      <BarisModul item={PENGATURAN} terakhir={wajib} onPress={tutupLalu(() => router.navigate('/settings'))} />
      {!wajib && <BarisModul item={MATIKAN} terakhir onPress={tutupLalu(matikanFokus)} />}
    </KelompokModul>
  );
  return (
    <>
      <ModulSheet
        visible={terbuka === 'modul'}
        onClose={onTutup}
        role={role}
        onSelect={bukaModul}
        tambahan={kelompok}
      />
      <CreateLaporanSheet
        visible={terbuka === 'laporan-baru'}
        onClose={onTutup}
        role={role}
        hanya={LAPORAN_PER_FOKUS[jenis]}
        judul="Laporan baru"
        keterangan="Untuk pekerjaan di luar Work Order, misalnya inisiatif di lapangan. Pilihan mengikuti hak peran Anda."
        onSelect={bukaLaporanBaru}
      />
      <GlobalDraftListModal visible={terbuka === 'draf'} onClose={onTutup} userId={userId} />
    </>
  );
});
