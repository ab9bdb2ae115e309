import { useLocalSearchParams } from 'expo-router';

import { CatatInspeksiGarduScreen } from '@/features/inspeksi-gardu/layar/CatatInspeksiGarduScreen';
import { tierDari } from '@/features/inspeksi-rutin/aturan/ukur';
import { paramText, type Opening } from '@/shared/form/opening';

export default function CatatInspeksiGarduRoute() {
  const { koreksi, tier, asetGarduId } = useLocalSearchParams();
  const id = paramText(koreksi);
  const opening: Opening = id ? { kind: 'edit', id, mode: 'edit' } : { kind: 'new' };
  return (
    <CatatInspeksiGarduScreen opening={opening} tier={tierDari(paramText(tier))} asetGarduId={paramText(asetGarduId)} />
  );
}
