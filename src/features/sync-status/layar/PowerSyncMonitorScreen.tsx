import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import Database from 'lucide-react-native/icons/database';
import { useState } from 'react';

import { LayarKaca } from '@/components/daftar/LayarKaca';
import { TabBar } from '@/components/daftar/TabBar';
import { useSyncPendingCount } from '@/shared/sync/pending-count';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { tunggu } from '@/shared/util/tunggu';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';

import { SyncStatusView } from '../bagian/antrean/SyncStatusView';
import { GulirStatus } from '../bagian/GulirStatus';
import { DataLokal } from '../bagian/replika/DataLokal';

/** The figures keep themselves current, so a pull only shows its spinner for this long. */
const SEGAR_MS = 800;

/** How the phone stands against the server: what waits to be sent, and what has been downloaded. */
export function PowerSyncMonitorScreen() {
  const [tab, setTab] = useState('upload');
  const segar = useSatuPerSatu(() => tunggu(SEGAR_MS));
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
      <GulirStatus key={tab} segar={{ berjalan: segar.sibuk, mulai: segar.mulai }}>
        {tab === 'upload' ? <SyncStatusView /> : <DataLokal />}
      </GulirStatus>
    </LayarKaca>
  );
}
