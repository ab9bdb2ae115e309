import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import Database from 'lucide-react-native/icons/database';
import { useState } from 'react';

import { LayarKaca } from '@/components/daftar/LayarKaca';
import { TabBar } from '@/components/daftar/TabBar';
import { useSyncPendingCount } from '@/shared/sync/pending-count';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { tunggu } from '@/shared/util/tunggu';

import { SyncStatusView } from '../bagian/antrean/SyncStatusView';
import { GulirStatus } from '../bagian/GulirStatus';
import { DataLokal } from '../bagian/replika/DataLokal';
import { useSibuk } from '../bagian/use-sibuk';

/** The figures keep themselves current, so a pull only shows its spinner for this long. */
const SEGAR_MS = 800;

/** How the phone stands against the server: what waits to be sent, and what has been downloaded. */
export function PowerSyncMonitorScreen() {
  const [tab, setTab] = useState('upload');
  const [berjalan, segarkan] = useSibuk();
  const { total } = useSyncPendingCount(2000);
  const semua = [
    { key: 'upload', label: 'Antrian Upload', Icon: CloudUpload, jumlah: total },
    { key: 'data', label: 'Data Lokal', Icon: Database },
  ];
  const header = (
    <>
      <LayarHeader judul="Status Sinkron" />
      <TabBar semua={semua} tab={tab} onChange={setTab} />
    </>
  );
  return (
    <LayarKaca header={header}>
      <GulirStatus key={tab} segar={{ berjalan, mulai: () => segarkan(() => tunggu(SEGAR_MS)) }}>
        {tab === 'upload' ? <SyncStatusView /> : <DataLokal />}
      </GulirStatus>
    </LayarKaca>
  );
}
