import { LayarKaca } from '@/components/daftar/LayarKaca';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';

import { SyncStatusView } from '../bagian/antrean/SyncStatusView';
import { GulirStatus } from '../bagian/GulirStatus';

export function SyncStatusScreen() {
  return (
    <LayarKaca header={<LayarHeader judul="Status Sinkron" subjudul="Laporan dan foto yang masih di HP ini" />}>
      <GulirStatus>
        <SyncStatusView />
      </GulirStatus>
    </LayarKaca>
  );
}
