import { useLocalSearchParams } from 'expo-router';

import { LanjutkanPengajuanScreen } from '@/features/aset-gardu-request/layar/FormPengajuanScreen';
import { ModulPengajuanGardu } from '@/features/aset-gardu-request/layar/PengajuanDaftarScreen';
import { paramText } from '@/shared/form/opening';

export default function TambahGarduBaruScreen() {
  const requestId = paramText(useLocalSearchParams().requestId);
  return requestId ? (
    <LanjutkanPengajuanScreen mode="create" requestId={requestId} />
  ) : (
    <ModulPengajuanGardu mode="create" />
  );
}
