/*
 * Shows the focus mode switch and, once the mode is on, the rows that depend on it: reminders,
 * offline readiness and the offline map. The role decides whether the section exists, whether the
 * mode is compulsory and which rows it gets. The user's own choice is loaded from a store by user
 * ID and counts only where the mode is optional. Map and notice permission come from the parent,
 * which also receives the changes.
 */
import Download from 'lucide-react-native/icons/download';
import MapIcon from 'lucide-react-native/icons/map';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Target from 'lucide-react-native/icons/target';
import { useEffect } from 'react';

import { fokusWajib, jenisFokus, type JenisFokus } from '@/features/fokus/peran';
import { usePreferensiFokus } from '@/features/fokus/preferensi';
import { useRingkasOfflineFokus } from '@/features/fokus/siap-offline/ringkas';
import { notifications } from '@/platform/notifications';
import type { SessionUser } from '@/shared/auth/schemas';
import { ShadowedSwitch } from '@/shared/ui/ShadowedSwitch';

import { toggleModeFokus, toggleNotif } from '../aksi';
import { barisPengingat, barisSiapOffline, teksModeFokus, type IsiBaris } from '../aturan';
import { SectionCard, Separator, SettingRow, StatusMeta } from './Baris';

interface SeksiKerjaLapanganProps {
  user: SessionUser;
  izinNotif: boolean;
  onIzinNotif: (diizinkan: boolean) => void;
  peta: IsiBaris;
  onPeta: () => void;
}

/** What belongs to the focus mode. Nobody who doesn't work in the field sees it. */
export function SeksiKerjaLapangan({ user, izinNotif, onIzinNotif, peta, onPeta }: SeksiKerjaLapanganProps) {
  const { userId, siap, nyala, muat } = usePreferensiFokus();
  // Stands above the early return because hooks have to run in the same order on each render, so
  // the preference is loaded even for a role that sees nothing here.
  useEffect(() => void muat(user.id), [muat, user.id]);
  const jenis = jenisFokus(user.role);
  if (!jenis) return null;

  const wajib = fokusWajib(user.role);
  // The store may still hold the choice of the user before. If it was loaded for user 7 and user 9
  // is now signed in, termuat is false, and the switch stays off and locked until the load for 9
  // is done. A compulsory mode doesn't wait for this and shows as on from the first render.
  const termuat = siap && userId === user.id;
  const aktif = wajib || (termuat && nyala);
  return (
    <SectionCard title="Kerja lapangan">
      <SettingRow
        IconLeft={Target}
        title="Mode fokus"
        desc={teksModeFokus(jenis, wajib)}
        right={
          <ShadowedSwitch
            accessibilityLabel="Mode fokus"
            value={aktif}
            disabled={wajib || !termuat}
            onValueChange={(baru) => void toggleModeFokus(baru, onIzinNotif)}
          />
        }
      />
      {aktif && (
        <>
          <Separator />
          <BarisPengingat jenis={jenis} izin={izinNotif} onIzin={onIzinNotif} />
          {jenis === 'eksekutor' && (
            <>
              <Separator />
              <BarisSiapOffline />
            </>
          )}
          <Separator />
          <SettingRow
            IconLeft={MapIcon}
            title="Peta wilayah offline"
            desc={peta.desc}
            right={peta.tanda && <StatusMeta {...peta.tanda} />}
            onPress={peta.tanda ? onPeta : undefined}
          />
        </>
      )}
    </SectionCard>
  );
}

interface BarisPengingatProps {
  jenis: JenisFokus;
  izin: boolean;
  onIzin: (diizinkan: boolean) => void;
}

function BarisPengingat({ jenis, izin, onIzin }: BarisPengingatProps) {
  // null stands for a platform that can't schedule reminders, which is a different case from a
  // permission not given. Passing false there would describe a missing permission that no request
  // could bring.
  const { desc, tanda } = barisPengingat(jenis, notifications.canSchedule ? izin : null);
  // The row can be tapped only while asking makes sense. Once the permission is there, or where
  // nothing can be scheduled, it is plain text.
  const bisaDiminta = notifications.canSchedule && !izin;
  return (
    <SettingRow
      IconLeft={MessageCircle}
      title="Pengingat"
      desc={desc}
      right={tanda && <StatusMeta {...tanda} />}
      onPress={bisaDiminta ? () => void toggleNotif(true, onIzin) : undefined}
    />
  );
}

function BarisSiapOffline() {
  // Selects just the summary from the store, so other changes in the store don't redraw this row.
  const { desc, tanda } = barisSiapOffline(useRingkasOfflineFokus((toko) => toko.ringkas));
  return (
    <SettingRow
      IconLeft={Download}
      title="Siap offline otomatis"
      desc={desc}
      right={tanda && <StatusMeta {...tanda} />}
    />
  );
}
