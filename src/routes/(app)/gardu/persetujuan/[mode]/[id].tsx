import { useLocalSearchParams } from 'expo-router';

import { AsetGarduRequestDetail } from '@/features/aset-gardu-request/layar/PengajuanDetailScreen';
import { RAGAM_PENGAJUAN } from '@/features/aset-gardu-request/ragam';
import { paramText } from '@/shared/form/opening';

export default function PersetujuanDetailScreen() {
  const params = useLocalSearchParams();
  const mode = params.mode === 'update' ? 'update' : 'create';
  return (
    <AsetGarduRequestDetail mode={mode} id={paramText(params.id)} judul={RAGAM_PENGAJUAN[mode].judulPersetujuan} />
  );
}
