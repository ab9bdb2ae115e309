import X from 'lucide-react-native/icons/x';
import { useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';

import { pesanTindakan } from '@/shared/auth/tanya-password';
import { isTerhubung, useTerhubung } from '@/shared/network/net';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { TombolIkon } from '@/shared/ui/Tombol';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { Segar } from './segar';
import { SyncButton } from './TombolHeader';

interface Sync extends Segar {
  /** Why the last run failed, until it is dismissed or the next one begins. */
  galat: string | null;
  tutupGalat: () => void;
}

/** Downloads a register when the user asks for it. Without a connection it does nothing. */
export function useSync(unduh: () => Promise<unknown>, pesan = pesanTindakan): Sync {
  const [berjalan, setBerjalan] = useState(false);
  const [galat, setGalat] = useState<string | null>(null);
  const mulai = useFungsiStabil(async () => {
    if (!isTerhubung()) return;
    setBerjalan(true);
    setGalat(null);
    await unduh().catch((failure: unknown) => setGalat(pesan(failure)));
    setBerjalan(false);
  });
  return useMemo(() => ({ berjalan, mulai, galat, tutupGalat: () => setGalat(null) }), [berjalan, mulai, galat]);
}

/** The button of the header. `sibuk` says that the list is being read anyway. */
export function TombolSync({ sync: { berjalan, mulai }, sibuk = false }: { sync: Sync; sibuk?: boolean }) {
  return <SyncButton syncing={berjalan || sibuk} isConnected={useTerhubung()} onPress={() => void mulai()} />;
}

/** The failure under the tabs. Null while there is none, so that the header leaves no room for it. */
export function pitaSync({ galat, tutupGalat }: Sync) {
  if (!galat) return null;
  const tutup = (
    <TombolIkon
      Icon={X}
      label="Tutup"
      nada="bahaya"
      sisi={24}
      ukuranIkon={16}
      style={gaya.tutup}
      onPress={tutupGalat}
    />
  );
  return <KotakPesan nada="bahaya" pesan={galat} ujung={tutup} />;
}

// Level with a message of one line.
const gaya = StyleSheet.create({ tutup: { marginVertical: -3 } });
