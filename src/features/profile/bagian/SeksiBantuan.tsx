import Copy from 'lucide-react-native/icons/copy';

import { showDialog } from '@/shared/ui/dialog/dialog';

import { KOSONG, ringkasDeviceId } from '../aturan';
import { SectionCard, SettingRow } from './Baris';

export function SeksiBantuan({ deviceId }: { deviceId: string | undefined }) {
  return (
    <SectionCard title="Bantuan & Aplikasi">
      <SettingRow
        IconLeft={Copy}
        title="Device ID"
        desc={deviceId ? ringkasDeviceId(deviceId) : KOSONG}
        onPress={deviceId ? () => showDialog('Device ID', deviceId) : undefined}
      />
    </SectionCard>
  );
}
