import { useLocalSearchParams } from 'expo-router';

import { tierDari } from '@/features/inspeksi-rutin/aturan/ukur';
import { CatatInspeksiGarduScreen } from '@/features/inspeksi-gardu/layar/CatatInspeksiGarduScreen';
import { paramText, type Opening } from '@/shared/form/opening';

export default function CatatInspeksiGarduRoute() {
  const { koreksi, tier, asetGarduId } = useLocalSearchParams();
  const id = paramText(koreksi);
  const opening: Opening = id ? { kind: 'edit', id, mode: 'edit' } : { kind: 'new' };
  return (
    <CatatInspeksiGarduScreen opening={opening} tier={tierDari(paramText(tier))} asetGarduId={paramText(asetGarduId)} />
  );
}
